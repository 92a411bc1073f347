// One hit or one heal, computed as it is made: from the caster's and the target's final values at that moment,
// with every figure on the way to the amount.
#pragma once

#include "core/ability_enums.h"
#include "core/unit_enums.h"
#include "units/value_boosters.h"

#include <string>

class Ability;
class Unit;
struct AbilityTargetModel;

// What hits: the ability's main part, a hook of the unit, its splash, or one of its buffs.
ENUM(AbilityContext, Default, Hook, Splash, Buff)
ENUM(ConditionalValueBoosterContext, Critical, Block)
ENUM(ContextualValueBoosterContext, Boost, Resist)

struct AbilityContextUtility {
    // The part of the ability whose power and element count. A hook or a buff takes the one that has power.
    static const AbilityTargetModel& ToAbilityTargetData(const Ability& ability, AbilityContext context);
};

class Damage {
public:
    // With `overrideHeal` above 0 it heals and below 0 it harms, whatever the ability says.
    Damage(Ability& ability, const Unit& target, AbilityContext context, int overrideHeal = 0);

    // Of the amount, for buffs that do a part of a hit.
    void AddFactor(float factor) { finalPower *= factor; }
    void AddBonus(float bonus) { finalPower += bonus; }
    // A line for each figure.
    std::string ToString() const;

    Ref<Ability> ability; // none once it is gone
    std::string abilitySID;
    AbilityContext context;
    Element element;

    // --- the caster's part
    std::string casterSID;
    UnitRankName casterRank;
    float casterPowerCasterBase = 0, casterPowerTargetBase = 0;
    float casterPenetrationPower = 0;
    float casterStuckPower = 0;    // seconds
    float casterAbilityFactor = 0; // of attacks, or of skills
    float casterCriticalChance = 0, casterCriticalFactor = 0, casterCriticalBonus = 0;
    float casterElementalBoostFactor = 0, casterRankBoostFactor = 0, casterStatusBoostFactor = 0;
    float casterDamageMatrixFactor = 0;

    // --- the target's
    std::string targetSID;
    UnitRankName targetRank;
    float targetDefence = 0;
    float targetRecovery = 0; // the share of the stuck time that it shrugs off
    float targetBlockChance = 0, targetBlockFactor = 0, targetBlockBonus = 0;
    float targetElementalResistanceFactor = 0, targetRankResistanceFactor = 0, targetStatusResistanceFactor = 0;

    // --- what comes of it
    bool isHeal = false, isCritical = false, isBlocked = false;
    float calculatedPower = 0, calculatedDefence = 0;
    float calculatedStuckDuration = 0; // seconds
    float finalPower = 0;              // of health

private:
    void TakeCaster(const Unit& caster, const Unit& target, const AbilityTargetModel& model);
    void TakeTarget(const Unit& target);
    void Calculate();
};

struct DamageConstruction {
    static ConditionalValueBooster ToConditionalValueBooster(const Unit& agent, ConditionalValueBoosterContext context);
    static ContextualValueBooster ToContextualValueBooster(const Unit& agent, ContextualValueBoosterContext context);
    // What the unit's boosts, or its resistances, say of the hit's element, of the other's rank, and of the
    // conditions that hold the other.
    static float ToElementalValueFactor(const Unit& agent, Element element, ContextualValueBoosterContext context);
    static float ToRankValueFactor(const Unit& agent, UnitRankName rank, ContextualValueBoosterContext context);
    static float ToStatusValueFactor(const Unit& agent, const Unit& other, ContextualValueBoosterContext context);
};

struct DamageExtension {
    // Changes health and stuck time, shows the number and tells the bus. Heals are told to nobody.
    static void AddDamage(Unit& target, Damage damage);
    static void ExecuteRegeneration(Unit& target, float value);
};
