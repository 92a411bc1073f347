// What each level and grade allows, and what it costs to rise from it: of units, and of the account's
// stores.
#pragma once

#include "core/asset_amounts.h"
#include "core/unit_enums.h"
#include "data/tables.h"

#include <array>

// The columns that all these rows share.
template <class Amount>
class LevelScheme : public InstanceScheme {
public:
    int idx = 0;
    std::string fee_0_model;
    Amount fee_0_amount = 0;
    std::string fee_1_model;
    Amount fee_1_amount = 0;

    FIELDS(idx, fee_0_model, fee_0_amount, fee_1_model, fee_1_amount)

    LevelFees Fees() const { return {{{fee_0_model, fee_0_amount}, {fee_1_model, fee_1_amount}}}; }

protected:
    std::string GetMID() const override { return ToText(idx); }
};

// The look-ups by level of all these tables.
template <class D, class H, class R>
class LevelTable : public ReferenceDatabase<D, H, R> {
public:
    // None when there is no such level.
    static R* Find(int idx)
    {
        return D::i->FindReference([&](const R& row) { return row.idx == idx; });
    }
    static bool IsMax(int idx) { return !Find(idx + 1); }
};

// --- stores of the account

class StoreLevelReference : public InstanceReference {
public:
    struct Spec {
        int size = 0; // how much fits in
    };
    int idx = 0;
    Spec spec;
    LevelFees requirement; // to rise from this level
};

#define STORE_LEVEL_TABLE(Store, column)                                                                               \
    class Store##Scheme : public LevelScheme<std::uint32_t> {                                                          \
    public:                                                                                                            \
        int column = 0;                                                                                                \
        FIELDS_OF(LevelScheme, column)                                                                                 \
    };                                                                                                                 \
    class Store##Reference : public StoreLevelReference {                                                              \
    public:                                                                                                            \
        void SubInitializeData(const Store##Scheme& scheme)                                                            \
        {                                                                                                              \
            idx = scheme.idx;                                                                                          \
            spec = {scheme.column};                                                                                    \
            requirement = scheme.Fees();                                                                               \
        }                                                                                                              \
    };                                                                                                                 \
    class Store##Table : public LevelTable<Store##Table, Store##Scheme, Store##Reference> {                            \
        CLASS(Store##Table, Database)                                                                                  \
    };

STORE_LEVEL_TABLE(RosterLevel, spec_roster_size)
STORE_LEVEL_TABLE(InventoryLevel, spec_inventory_size)
STORE_LEVEL_TABLE(BagLevel, spec_bag_size)
STORE_LEVEL_TABLE(StageTicketMaxLevel, spec_stage_ticket_max_size)

// --- turrets, which pay as their rows in the table of units' levels say: this one ships without any

class TurretLevelScheme : public LevelScheme<std::uint32_t> {};

class TurretLevelReference : public InstanceReference {
public:
    int idx = 0;
    LevelFees requirement;
    void SubInitializeData(const TurretLevelScheme& scheme);
};

class TurretLevelTable : public LevelTable<TurretLevelTable, TurretLevelScheme, TurretLevelReference> {
    CLASS(TurretLevelTable, Database)
};

// --- units

class UnitLevelScheme : public LevelScheme<std::int64_t> {
public:
    UnitCategoryName category = UnitCategoryName::None;
    FIELDS_OF(LevelScheme, category)

protected:
    std::string GetMID() const override { return FormatText("{0}_{1}", category, idx); }
};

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

    void SubInitializeData(const UnitLevelScheme& scheme);
    const LevelFees& RequirementOf(Rarity rarity) const;
};

class UnitLevelTable : public ReferenceDatabase<UnitLevelTable, UnitLevelScheme, UnitLevelReference> {
    CLASS(UnitLevelTable, Database)
    static UnitLevelReference* Find(UnitCategoryName category, int idx);
};

class UnitGradeScheme : public LevelScheme<std::uint32_t> {
public:
    int level_capacity = 0, star = 0;
    FIELDS_OF(LevelScheme, level_capacity, star)

protected:
    std::string GetMID() const override { return FormatText("{0}_{1}_{2}", idx, level_capacity, star); }
};

class UnitGradeReference : public InstanceReference {
public:
    int idx = 0;
    int level_capacity = 0; // the highest level that a unit of this grade reaches
    int star = 0;           // of the units that the row is for
    LevelFees requirement;
    void SubInitializeData(const UnitGradeScheme& scheme);
};

class UnitGradeTable : public ReferenceDatabase<UnitGradeTable, UnitGradeScheme, UnitGradeReference> {
    CLASS(UnitGradeTable, Database)
    // The frame and the sign of a grade's icon.
    static constexpr const char *SPRITE_FORMAT_GRADE_BACKGROUND = "UI_Enum_Grade_B{0}",
                                *SPRITE_FORMAT_GRADE = "UI_Enum_Grade_F{0}";
    static UnitGradeReference* Find(int idx, int star);
};
