// The definition of an ability, from which each unit's live `Ability` is made.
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
    AbilityGizmoName gizmo = AbilityGizmoName::None; // how the player aims it
    std::vector<std::string> passive;                // models of the effects that it grants its unit
    float cooltime = 0;                              // seconds from cast to cast
    // Energy of the caster's faction: how much a cast needs, how much it takes, and at which step.
    int costRequired = 0, costConsumed = 0;
    CostConsumeState costConsumeState = CostConsumeState::None;
    AbilityMotionData motion;
    AbilityTargetModel main, splash;
    ContextualValueBooster boost;
    ConditionalValueBooster critical, penetration;
    Regeneration drain; // health that its hits and kills give the caster
    AbilityStackData stack;
    AbilityBuffData buff;
    AbilityProjectileData projectile;
    int repeatCount = 0; // hits per cast; the hit motion repeats until all are done
    AbilityImpactData impact;
    std::string fx; // its row in AbilityFxTable
    bool castingFxOnStart = false, castingFxOnHit = false;
    bool castableOnHardTarget = false; // castable while the caster is taunted
    std::string summonModel;

    FIELDS(gizmo, passive, cooltime)
    void SubInitializeData(const InstanceScheme& row) override;

    // Returns the values that GetTitle and GetDescription fill into their translated texts.
    AbilityDisplayData display() const { return {main, splash, buff, projectile, summonModel}; }
    std::string GetTitle() const { return display().Tokenize(translation.title); }
    std::string GetDescription() const { return display().Tokenize(translation.description); }
};
