/*
 * Carries a cast from its start to its effects on units. Execute reports the cast, plays the start
 * particles and creates the blacklist, then hands over to a projectile or calls ApplyTo at once.
 * ApplyTo handles one landing: the caster's effects, the main target, summons, then splash. Both
 * kinds of hit go through ApplyDamageTo, which puts the unit on the shared blacklist, so the main
 * target has to come before the search for splash targets. SummonUnit is a coroutine that waits
 * for each unit, so it holds Refs and tests them again as it goes on.
 */
#include "abilities/ability_delivery.h"

#include "abilities/ability.h"
#include "abilities/ability_area_fx.h"
#include "abilities/ability_fx.h"
#include "abilities/ability_impact.h"
#include "abilities/ability_summon.h"
#include "abilities/buff.h"
#include "abilities/projectile.h"
#include "common/battle_settings.h"
#include "core/strings.h"
#include "engine/frame_loop.h"
#include "engine/navigation.h"
#include "events/events.h"
#include "figures/attachment_control.h"
#include "figures/figure.h"
#include "figures/figure_health_control.h"
#include "stages/stage.h"
#include "units/unit.h"
#include "units/unit_extension.h"

#include <algorithm>
#include <cmath>

// Does nothing for a null unit or one without a figure or attachment control, so callers can pass
// an optional target unchecked.
static void Play(const Unit* unit, const FXAttachment& effect, const SceneObject* muzzle)
{
    if (unit && unit->figure && unit->figure->attachmentControl)
        FXControl::ApplyFX(*unit->figure->attachmentControl, effect, const_cast<SceneObject*>(muzzle));
}

// Starts a coroutine. During a stage, the coroutine ends with the stage.
static void StartInStage(Coroutine routine)
{
    if (Stage* stage = Stage::current())
        stage->StartCoroutine(std::move(routine));
    else
        FrameLoop::StartCoroutine(std::move(routine));
}

static bool Contains(const UnitRefList& units, const Unit& unit)
{
    // Compares addresses, so an entry whose unit is gone never matches.
    return std::ranges::find(units, &unit, &Ref<Unit>::Get) != units.end();
}

void AbilityDelivery::Execute(Ability& ability, const SceneObject* muzzle, Unit& target)
{
    Execute(ability, muzzle, &target, target.position());
}

void AbilityDelivery::Execute(Ability& ability, const SceneObject* muzzle, Unit* target, Vector3 targetPosition)
{
    if (!ability.caster) return;
    // A listener to the event may destroy the ability. The Ref is then empty, and the cast has to
    // end before `ability` is used again.
    const Ref<Ability> cast = &ability;
    Events::AbilityCast.Report(&ability, ability.caster);
    if (!cast) return;

    const AbilityFxData& fx = ability.fx();
    Play(ability.caster, fx.caster.start, muzzle);
    Play(target, fx.target.start, muzzle);
    FXControl::ApplyFX(targetPosition, fx.position.start);

    // Each cast starts with an empty list, so a later cast can hit the same units again.
    const auto blacklist = std::make_shared<UnitRefList>();
    const AbilityProjectileData& projectile = ability.projectile;
    // A projectile needs both a movement type and a model. If either is missing, the ability lands
    // at once.
    if (projectile.type != ProjectileMoveType::None && StringValidationExtension::IsValid(projectile.model))
        Projectile::Deliver(ability, muzzle, target, targetPosition, blacklist);
    else
        ApplyTo(ability, muzzle, target, targetPosition, blacklist);
}

void AbilityDelivery::ApplyTo(Ability& ability, const SceneObject* muzzle, Unit& target,
                              const TargetBlacklist& blacklist)
{
    ApplyTo(ability, muzzle, &target, target.position(), blacklist);
}

