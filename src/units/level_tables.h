// What each level and grade of a unit allows, and what it costs to rise from it.
#pragma once

#include "core/asset_amounts.h"
#include "core/unit_enums.h"
#include "data/tables.h"

#include <array>

// A row of a table by level: what it costs to rise from this level to the next.
class LevelReference : public InstanceReference {
public:
    int idx = 0;           // the level or grade
    LevelFees requirement; // to rise from it

    FIELDS(idx)
    void SubInitializeData(const InstanceScheme& row) override;
};

// A table by level, with its look-ups.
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

// --- turrets. They pay as their rows in the table of units' levels say: this one ships without any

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
    // None and All as written, then Normal to Legendary by the factors of the account settings.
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
    int star = 0;           // of the units that the row is for

    FIELDS_OF(LevelReference, level_capacity, star)
    void SubInitializeData(const InstanceScheme& row) override;
};

class UnitGradeTable : public ReferenceDatabase<UnitGradeTable, UnitGradeReference> {
    CLASS(UnitGradeTable, Database)
    // The frame and the sign of a grade's icon.
    static constexpr const char *SPRITE_FORMAT_GRADE_BACKGROUND = "UI_Enum_Grade_B{0}",
                                *SPRITE_FORMAT_GRADE = "UI_Enum_Grade_F{0}";
    static UnitGradeReference* Find(int idx, int star);
};
