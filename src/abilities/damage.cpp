/*
 * Works out one hit or heal as a Damage record and applies it to the target's health. The
 * constructor copies the numbers of caster and target, rolls for a critical hit and a block, looks
 * up boosts and resistances, and lets Calculate combine them; each step reads what earlier ones
 * stored, so their order matters. AddDamage then changes the health and reports the events.
 * ExecuteRegeneration changes health without a record and reports no events.
 */
#include "abilities/damage.h"

#include "abilities/ability.h"
#include "common/battle_settings.h"
#include "core/dice_roller.h"
#include "core/format.h"
#include "events/events.h"
#include "figures/figure_health_control.h"
#include "stages/battle_stage.h"
#include "units/conditions.h"
#include "units/unit.h"
#include "units/unit_extension.h"

#include <algorithm>

// Returns a reference into the ability, so the result must not be kept longer than the ability.
const AbilityTargetModel& AbilityContextUtility::ToAbilityTargetData(const Ability& ability, AbilityContext context)
{
    const auto hasPower = [](const AbilityTargetModel& model) {
        return model.power.casterBase > 0 || model.power.targetBase > 0;
    };
    if (context == AbilityContext::Splash) return ability.splash;
    // Contexts other than Default and Splash fall back to the splash if only that has power. With
    // powers of 0 in main and 0.5 in splash, Buff gets splash while Default still gets main.
    if (context == AbilityContext::Default || hasPower(ability.main) || !hasPower(ability.splash)) return ability.main;
    return ability.splash;
}

// --- boosts and resistances

ConditionalValueBooster DamageConstruction::ToConditionalValueBooster(const Unit& agent,
                                                                      ConditionalValueBoosterContext context)
{
    // Finalized data is the last stage of a unit's stats, after managed and buffed, so the effects
    // of buffs count here.
    const UnitBattleData& data = agent.data.finalized;
    return context == ConditionalValueBoosterContext::Critical ? data.critical() : data.block();
}

ContextualValueBooster DamageConstruction::ToContextualValueBooster(const Unit& agent,
                                                                    ContextualValueBoosterContext context)
{
    const UnitBattleData& data = agent.data.finalized;
    return context == ContextualValueBoosterContext::Boost ? data.boost() : data.resistance();
}

// Reads a single factor of the unit. The sums for element, rank and status below are all built
// from it.
static float ValueOf(const Unit& agent, ContextualValueBoosterContext context, ContextualFactor factor)
{
    const UnitBattleData& data = agent.data.finalized;
    return context == ContextualValueBoosterContext::Boost ? data.boost(factor) : data.resistance(factor);
}

float DamageConstruction::ToElementalValueFactor(const Unit& agent, Element element,
                                                 ContextualValueBoosterContext context)
{
    using enum ContextualFactor;
    const float common = ValueOf(agent, context, all);
    // Without a single element there is nothing to add to the common factor.
    if (element == Element::None || element == Element::All) return common;
    // ContextualFactor and Element list the elements in the same order.
    static_assert(static_cast<int>(physical) == static_cast<int>(Element::Physical) &&
                  static_cast<int>(dark) == static_cast<int>(Element::Dark));
    // The common and the elemental factor add up: 0.1 for all and 0.2 for dark give 0.3 against
    // dark. The cast relies on the matching order, so a new element must take the same place in
    // both enums.
    return common + ValueOf(agent, context, static_cast<ContextualFactor>(element));
}

float DamageConstruction::ToRankValueFactor(const Unit& agent, UnitRankName rank, ContextualValueBoosterContext context)
{
    using enum ContextualFactor;
    const auto value = [&](ContextualFactor factor) { return ValueOf(agent, context, factor); };
    // `uber` is shared by elites, champions and bosses and comes on top of their own factor: 0.1
    // for uber and 0.2 for boss give 0.3. Minions and heroes have only their own. Other ranks give
    // 0, which changes nothing.
    switch (rank) {
    case UnitRankName::Minion: return value(minion);
    case UnitRankName::Elite: return value(uber) + value(elite);
    case UnitRankName::Champion: return value(uber) + value(champion);
    case UnitRankName::Hero: return value(hero);
    case UnitRankName::Boss: return value(uber) + value(boss);
    default: return 0;
    }
}

