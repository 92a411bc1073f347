// One hit or heal. The constructor computes it from the current `finalized` values of caster and target, and keeps all
// intermediate values.
#pragma once

#include "core/ability_enums.h"
#include "core/unit_enums.h"
#include "units/value_boosters.h"

#include <string>

class Ability;
class Unit;
struct AbilityTargetModel;

// The source of a hit: the ability's main part (Default), its splash, or one of its buffs. Nothing uses Hook yet.
ENUM(AbilityContext, Default, Hook, Splash, Buff)
ENUM(ConditionalValueBoosterContext, Critical, Block)
ENUM(ContextualValueBoosterContext, Boost, Resist)

struct AbilityContextUtility {
    // Returns the part that sets power and element. Hooks and buffs use the splash if the main part has no power.
    static const AbilityTargetModel& ToAbilityTargetData(const Ability& ability, AbilityContext context);
};

class Damage {
public:
    // A positive `overrideHeal` makes it a heal and a negative one a hit; with 0 the ability decides.
    Damage(Ability& ability, const Unit& target, AbilityContext context, int overrideHeal = 0);

    // Adjust `finalPower`, for buffs that deal only a part of a hit.
    void AddFactor(float factor) { finalPower *= factor; }
    void AddBonus(float bonus) { finalPower += bonus; }
    // Returns one line for each value.
    std::string ToString() const;

    Ref<Ability> ability; // `nullptr` once it has been disposed
    std::string abilitySID;
    AbilityContext context;
    Element element;

    // --- from the caster
    std::string casterSID;
    UnitRankName casterRank;
    float casterPowerCasterBase = 0, casterPowerTargetBase = 0;
    float casterPenetrationPower = 0;
    float casterStuckPower = 0;    // seconds
    float casterAbilityFactor = 0; // the ability's casterBase times the caster's attack or skill power factors
    float casterCriticalChance = 0, casterCriticalFactor = 0, casterCriticalBonus = 0;
    float casterElementalBoostFactor = 0, casterRankBoostFactor = 0, casterStatusBoostFactor = 0;
    float casterDamageMatrixFactor = 0;

    // --- from the target
    std::string targetSID;
    UnitRankName targetRank;
    float targetDefence = 0;
    float targetRecovery = 0; // the share of the stuck time that the target is spared
    float targetBlockChance = 0, targetBlockFactor = 0, targetBlockBonus = 0;
    float targetElementalResistanceFactor = 0, targetRankResistanceFactor = 0, targetStatusResistanceFactor = 0;

    // --- the result
    bool isHeal = false, isCritical = false, isBlocked = false;
    float calculatedPower = 0, calculatedDefence = 0;
    float calculatedStuckDuration = 0; // seconds
    float finalPower = 0;              // health points

private:
    void TakeCaster(const Unit& caster, const Unit& target, const AbilityTargetModel& model);
    void TakeTarget(const Unit& target);
    void Calculate();
};

struct DamageConstruction {
    static ConditionalValueBooster ToConditionalValueBooster(const Unit& agent, ConditionalValueBoosterContext context);
    static ContextualValueBooster ToContextualValueBooster(const Unit& agent, ContextualValueBoosterContext context);
    // Return what the unit's boosts, or its resistances, add for the hit's element, for the target's rank, and for the
    // other unit's conditions.
    static float ToElementalValueFactor(const Unit& agent, Element element, ContextualValueBoosterContext context);
    static float ToRankValueFactor(const Unit& agent, UnitRankName rank, ContextualValueBoosterContext context);
    static float ToStatusValueFactor(const Unit& agent, const Unit& other, ContextualValueBoosterContext context);
};

struct DamageExtension {
    // Changes health and stuck time, and shows the damage or healing as a number. Reports hits on the event bus, but
    // not heals.
    static void AddDamage(Unit& target, Damage damage);
    // Restores health points without a hit, and shows them as a number. Reports no event.
    static void ExecuteRegeneration(Unit& target, float value);
};
