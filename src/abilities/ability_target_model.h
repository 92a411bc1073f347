// One part of an ability: where it looks for targets, which units it hits, and how hard. An ability has two parts: the
// main hit, and the splash around it.
#pragma once

#include "core/ability_enums.h"
#include "core/unit_enums.h"
#include "units/search_attribute.h"

#include <vector>

// Distances in metres on the ground, and the full angle of a cone.
struct AbilityRangeData {
    float min = 0, max = 0, degree = 0;

    bool operator==(const AbilityRangeData&) const = default;
};

struct AbilityPowerData {
    // The basic power of a hit is (the caster's power + targetBase * the target's maximum health) * casterBase.
    float casterBase = 0;
    float targetBase = 0;
    float stuckFactor = 0; // multiplies BattleSettings::stuckDuration

    bool operator==(const AbilityPowerData&) const = default;
};

struct AbilityTargetModel {
    SearchOrigin origin = SearchOrigin::None;
    SearchArea area = SearchArea::None;
    bool isHeal = false;
    AbilityRangeData range;
    AbilityPowerData power;
    Element element = Element::None;

    // Which units qualify. `All` accepts any value.
    UnitRelationName relation = UnitRelationName::Enemy; // to the caster
    Rarity rarity = Rarity::All;
    UnitRankName rank = UnitRankName::All;
    UnitCategoryName category = UnitCategoryName::All;
    UnitMoveTypeName moveType = UnitMoveTypeName::All;
    UnitSpeedName speed = UnitSpeedName::All;
    UnitSizeName size = UnitSizeName::All;
    UnitFormName form = UnitFormName::All;
    UnitAttackTypeName attackType = UnitAttackTypeName::All;
    UnitRoleName role = UnitRoleName::All;
    UnitRaceName race = UnitRaceName::All;
    UnitForceName force = UnitForceName::All;
    bool isSelf = false; // accepts the caster; the flags below work alike
    bool isMinion = true;
    bool isInvisible = false;
    bool isInvulnerable = false;

    std::vector<SearchAttribute> priority; // preferred targets; the first tag weighs most
    int count = 0;                         // maximum from the table; no search applies it
    bool isSplash = false;                 // uses GetSplashRadius() instead of range.max

    bool operator==(const AbilityTargetModel&) const = default;
};

// A live ability's own copy, which may change.
using AbilityTargetData = AbilityTargetModel;