// The factors belong to `agent`, the conditions to `other`. The constructor calls it both ways:
// the caster's boosts depend on the state of the target, the target's resistances on the state of
// the caster.
float DamageConstruction::ToStatusValueFactor(const Unit& agent, const Unit& other,
                                              ContextualValueBoosterContext context)
{
    using enum ContextualFactor;
    // Conditions that hold together add up: 0.1 for weak and 0.2 for slowed give 0.3.
    float sum = 0;
    const auto add = [&](ContextualFactor factor, bool holds) {
        if (holds) sum += ValueOf(agent, context, factor);
    };
    add(weak, other.isWeak());
    add(weaken, other.isWeaken());
    add(slowed, other.isSlowed());
    // Conditions without a factor don't affect damage and are skipped.
    for (const Condition& condition : Condition::list)
        if (condition.factor) add(*condition.factor, condition.Holds(other));
    return sum;
}

// --- the formula

Damage::Damage(Ability& ability, const Unit& target, AbilityContext context, int overrideHeal)
    : ability(&ability), abilitySID(ability.SID()), context(context)
{
    // The ability must still have its caster here; there is no test for null.
    const Unit& caster = *ability.caster;
    const AbilityTargetModel& model = AbilityContextUtility::ToAbilityTargetData(ability, context);
    element = model.element;
    // 0 keeps the choice of the model, a positive value forces a heal and a negative one forces
    // damage.
    isHeal = overrideHeal == 0 ? model.isHeal : overrideHeal > 0;
    // Both calls must come before the rolls, which need the chances they collect.
    TakeCaster(caster, target, model);
    TakeTarget(target);

    // Always roll for a critical hit and then for a block, so that the same random seed gives the same battle.
    isCritical = DiceRoller::SmallerThan(casterCriticalChance, 1.0f);
    // Rolled for heals too, although Calculate ignores the result for them.
    isBlocked = DiceRoller::SmallerThan(targetBlockChance, 1.0f);

    using enum ContextualValueBoosterContext;
    // Boosts and resistances are shares: 0.2 stands for 20 percent more or less.
    casterElementalBoostFactor = DamageConstruction::ToElementalValueFactor(caster, element, Boost);
    casterRankBoostFactor = DamageConstruction::ToRankValueFactor(caster, targetRank, Boost);
    casterStatusBoostFactor = DamageConstruction::ToStatusValueFactor(caster, target, Boost);
    casterDamageMatrixFactor = UnitExtension::ToDamageMatrixFactor(caster.attribute, target.attribute, isHeal);
    targetElementalResistanceFactor = DamageConstruction::ToElementalValueFactor(target, element, Resist);
    targetRankResistanceFactor = DamageConstruction::ToRankValueFactor(target, targetRank, Resist);
    targetStatusResistanceFactor = DamageConstruction::ToStatusValueFactor(target, caster, Resist);
    Calculate();
}

