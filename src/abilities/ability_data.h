// The small records of which an ability is made. A live ability copies them from its definition.
#pragma once

#include "core/ability_enums.h"
#include "core/unit_enums.h"
#include "units/animator_state.h"

#include <string>
#include <vector>

class UnitEffectReference;

struct AbilityMotionData {
    AnimatorState move; // towards the target
    AnimatorState hit;
    AnimatorState idle; // until the next hit
};

struct AbilityStackData {
    int limit = 0;
    float factor = 1, bonus = 0;

    bool operator==(const AbilityStackData&) const = default;
};

// A pull on the figures around the point where the ability lands.
struct AbilityImpactData {
    UnitRelationName relation = UnitRelationName::None; // whom it pulls; with None there is no pull
    float duration = 0;                                 // seconds
    float radius = 0;
    float force = 0; // metres a second
    float interval = 0;

    std::string ToString() const;
};

struct AbilityProjectileData {
    struct Deploy {
        ProjectileDeployType type = ProjectileDeployType::None;
        int count = 0;
        float degree = 0, radius = 0;
    };

    std::string model; // the template that flies
    ProjectileMoveType type = ProjectileMoveType::None;
    bool isPenetration = false;                    // flies on through its targets
    bool useTickDamage = false;                    // and hits the same ones again and again
    bool useMaxRange = false;                      // aims as far as the ability reaches
    float speed = 0, seed = 0;                     // each flies faster or slower by up to `seed`
    Deploy deploy;                                 // how many leave and how they spread
    std::vector<UnitEffectReference*> passiveList; // what a standing projectile gives to those around it

    bool isStatic() const { return type == ProjectileMoveType::Place || type == ProjectileMoveType::Attach; }
};

// Models of buffs, by who gets them.
struct AbilityBuffData {
    std::vector<std::string> target, splash; // all who are hit
    std::vector<std::string> self;           // the caster
    std::vector<std::string> ally, enemy;    // only told in descriptions
};