void AbilityDelivery::ApplyTo(Ability& ability, const SceneObject* muzzle, Unit* target, Vector3 targetPosition,
                              const TargetBlacklist& blacklist)
{
    // The hits below may kill any unit, including the caster.
    const Ref<Unit> caster = ability.caster;
    if (!caster) return;
    const AbilityFxData& fx = ability.fx();
    // Has to be decided before ApplyDamageTo, which adds the target to the blacklist. A target
    // that is already listed skips its own hit and the `abshit` particles, but the caster's
    // effects, summons and splash still follow.
    const bool isNew = target && !Contains(*blacklist, *target);
    const auto originOf = [&](const AbilityTargetModel& part) {
        if (part.origin == SearchOrigin::Self) return caster->position();
        return part.origin == SearchOrigin::Muzzle && muzzle ? muzzle->WorldPosition() : targetPosition;
    };

    // A caster that is no longer live creates no impact and gets no buffs or particles, but the
    // hits below still go ahead.
    if (caster->isLive()) {
        if (ability.reference->impact.relation != UnitRelationName::None)
            AbilityImpact::Initialize(targetPosition, caster->attribute.faction(), ability.reference->impact);
        Buff::Add(*caster, ability, muzzle, targetPosition, ability.buff.self);
        Play(caster, fx.caster.hit, muzzle);
        if (isNew) Play(caster, fx.caster.abshit, muzzle);
    }
    if (isNew) {
        ApplyDamageTo(ability, *target, AbilityContext::Default, blacklist);
        Buff::Add(*target, ability, muzzle, originOf(ability.main), ability.buff.target);
        Play(target, fx.target.hit, muzzle);
        Play(target, fx.target.abshit, muzzle);
    }
    AbilityAreaFx::Play(ability, targetPosition, fx.position.hit);
    if (ability.summonReference()) StartInStage(SummonUnit(&ability, muzzle, target, targetPosition));

    // ApplyDamageTo has listed the main target by now, which keeps splash from hitting it a second
    // time.
    const UnitList splashed = AbilityTargetSearch::FindTargetListInSearchOrigin(
        ability, Unit::activeList, blacklist.get(), ability.splash, muzzle, targetPosition, false);
    for (std::size_t i = 0; i < splashed.size(); ++i) {
        Unit& unit = *splashed[i];
        ApplyDamageTo(ability, unit, AbilityContext::Splash, blacklist);
        Play(&unit, fx.target.hit, muzzle);
        if (i == 0) Play(&unit, fx.target.abshit, muzzle);
        Buff::Add(unit, ability, muzzle, originOf(ability.splash), ability.buff.splash);
    }
}

void AbilityDelivery::ApplyDamageTo(Ability& ability, Unit& target, AbilityContext context,
                                    const TargetBlacklist& blacklist)
{
    // Comes before the health test, so a unit without health is listed too.
    if (!Contains(*blacklist, target)) blacklist->emplace_back(&target);
    Unit& caster = *ability.caster;
    if (!target.health || !caster.health) return;
    const Damage damage(ability, target, context);
    DamageExtension::AddDamage(target, damage);

    // Heals the caster by the bonuses, plus `basis` times the factors.
    const UnitBattleData& data = caster.data.finalized;
    const auto drain = [&](const Regeneration::Data& own, UnitStat factor, UnitStat bonus, float basis) {
        // With bonuses of 5 and 10, factors of 0.1 and 0.05 and a basis of 200, the caster
        // regenerates 5 + 10 + 200 * 0.15 = 45.
        DamageExtension::ExecuteRegeneration(caster, own.bonus() + data[bonus] + basis * (own.factor() + data[factor]));
    };
    drain(ability.drain.hit, UnitStat::regeneration_hit_factor, UnitStat::regeneration_hit_bonus, damage.finalPower);
    ability.ReduceCooltime(data[UnitStat::skill_cooltime_reduction_on_hit]);
    if (ability.isSkill())
        drain(ability.drain.skillHit, UnitStat::regeneration_skill_hit_factor, UnitStat::regeneration_skill_hit_bonus,
              damage.finalPower);
    // A killing hit earns the hit rewards above and the kill rewards below. The basis for a kill
    // is the caster's own health stat, not the damage: 1000 health and factors of 0.05 in total
    // give 50, plus the bonuses.
    if (target.health->current > 0) return;
    drain(ability.drain.kill, UnitStat::regeneration_kill_factor, UnitStat::regeneration_kill_bonus,
          data[UnitStat::health]);
    ability.ReduceCooltime(data[UnitStat::skill_cooltime_reduction_on_kill]);
}

// --- summons

