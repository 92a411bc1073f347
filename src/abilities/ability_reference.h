// What an ability is before a unit has it.
#pragma once

#include "abilities/ability_display_data.h"
#include "data/icon_data.h"
#include "data/instance_data.h"
#include "data/translation_data.h"
#include "units/regeneration.h"
#include "units/value_boosters.h"

class AbilityReference : public InstanceReference {
public:
    std::string model;
    IconData icon;
    TranslationData translation;
    AbilityGizmoName gizmo = AbilityGizmoName::None; // how a player aims it
    std::vector<std::string> passive;                // models of the effects that its unit has
    float cooltime = 0;                              // seconds from cast to cast
    // Energy of the caster's side: what must be there, and what a cast takes at this step.
    int costRequired = 0, costConsumed = 0;
    CostConsumeState costConsumeState = CostConsumeState::None;
    AbilityMotionData motion;
    AbilityTargetModel main, splash;
    ContextualValueBooster boost;
    ConditionalValueBooster critical, penetration;
    Regeneration drain; // what its hits give back to the caster
    AbilityStackData stack;
    AbilityBuffData buff;
    AbilityProjectileData projectile;
    int repeatCount = 0; // hits in one motion
    AbilityImpactData impact;
    std::string fx; // the model of its particles
    bool castingFxOnStart = false, castingFxOnHit = false;
    bool castableOnHardTarget = false; // while the caster is taunted
    std::string summonModel;

    FIELDS(gizmo, passive, cooltime)
    void SubInitializeData(const InstanceScheme& row) override;

    // Translated, with the ability's values in their places.
    AbilityDisplayData display() const { return {main, splash, buff, projectile, summonModel}; }
    std::string GetTitle() const { return display().Tokenize(translation.title); }
    std::string GetDescription() const { return display().Tokenize(translation.description); }
};