void Damage::TakeCaster(const Unit& caster, const Unit& target, const AbilityTargetModel& model)
{
    const UnitBattleData& data = caster.data.finalized;
    casterSID = caster.SID();
    casterRank = caster.attribute.rank();
    casterPowerCasterBase = data[UnitStat::power] * data[UnitStat::aggression];
    // A share of the target's maximum health, not of what it has left: 0.05 of 1000 adds 50. A
    // target without health adds nothing.
    casterPowerTargetBase = (target.health ? target.health->max : 0) * model.power.targetBase;
    casterPenetrationPower = data[UnitStat::penetration];
    // Damage from a buff leaves this at its default.
    if (context != AbilityContext::Buff) casterStuckPower = BattleSettings::i->stuckDuration * model.power.stuckFactor;

    // Chance, factor and bonus are summed separately over the unit, the ability, and the unit's
    // extra values for attacks or skills. Chances of 0.1, 0.05 and 0.1 contribute 0.25 together.
    const auto add = [this](const ConditionalValueBooster& critical) {
        casterCriticalChance += critical.chance();
        casterCriticalFactor += critical.factor();
        casterCriticalBonus += critical.bonus();
    };
    add(DamageConstruction::ToConditionalValueBooster(caster, ConditionalValueBoosterContext::Critical));
    add(ability->critical);

    const bool isSplash = context == AbilityContext::Splash;
    const float base = (isSplash ? ability->splash : ability->main).power.casterBase;
    if (ability->isAttack()) {
        add(data.attack_critical());
        // A splash is scaled by both factors: a base of 1.5 with 1.2 for attacks and 0.5 for
        // splashes gives 0.9.
        casterAbilityFactor =
            base * data[UnitStat::attack_power_factor] * (isSplash ? data[UnitStat::attack_splash_power_factor] : 1);
        // With both bases at 0, Calculate stops at its first test, so a blinded unit's attack
        // isn't raised to the minimum damage. Skills aren't affected by blindness.
        if (caster.isBlind.isTrue()) casterPowerCasterBase = casterPowerTargetBase = 0;
    } else if (ability->isSkill()) {
        add(data.skill_critical());
        casterAbilityFactor =
            base * data[UnitStat::skill_power_factor] * (isSplash ? data[UnitStat::skill_splash_power_factor] : 1);
    }
}

// Copies the values, so the record keeps the target's state at the time of the hit even if its
// stats change before the damage is applied.
void Damage::TakeTarget(const Unit& target)
{
    const UnitBattleData& data = target.data.finalized;
    targetSID = target.SID();
    targetRank = target.attribute.rank();
    targetDefence = data[UnitStat::defence];
    targetRecovery = data[UnitStat::recovery];
    const ConditionalValueBooster block =
        DamageConstruction::ToConditionalValueBooster(target, ConditionalValueBoosterContext::Block);
    targetBlockChance = block.chance();
    targetBlockFactor = block.factor();
    targetBlockBonus = block.bonus();
}

void Damage::Calculate()
{
    calculatedPower = casterPowerCasterBase + casterPowerTargetBase;
    // Without power there is no hit: finalPower keeps its default, and neither a critical bonus
    // nor the minimum damage applies.
    if (calculatedPower <= 0 || casterAbilityFactor <= 0) return;

    // The bonus is added first and so is multiplied too: 100 with a bonus of 20 and a factor of
    // 0.5 becomes 180.
    if (isCritical) calculatedPower = (calculatedPower + casterCriticalBonus) * (1 + casterCriticalFactor);
    float power = calculatedPower * casterAbilityFactor;
    // Boosts compound instead of adding up: 200 with boosts of 0.1 and 0.2 becomes 220 and then
    // 264, not 260.
    for (const float boost :
         {casterElementalBoostFactor, casterRankBoostFactor, casterStatusBoostFactor, casterDamageMatrixFactor})
        power += power * boost;
    calculatedPower = power;
    if (isHeal) { // blocks, resistances and defence don't reduce heals
        finalPower = power;
        return;
    }

    // Both parts of a block are taken from the boosted power: 264 with a factor of 0.25 and a
    // bonus of 10 loses 76 and leaves 188.
    if (isBlocked) power -= power * targetBlockFactor + targetBlockBonus;
    // Resistances compound as well: two of 0.5 leave a quarter of the power, not zero.
    for (const float resistance :
         {targetElementalResistanceFactor, targetRankResistanceFactor, targetStatusResistanceFactor})
        power -= power * resistance;
    calculatedPower = power;
    // Penetration can cancel defence but never turns it into extra damage: 30 defence against 50
    // penetration counts as 0.
    calculatedDefence = std::max(targetDefence - casterPenetrationPower, 0.0f);
    // Recovery is the share of the time that the target shakes off: 0.4 leaves 60 percent, and 1
    // or more leaves nothing.
    calculatedStuckDuration = std::max(casterStuckPower - casterStuckPower * targetRecovery, 0.0f);
    // Defence is subtracted last, as fixed points. The minimum also catches a power that a large
    // block bonus made negative.
    finalPower = std::max(power - calculatedDefence, BattleSettings::i->damageMin);
}

