/*
 * Reads the fees of levels and grades from table rows, and builds each row's MID from the columns
 * that tell rows apart.
 */
#include "units/level_tables.h"

#include "account/account_settings.h"
#include "core/arithmetic.h"

DEFINE_CLASS(TurretLevelTable)
DEFINE_CLASS(UnitLevelTable)
DEFINE_CLASS(UnitGradeTable)

static LevelFees ToFees(const InstanceScheme& row)
{
    return {{{row["fee_0_model"], row["fee_0_amount"]}, {row["fee_1_model"], row["fee_1_amount"]}}};
}

void LevelReference::SubInitializeData(const InstanceScheme& row)
{
    requirement = ToFees(row);
    MID = ToText(idx);
}

void UnitLevelReference::SubInitializeData(const InstanceScheme& row)
{
    MID = FormatText("{0}_{1}", category, idx);
    // The account settings have to exist before this table loads.
    const auto& factors = AccountSettings::i->unitLevelUpCostFactor;
    // All seven entries start with the fees of the table. Entries 0 and 1 keep them, and the loop
    // scales entries 2 to 6.
    requirement.fill({Rarity::None, ToFees(row)});
    requirement[1].rarity = Rarity::All;
    std::size_t place = 2;
    for (const auto& [rarity, factor] : {std::pair(Rarity::Normal, factors.Normal),
                                         {Rarity::Magic, factors.Magic},
                                         {Rarity::Rare, factors.Rare},
                                         {Rarity::Epic, factors.Epic},
                                         {Rarity::Legendary, factors.Legendary}}) {
        RequirementData& data = requirement[place++];
        data.rarity = rarity;
        // With a factor of 1.5 for Rare, an amount of 100 becomes 150 in entry 4.
        for (AssetRequirement& fee : data.requirement) fee.amount = RoundToInt(static_cast<float>(fee.amount) * factor);
    }
}

const LevelFees& UnitLevelReference::RequirementOf(Rarity rarity) const
{
    const auto isMeant = [&](const RequirementData& data) { return data.rarity == rarity; };
    return std::find_if(requirement.begin(), requirement.end(), isMeant)->requirement; // every rarity has an entry
}

UnitLevelReference* UnitLevelTable::Find(UnitCategoryName category, int idx)
{
    return i->FindReference([&](const UnitLevelReference& row) { return row.idx == idx && row.category == category; });
}

void UnitGradeReference::SubInitializeData(const InstanceScheme& row)
{
    // Reads the fees; the MID that it sets from idx alone is replaced below, because grades repeat
    // for different stars.
    LevelReference::SubInitializeData(row);
    MID = FormatText("{0}_{1}_{2}", idx, level_capacity, star);
}

UnitGradeReference* UnitGradeTable::Find(int idx, int star)
{
    return i->FindReference([&](const UnitGradeReference& row) { return row.idx == idx && row.star == star; });
}
