// The groups in which enemies appear, and factors for each rank, which no rule applies yet.
#pragma once

#include "core/unit_enums.h"
#include "data/tables.h"

#include <array>

class MobGroupReference : public InstanceReference {
public:
    struct MobGroupReferenceData {
        UnitRankName rank = UnitRankName::None;
        std::vector<std::string> models;
    };
    std::string model;
    std::vector<std::string> MIDs; // the models of all ranks, beginning with the lowest
    std::array<MobGroupReferenceData, 4> rankedMIDsData;

    FIELDS(model)
    void SubInitializeData(const InstanceScheme& row) override;
    // Returns the group's models of this rank. Only Regular, Elite, Champion and Boss have any.
    const std::vector<std::string>& rankedMIDs(UnitRankName rank) const;
};

class MobGroupTable : public ReferenceDatabase<MobGroupTable, MobGroupReference> {
    CLASS(MobGroupTable, Database)
};

// Factors that multiply the values of enemies of one rank. No rule applies them yet.
class MobRankReference : public InstanceReference {
public:
    UnitRankName rank = UnitRankName::None;
    float scale = 1, speed_move = 1, speed_recovery = 1, health_base = 1, health_leveling = 1, power_base = 1,
          power_leveling = 1, ability_attack_cooltime = 1, ability_skill_cooltime = 1;

    FIELDS(rank, scale, speed_move, speed_recovery, health_base, health_leveling, power_base, power_leveling,
           ability_attack_cooltime, ability_skill_cooltime)
    void SubInitializeData(const InstanceScheme&) override { MID = ToText(rank); }
};

class MobRankTable : public ReferenceDatabase<MobRankTable, MobRankReference> {
    CLASS(MobRankTable, Database)
    // Returns the row of the rank or, if it has none, the row of `None`.
    static MobRankReference* Find(UnitRankName rank);
};