std::string Damage::ToString() const
{
    std::string text;
    const auto line = [&](std::string_view label, const auto& value) {
        text += FormatText("{0}: {1}\n", std::string(label), value);
    };
    // Live values of the caster are listed only while the ability and its caster exist. The lines
    // after this block come from the record itself.
    if (const Unit* caster = ability ? ability->caster.Get() : nullptr) {
        const auto baseOf = [](const Ref<Ability>& each) {
            // A unit may lack an attack or a skill; its line is then left empty.
            return each ? ToText(each->main.power.casterBase) : std::string();
        };
        line("caster level", caster->level());
        line("caster grade", caster->grade());
        line("caster reference.power", caster->reference->power.baseValue());
        line("caster managed.power", caster->data.managed[UnitStat::power].value());
        line("caster buffed.power", caster->data.buffed[UnitStat::power].value());
        line("caster finalized.power", caster->data.finalized[UnitStat::power]);
        line("caster attack power", baseOf(caster->ability.attack));
        line("caster skill power", baseOf(caster->ability.skill));
        line("caster managed.power.modifierList", caster->data.managed[UnitStat::power].ToString());
    }
    line("abilitySID", abilitySID);
    line("context", context);
    line("element", element);
    line("casterSID", casterSID);
    line("casterRank ", casterRank);
// Labels each line with the name of the field, so renaming a field also changes the text.
#define LINE(figure) line(#figure, figure);
    FOR_EACH(LINE, casterPowerCasterBase, casterPowerTargetBase, casterPenetrationPower, casterStuckPower,
             casterAbilityFactor, casterCriticalChance, casterCriticalFactor, casterCriticalBonus,
             casterElementalBoostFactor, casterRankBoostFactor, casterStatusBoostFactor, casterDamageMatrixFactor,
             targetSID, targetDefence, targetRecovery, targetBlockChance, targetBlockFactor, targetBlockBonus,
             targetElementalResistanceFactor, targetRankResistanceFactor, targetStatusResistanceFactor, isHeal,
             isCritical, isBlocked, calculatedPower, calculatedDefence, calculatedStuckDuration, finalPower)
#undef LINE
    return text;
}

// --- the effect on the target

void DamageExtension::AddDamage(Unit& target, Damage damage)
{
    // The record was passed by value, so the healing factor doesn't reach the caller's copy.
    if (damage.isHeal) damage.AddFactor(BattleStage::HealingFactor());
    FigureHealthControl& health = *target.health;
    const float before = health.current;
    const float change = damage.isHeal ? damage.finalPower : -damage.finalPower;
    // The upper limit is kept at 0 or more because std::clamp requires that it isn't below the
    // lower one.
    health.current = std::clamp(before + change, 0.0f, std::max(health.max, 0.0f));
    // The longer time wins and times don't add up: 0.3 seconds on top of 0.5 leaves 0.5.
    if (!damage.isHeal)
        target.isStucked.SetBaseValue(std::max(target.isStucked.value(), damage.calculatedStuckDuration));
    // Healers also heal healthy units: show no number when nothing was restored.
    if (!damage.isHeal || health.current > before) UnitExtension::FloatDamageText(target, damage);
    // Heals end here and report none of the events below.
    if (damage.isHeal) return;

    // A listener of UnitDamage may kill the target. AbilityHit and AbilityGet are reported even then.
    Events::UnitDamage.Report(&target);
    Ability* ability = damage.ability;
    // Without its ability, the damage has still been dealt and reported, but the two events about
    // the ability are left out.
    if (!ability) return;
    Events::AbilityHit.Report(ability, ability->caster);
    Events::AbilityGet.Report(ability, &target);
}

void DamageExtension::ExecuteRegeneration(Unit& target, float value)
{
    FigureHealthControl& health = *target.health;
    const float before = health.current;
    // Regeneration is scaled by the same factor as heals in AddDamage: 20 with a factor of 0.5
    // restores 10.
    value *= BattleStage::HealingFactor();
    health.current = std::clamp(before + value, 0.0f, std::max(health.max, 0.0f));
    // A projectile may hit after its caster was defeated: show no number over a dead unit.
    if (health.current > before && target.isLive()) UnitExtension::FloatRegenerationText(target, value);
}
