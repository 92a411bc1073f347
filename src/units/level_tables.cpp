#include "units/level_tables.h"

#include "account/account_settings.h"
#include "core/arithmetic.h"

DEFINE_CLASS(RosterLevelTable)
DEFINE_CLASS(InventoryLevelTable)
DEFINE_CLASS(BagLevelTable)
DEFINE_CLASS(TurretLevelTable)
DEFINE_CLASS(UnitLevelTable)
DEFINE_CLASS(UnitGradeTable)

void TurretLevelReference::SubInitializeData(const TurretLevelScheme& scheme)
{
    idx = scheme.idx;
    requirement = scheme.Fees();
}

void UnitLevelReference::SubInitializeData(const UnitLevelScheme& scheme)
{
    category = scheme.category;
    idx = scheme.idx;
    const auto& factors = AccountSettings::i->unitLevelUpCostFactor;
    const std::vector<AssetRequirement> written = scheme.Fees();
    requirement = {{{Rarity::None, written}, {Rarity::All, written}}};
    std::size_t place = 2;
    for (const auto& [rarity, factor] : {std::pair(Rarity::Normal, factors.Normal),
                                         {Rarity::Magic, factors.Magic},
                                         {Rarity::Rare, factors.Rare},
                                         {Rarity::Epic, factors.Epic},
                                         {Rarity::Legendary, factors.Legendary}}) {
        std::vector<AssetRequirement> fees = written;
        for (AssetRequirement& fee : fees) fee.amount = RoundToInt(static_cast<float>(fee.amount) * factor);
        requirement[place++] = {rarity, std::move(fees)};
    }
}

const std::vector<AssetRequirement>* UnitLevelReference::RequirementOf(Rarity rarity) const
{
    for (const RequirementData& data : requirement)
        if (data.rarity == rarity) return &data.requirement;
    return nullptr;
}

UnitLevelReference* UnitLevelTable::Find(UnitCategoryName category, int idx)
{
    return i->FindReference([&](const UnitLevelReference& row) { return row.idx == idx && row.category == category; });
}

void UnitGradeReference::SubInitializeData(const UnitGradeScheme& scheme)
{
    idx = scheme.idx;
    level_capacity = scheme.level_capacity;
    star = scheme.star;
    requirement = scheme.Fees();
}

UnitGradeReference* UnitGradeTable::Find(int idx, int star)
{
    return i->FindReference([&](const UnitGradeReference& row) { return row.idx == idx && row.star == star; });
}
