// The enemies: which of them come together, and what their rank makes of them.
#pragma once

#include "core/unit_enums.h"
#include "data/tables.h"

#include <array>

class MobGroupScheme : public ModelScheme {
public:
    std::vector<std::string> model_regular, model_elite, model_champion, model_boss;

    FIELDS(model, model_regular, model_elite, model_champion, model_boss)
};

class MobGroupReference : public InstanceReference {
public:
    struct MobGroupReferenceData {
        UnitRankName rank = UnitRankName::None;
        std::vector<std::string> models;
    };
    std::string model;
    std::vector<std::string> MIDs; // the models of all ranks, one after the other
    std::array<MobGroupReferenceData, 4> rankedMIDsData;

    void SubInitializeData(const MobGroupScheme& scheme);
    // The models of a rank; an empty list for a rank that groups don't have.
    const std::vector<std::string>& rankedMIDs(UnitRankName rank) const;
};

class MobGroupTable : public ReferenceDatabase<MobGroupTable, MobGroupScheme, MobGroupReference> {
    CLASS(MobGroupTable, Database)
};

// Factors, all of them 1 unless the row says otherwise.
struct MobRankData {
    UnitRankName rank = UnitRankName::None;
    float scale = 1, speed_move = 1, speed_recovery = 1, health_base = 1, health_leveling = 1, power_base = 1,
          power_leveling = 1, ability_attack_cooltime = 1, ability_skill_cooltime = 1;

    FIELDS(rank, scale, speed_move, speed_recovery, health_base, health_leveling, power_base, power_leveling,
           ability_attack_cooltime, ability_skill_cooltime)
};

class MobRankScheme : public InstanceScheme, public MobRankData {
protected:
    std::string GetMID() const override { return std::string(EnumName(rank)); }
};

class MobRankReference : public InstanceReference, public MobRankData {
public:
    void SubInitializeData(const MobRankData& row) { MobRankData::operator=(row); }
};

class MobRankTable : public ReferenceDatabase<MobRankTable, MobRankScheme, MobRankReference> {
    CLASS(MobRankTable, Database)
    // A rank without a row has that of None.
    static MobRankReference* Find(UnitRankName rank);
};
