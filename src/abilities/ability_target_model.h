// Whom one part of an ability hits, how hard, and how they are found. An ability has two parts: the main
// hit, and the splash around it.
#pragma once

#include "core/ability_enums.h"
#include "core/unit_enums.h"
#include "units/search_attribute.h"

#include <vector>

// Metres on the ground, and the angle of a cone.
struct AbilityRangeData {
    float min = 0, max = 0, degree = 0;

    bool operator==(const AbilityRangeData&) const = default;
};

struct AbilityPowerData {
    float casterBase = 0;  // the share of the caster's power
    float targetBase = 0;  // the share of the target's maximum health
    float stuckFactor = 0; // of the time that a hit holds its target up

    bool operator==(const AbilityPowerData&) const = default;
};

struct AbilityTargetModel {
    SearchOrigin origin = SearchOrigin::None;
    SearchArea area = SearchArea::None;
    bool isHeal = false;
    AbilityRangeData range;
    AbilityPowerData power;
    Element element = Element::None;

    // Who qualifies. `All` accepts any value of a scale.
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
    bool isSelf = false; // the caster too
    bool isMinion = true;
    bool isInvisible = false;
    bool isInvulnerable = false;

    std::vector<SearchAttribute> priority; // who comes first; the first tag weighs most
    int count = 0;                         // as the table has it; no search is cut to it
    bool isSplash = false;                 // then the caster's splash radius is the outer one

    bool operator==(const AbilityTargetModel&) const = default;
};

// The copy that a live ability has and may change.
using AbilityTargetData = AbilityTargetModel;
