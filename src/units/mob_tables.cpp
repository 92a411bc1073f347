/*
 * Fills the enemy group rows and looks up both tables by rank. A rank without an entry gets a
 * fallback: an empty model list for groups, the None row for factors.
 */
#include "units/mob_tables.h"

DEFINE_CLASS(MobGroupTable)
DEFINE_CLASS(MobRankTable)

void MobGroupReference::SubInitializeData(const InstanceScheme& row)
{
    rankedMIDsData = {{{UnitRankName::Regular, row["model_regular"]},
                       {UnitRankName::Elite, row["model_elite"]},
                       {UnitRankName::Champion, row["model_champion"]},
                       {UnitRankName::Boss, row["model_boss"]}}};
    // Follows the array above, so MIDs runs from Regular to Boss.
    for (const auto& [rank, models] : rankedMIDsData) MIDs.insert(MIDs.end(), models.begin(), models.end());
}

const std::vector<std::string>& MobGroupReference::rankedMIDs(UnitRankName rank) const
{
    // Static, because the caller receives a reference that must outlive this call.
    static const std::vector<std::string> none;
    for (const MobGroupReferenceData& data : rankedMIDsData)
        if (data.rank == rank) return data.models;
    return none;
}

MobRankReference* MobRankTable::Find(UnitRankName rank)
{
    const auto find = [](UnitRankName name) {
        return i->FindReference([&](const MobRankReference& row) { return row.rank == name; });
    };
    MobRankReference* row = find(rank);
    // Null only if the None row is missing as well.
    return row ? row : find(UnitRankName::None);
}
