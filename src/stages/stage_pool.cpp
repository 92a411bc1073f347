/*
 * Walks from phases through decks, units and abilities down to single effects, and merges a number
 * of clones for each resource path into `counts`. Registration comes last, so ObjectPool receives
 * each path once, with its final number. Units in decks are counted through their live Ability
 * objects. Units that may be summoned later don't exist yet, so they are counted through their
 * table rows instead.
 */
#include "stages/stage_pool.h"

#include "abilities/ability.h"
#include "abilities/ability_fx.h"
#include "abilities/ability_summon.h"
#include "abilities/ability_table.h"
#include "abilities/buff_table.h"
#include "common/object_pool.h"
#include "core/collections.h"
#include "stages/deck.h"
#include "stages/stage.h"
#include "units/unit.h"

#include <algorithm>

// Clones requested for each particle of a unit's figure or buffs, and the least number for the
// effects on an ability's target.
static constexpr int forEachUnit = 10;

Coroutine StagePool::RegisterStagePoolObjects(const std::vector<std::unique_ptr<Phase>>& phaseList)
{
    // Nothing here suspends the coroutine, so counting and registration finish in a single step.
    StagePool pool;
    for (const auto& phase : phaseList) pool.Add(*phase);
    pool.Register();
    co_return;
}

void StagePool::Register() const
{
    for (const auto& [path, count] : counts) {
        std::string category;
        // The category comes from the folder in the path. If several folders matched, the last one
        // in this list would win; if none does, the category stays empty.
        for (const char* folder :
             {ObjectPool::Category::UNITS, ObjectPool::Category::PROJECTILES, ObjectPool::Category::PARTICLES})
            if (path.find(folder) != std::string::npos) category = folder;
        ObjectPool::RegisterPoolObject(path, count, category);
    }
}

void StagePool::Add(const Phase& phase)
{
    for (const Phase::Faction* side : {&phase.player, &phase.enemy, &phase.guest})
        for (const Ref<Deck>& deck : side->decks())
            if (deck) Add(*deck);
}

void StagePool::Add(const Deck& deck)
{
    for (const Unit* unit : deck.slot.units()) Add(*unit);
}

// --- clones for units

void StagePool::AddFigure(const UnitReference& unit)
{
    // A unit without a figure adds no effects of its own, but the callers still count its
    // abilities.
    if (!unit.figure()) return;
    const UnitFigure::FXData& fx = unit.figure()->fx;
    for (const FXSequence* sequence : {&fx.spawn, &fx.enter, &fx.retire}) Add(*sequence, forEachUnit);
    for (const FXAttachment* attachment : {&fx.live, &fx.idle, &fx.move, &fx.expire}) Add(*attachment, forEachUnit);
}

void StagePool::Add(const Unit& unit)
{
    AddFigure(*unit.reference);
    const UnitAbilityData& has = unit.ability;
    // These four slots may be empty and are checked. The lists below are dereferenced directly, so
    // they must not hold empty references.
    for (const Ref<Ability>& ability : {has.attack, has.attackSpecial, has.skill, has.skillSpecial})
        if (ability) Add(*ability);
    for (const auto* list :
         {&has.auraLive, &has.auraIdle, &has.auraMove, &has.counterSelfDamaged, &has.counterSelfRetired,
          &has.hookAllyDamaged, &has.hookAllyRetired, &has.hookEnemyDamaged, &has.hookEnemyRetired})
        for (const Ref<Ability>& ability : *list) Add(*ability);
}

