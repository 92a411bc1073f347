// The structs that make up an ability's definition. A live ability copies all but the impact.
#pragma once

#include "core/ability_enums.h"
#include "core/unit_enums.h"
#include "units/unit_motion.h"

#include <string>
#include <vector>

class UnitEffectReference;

struct AbilityMotionData {
    UnitMotion move; // towards the target
    UnitMotion hit;
    UnitMotion idle; // until the next hit
};

// Nothing uses these values yet.
struct AbilityStackData {
    int limit = 0;
    float factor = 1, bonus = 0;

    bool operator==(const AbilityStackData&) const = default;
};

// A pull on the figures around the point where the ability lands.
struct AbilityImpactData {
    UnitRelationName relation = UnitRelationName::None; // which units it pulls, as seen by the caster; None disables it
    float duration = 0;                                 // seconds
    float radius = 0;
    float force = 0;    // metres per second; negative pushes away
    float interval = 0; // nothing uses it

    std::string ToString() const;
};

struct AbilityProjectileData {
    struct Deploy {
        ProjectileDeployType type = ProjectileDeployType::None;
        int count = 0; // projectiles per cast; with Bounce, how often the projectile bounces
        float degree = 0, radius = 0;
    };

    std::string model; // the name of its pooled template
    ProjectileMoveType type = ProjectileMoveType::None;
    bool isPenetration = false;                    // flies on through its targets
    bool useTickDamage = false;                    // with isPenetration: hits the same units repeatedly
    bool useMaxRange = false;                      // when aimed at a point, flies to the ability's full range
    float speed = 0, seed = 0;                     // metres per second ± `seed`; if isStatic(), seconds of life
    Deploy deploy;                                 // how the projectiles of a cast spread
    std::vector<UnitEffectReference*> passiveList; // effects that a Place projectile gives its caster and faction

    bool isStatic() const { return type == ProjectileMoveType::Place || type == ProjectileMoveType::Attach; }
};

// Models of the buffs that an ability adds, by receiver.
struct AbilityBuffData {
    std::vector<std::string> target, splash; // the main target; the units hit by the splash
    std::vector<std::string> self;           // the caster
    std::vector<std::string> ally, enemy;    // only used in descriptions
};
