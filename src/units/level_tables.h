// The tables of units' levels and grades: what the next level or grade costs, and the highest level that each grade
// allows.
#pragma once

#include "core/asset_amounts.h"
#include "core/unit_enums.h"
#include "data/tables.h"

#include <array>

// The base of rows that each describe one level or grade.
class LevelReference : public InstanceReference {
public:
    int idx = 0;           // the level or grade
    LevelFees requirement; // fees for the next level or grade

    FIELDS(idx)
    void SubInitializeData(const InstanceScheme& row) override;
};

// The base of tables that have one row for each level or grade.
template <class D, class R>
class LevelTable : public ReferenceDatabase<D, R> {
public:
    // Returns `nullptr` if there is no such level.
    static R* Find(int idx)
    {
        return D::i->FindReference([&](const R& row) { return row.idx == idx; });
    }
    static bool IsMax(int idx) { return !Find(idx + 1); }
};

// --- turrets. TurretLevelTable ships without rows: UnitLevelTable has the fees of turrets

class TurretLevelReference : public LevelReference {};

class TurretLevelTable : public LevelTable<TurretLevelTable, TurretLevelReference> {
    CLASS(TurretLevelTable, Database)
};

// --- units

class UnitLevelReference : public InstanceReference {
public:
    struct RequirementData {
        Rarity rarity = Rarity::None;
        LevelFees requirement;
    };
    UnitCategoryName category = UnitCategoryName::None;
    int idx = 0;
    // The fees for each rarity: `None` and `All` as in the table, `Normal` to `Legendary` multiplied by the factors in
    // the account settings.
    std::array<RequirementData, 7> requirement;

    FIELDS(category, idx)
    void SubInitializeData(const InstanceScheme& row) override;
    const LevelFees& RequirementOf(Rarity rarity) const;
};

class UnitLevelTable : public ReferenceDatabase<UnitLevelTable, UnitLevelReference> {
    CLASS(UnitLevelTable, Database)
    static UnitLevelReference* Find(UnitCategoryName category, int idx);
};

class UnitGradeReference : public LevelReference {
public:
    int level_capacity = 0; // the highest level that a unit of this grade reaches
    int star = 0;           // the row is for units with this number of stars

    FIELDS_OF(LevelReference, level_capacity, star)
    void SubInitializeData(const InstanceScheme& row) override;
};

class UnitGradeTable : public ReferenceDatabase<UnitGradeTable, UnitGradeReference> {
    CLASS(UnitGradeTable, Database)
    // Names of the two sprites that make up a grade's icon: background and foreground.
    static constexpr const char *SPRITE_FORMAT_GRADE_BACKGROUND = "UI_Enum_Grade_B{0}",
                                *SPRITE_FORMAT_GRADE = "UI_Enum_Grade_F{0}";
    static UnitGradeReference* Find(int idx, int star);
};