static MinionDestinationType DestinationOf(StageMode mode, UnitFactionName caster)
{
    const bool followsCaster = (mode == StageMode::Defence && caster == UnitFactionName::Bot) ||
                               (mode == StageMode::Siege && caster == UnitFactionName::Player);
    return followsCaster ? MinionDestinationType::ParentDestination : MinionDestinationType::SummonPosition;
}

bool AbilityDelivery::HasRoom(const Ability& ability)
{
    if (!ability.summonReference()) return true;
    const auto isUp = [](const Unit* unit) { return !unit->isConsumed; };
    const auto isOnItsWay = [](const Unit* unit) { return !unit->isConsumed && !unit->isActivated(); };
    // Activated units in `summonList` are left out, so one that is also in `activeList` counts
    // once. With a maximum of 50, 47 units up and 2 on their way leave room; with 3 on their way
    // there is none.
    return std::ranges::count_if(Unit::activeList, isUp) + std::ranges::count_if(Unit::summonList, isOnItsWay) <
           BattleSettings::i->maxUnitCount;
}

// Returns a summoned unit's place in a ring, so that several units don't cover each other. With a `host`, the ring
// surrounds its body.
static Vector3 PlaceInRing(Vector3 middle, const Unit& unit, const Unit* host, int index, int count)
{
    // A single unit needs no ring, and sin(pi / 1) below would make the distance a division by
    // nearly zero.
    if (!host && count == 1) return middle;
    const float width = unit.prefab().radius, angle = 2 * pi * static_cast<float>(index) / static_cast<float>(count);
    // Without a host, neighbours stand 2 * distance * sin(pi / count) apart, which comes to twice
    // the radius, so the bodies just touch. Four units of radius 1 get a distance of about 1.41
    // and stand 2 apart. Around a host of radius 1.5, a unit of radius 0.5 stands 2 from its
    // middle.
    const float distance = host ? host->prefab().radius + width : width / std::sin(pi / static_cast<float>(count));
    const Vector3 place = middle + Vector3{std::cos(angle), 0, std::sin(angle)} * distance;
    // Without a navigation mesh, or where the place isn't walkable, the unit appears in the middle
    // instead.
    return NavigationMesh::i && NavigationMesh::i->isWalkable(place) ? place : middle;
}

// The parameters are Refs passed by value, because the coroutine keeps its own copies while it
// waits. The caster, the target or the ability may disappear in the meantime.
Coroutine AbilityDelivery::SummonUnit(Ref<Ability> ability, Ref<const SceneObject> muzzle, Ref<Unit> target,
                                      Vector3 targetPosition)
{
    if (!ability->summonReference()) co_return;
    const AbilitySummonReference& summon = *ability->summonReference();
    const Stage* stage = Stage::current();
    const MinionDestinationType destination = stage ? DestinationOf(stage->mode(), ability->caster->attribute.faction())
                                                    : MinionDestinationType::SummonPosition;
    const Ref<Unit> caster = ability->caster;
    if (!HasRoom(*ability)) co_return;
    if (!target && summon.summonPosition == SummonPosition::Target) co_return;
    UnitReference* reference = summon.GetSummonUnitReference();
    if (!reference) co_return;

    for (int i = 0; i < summon.summonAmount && caster; ++i) {
        const Ref<Unit> unit = &Unit::Create(false, caster->attribute.faction(), caster->level(), *reference);
        // Listed before the wait below, so that HasRoom already counts the unit for other casts.
        Unit::summonList.push_back(unit);
        unit->masterSID = caster->SID();
        // The summoned unit appears beside `host`, which may have moved since the cast, or at `targetPosition`.
        const Unit* host = summon.summonPosition == SummonPosition::Caster   ? caster.Get()
                           : summon.summonPosition == SummonPosition::Target ? target.Get()
                                                                             : nullptr;
        const Vector3 middle = host && host->figure ? host->position() : targetPosition;
        const Vector3 place = PlaceInRing(middle, *unit, host, i, summon.summonAmount);
        co_await unit->SummonInitialize(*caster, place, destination);
        // If the new unit is gone after the wait, the remaining units of this cast aren't summoned
        // either.
        if (!unit || unit->isDisposed()) co_return;
        unit->Activate();
        // The ability may have gone during the wait. The unit then stays active, but without the
        // "Summon" buff and its duration.
        if (ability) Buff::Add(*unit, *ability, muzzle, targetPosition, "Summon", summon.summonDuration);
    }
}
