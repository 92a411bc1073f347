/*
 * Turns the ability identifiers in a unit's definition into ability objects and then drives them
 * as a group. Create fills the slots, and until it has run the other methods find nothing to act
 * on. Passive effects, cooltimes and disposal go through ForEach, which leaves out the two special
 * abilities. AddAllPassives and RemoveAllPassives form a pair around one flag, so repeated calls
 * neither stack effects nor take them off twice.
 */
#include "units/unit_ability_data.h"

#include "abilities/ability.h"
#include "abilities/ability_table.h"
#include "events/events.h"
#include "units/unit.h"
#include "units/unit_effect.h"
#include "units/unit_extension.h"
#include "units/unit_faction.h"

UnitAbilityData::UnitAbilityData(Unit& unit) : UnitSubClass(unit)
{
    // The handler is bound to this object, so the object has to stay at its address for as long as
    // the entry can fire.
    unit.figureTriggerRegistryList.emplace_back(
        Events::Update, TriggerHandlers{.confirm = Bind<&UnitAbilityData::UpdateCooltime>(this)});
}

void UnitAbilityData::Create()
{
    // Each slot is assigned anew, without disposing of an earlier ability or taking back its
    // passives. Before a second call, RemoveAllPassives and DisposeAll have to run while the old
    // abilities are still in the slots.
    const UnitReference& definition = *unit.reference;
    attack = GetAbility(definition.abilityAttack, AbilityType::Attack);
    attackSpecial = GetAbility(definition.abilityAttackSpecial, AbilityType::AttackSpecial);
    skill = GetAbility(definition.abilitySkill, AbilityType::Skill);
    skillSpecial = GetAbility(definition.abilitySkillSpecial, AbilityType::SkillSpecial);
    counterSelfDamaged = GetAbilityList(definition.abilityCounterSelfDamaged, AbilityType::CounterDamaged);
    counterSelfRetired = GetAbilityList(definition.abilityCounterSelfRetired, AbilityType::CounterRetired);
    hookAllyDamaged = GetAbilityList(definition.abilityHookAllyDamaged, AbilityType::HookAllyDamaged);
    hookAllyRetired = GetAbilityList(definition.abilityHookAllyRetired, AbilityType::HookAllyRetired);
    hookEnemyDamaged = GetAbilityList(definition.abilityHookEnemyDamaged, AbilityType::HookEnemyDamaged);
    hookEnemyRetired = GetAbilityList(definition.abilityHookEnemyRetired, AbilityType::HookEnemyRetired);
    auraLive = GetAbilityList(definition.abilityAuraLive, AbilityType::AuraLive);
    auraIdle = GetAbilityList(definition.abilityAuraIdle, AbilityType::AuraIdle);
    auraMove = GetAbilityList(definition.abilityAuraMove, AbilityType::AuraMove);
}

Ref<Ability> UnitAbilityData::GetAbility(const std::string& MID, AbilityType type)
{
    // An invalid identifier and one that the table doesn't know both end in an empty Ref, so
    // callers test the result. A known one gets a new ability at each call: two slots that name
    // the same MID don't share a snapshot.
    if (!StringValidationExtension::IsValid(MID)) return {};
    AbilityReference* definition = AbilityTable::Find(MID);
    return definition ? &UnitExtension::ToAbilityEntity(*definition, unit, type) : nullptr;
}

UnitAbilityData::AbilityList UnitAbilityData::GetAbilityList(const std::vector<std::string>& MIDs, AbilityType type)
{
    AbilityList list;
    // Missing abilities are dropped, not kept as gaps, so an index here need not match the
    // definition. If the second of three MIDs is unknown, the third ends up at index 1.
    for (const std::string& MID : MIDs)
        if (Ref<Ability> ability = GetAbility(MID, type)) list.push_back(std::move(ability));
    return list;
}

// Runs over the attack, the skill, the auras, the counters and the hooks, in that order. The lists
// are walked in place, so `operation` must not add to them or remove from them.
template <class Callback>
void UnitAbilityData::ForEach(Callback operation) const
{
    if (attack) operation(*attack);
    if (skill) operation(*skill);
    for (const AbilityList* list : {&auraLive, &auraIdle, &auraMove, &counterSelfDamaged, &counterSelfRetired,
                                    &hookAllyDamaged, &hookAllyRetired, &hookEnemyDamaged, &hookEnemyRetired})
        for (const Ref<Ability>& ability : *list)
            if (ability) operation(*ability);
}

void UnitAbilityData::AddAllPassives()
{
    // `exchange` sets the flag and returns its old value: the first call gets false and goes on, a
    // second gets true and stops. Abilities created after that have no passives until
    // RemoveAllPassives and this method have run again.
    if (std::exchange(arePassivesOn, true)) return;
    ForEach([&](Ability& ability) { UnitEffectExtension::AddTo(ability.passiveList, unit.data.managed); });
    // Only the attack and the skill can have effects on the whole faction.
    UnitFaction* faction = unit.faction();
    // These two abilities are applied twice, to the unit above and to its faction here. Without a
    // faction, only the unit gets the effects.
    for (const Ref<Ability>& ability : {attack, skill})
        if (faction && ability) UnitEffectExtension::AddTo(ability->passiveList, *faction);
}

bool UnitAbilityData::RemoveAllPassives()
{
    if (!std::exchange(arePassivesOn, false)) return false;
    // This has to mirror AddAllPassives, with the same abilities and the same targets, or effects
    // would stay behind. The faction is looked up afresh, so it must still be the one that
    // received them.
    ForEach([&](Ability& ability) { UnitEffectExtension::RemoveFrom(ability.passiveList, unit.data.managed); });
    UnitFaction* faction = unit.faction();
    for (const Ref<Ability>& ability : {attack, skill})
        if (faction && ability) UnitEffectExtension::RemoveFrom(ability->passiveList, *faction);
    return true;
}

void UnitAbilityData::UpdateCooltime()
{
    // The special attack and the special skill are not reached from here.
    ForEach([](Ability& ability) { ability.UpdateCooltime(); });
}

void UnitAbilityData::DisposeAll()
{
    ForEach([](Ability& ability) { ability.Dispose(); });
    // ForEach leaves out the special abilities, so they need calls of their own. The slots keep
    // their Refs afterwards, and the passives are not taken back here.
    if (attackSpecial) attackSpecial->Dispose();
    if (skillSpecial) skillSpecial->Dispose();
}