void StagePool::Add(const UnitReference& unit)
{
    AddFigure(unit);
    std::vector<std::string> abilities{unit.abilityAttack, unit.abilityAttackSpecial, unit.abilitySkill,
                                       unit.abilitySkillSpecial};
    for (const auto* list :
         {&unit.abilityAuraLive, &unit.abilityAuraIdle, &unit.abilityAuraMove, &unit.abilityCounterSelfDamaged,
          &unit.abilityCounterSelfRetired, &unit.abilityHookAllyDamaged, &unit.abilityHookAllyRetired,
          &unit.abilityHookEnemyDamaged, &unit.abilityHookEnemyRetired})
        abilities.insert(abilities.end(), list->begin(), list->end());
    // The row only names its abilities. A name without a row in AbilityTable is passed over
    // silently.
    for (const std::string& MID : abilities)
        if (const AbilityReference* ability = AbilityTable::Find(MID)) Add(*ability);
}

// --- clones for abilities

void StagePool::Add(const Ability& ability)
{
    Add(ability.projectile, &ability.fx());
    Add(ability.buff);
    const AbilitySummonReference* summon = ability.summonReference();
    // The minion goes through the overload for UnitReference, whose abilities are counted without
    // looking for summons. This ends the recursion: two units that summon each other can't make it
    // run forever.
    if (const UnitReference* minion = summon ? summon->GetSummonUnitReference() : nullptr) Add(*minion);
}

void StagePool::Add(const AbilityReference& ability)
{
    // Rows are matched by their model. Without a match, the projectile and the buffs are still
    // counted.
    const AbilityFxReference* fx = AbilityFxTable::i->FindReference(
        [&](const AbilityFxReference& reference) { return reference.model == ability.fx; });
    Add(ability.projectile, fx ? &fx->data : nullptr);
    Add(ability.buff);
}

void StagePool::Add(const AbilityBuffData& buffs)
{
    for (const auto* list : {&buffs.self, &buffs.target, &buffs.splash})
        for (const std::string& model : *list) {
            const BuffReference* buff = BuffTable::Find(model);
            // A buff that isn't in its table, or that has no effects, adds nothing.
            if (const BuffFxReference* fx = buff ? BuffFxTable::Find(buff->fx) : nullptr) Add(fx->data, forEachUnit);
        }
}

void StagePool::Add(const AbilityProjectileData& projectile, const AbilityFxData* fx)
{
    // Count this ability alone, because `fx->cache` only adds particles that the ability's other effects don't use.
    StagePool pool;
    // Five clones for each projectile deployed at once, and at least five: a count of 3 gives 15,
    // while 0 or 1 gives 5.
    if (StringValidationExtension::IsValid(projectile.model))
        pool.counts.Set(ObjectPool::ToProjectilePrefabResourcePath(projectile.model),
                        std::max(projectile.deploy.count * 5, 5));
    if (fx) {
        pool.Add(fx->caster, forEachUnit);
        pool.Add(fx->casting, forEachUnit);
        pool.Add(fx->position, forEachUnit);
        // A count of 3 still gives 10 clones, while 12 gives 12, so a large volley has one for
        // each projectile.
        pool.Add(fx->target, std::max(projectile.deploy.count, forEachUnit));
        // This has to follow the four groups above, as it tests what they have added. A name that
        // is listed twice in the cache is also added just once.
        for (const std::string& name : fx->cache)
            if (!pool.counts.Contains(ObjectPool::ToParticlePrefabResourcePath(name))) pool.AddParticle(name, 1);
    }
    DictionaryUtility::Merge(counts, {pool.counts});
}

// --- clones of particles

void StagePool::Add(const FXSequence& sequence, int count)
{
    for (const FXAttachment* attachment : {&sequence.start, &sequence.hit, &sequence.abshit, &sequence.end})
        Add(*attachment, count);
}

void StagePool::Add(const FXAttachment& attachment, int count)
{
    for (const std::string* name :
         {&attachment.hud, &attachment.center, &attachment.origin, &attachment.shadow, &attachment.muzzle})
        AddParticle(*name, count);
}

void StagePool::AddParticle(const std::string& name, int count)
{
    // Effects leave many of their names unset, so this is the one place that filters out invalid
    // names for all callers.
    if (StringValidationExtension::IsValid(name))
        DictionaryUtility::Merge(counts, ObjectPool::ToParticlePrefabResourcePath(name), count);
}
