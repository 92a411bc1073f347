/*
 * Connects events about units to the abilities that answer them. Hooks with an occasion register
 * with the event bus, where IsValid filters by relation before the abilities run; the idle and
 * move hooks wait to be called, and the live hook counts time on "Update". All firing ends in
 * FigureHook::ExecuteAbility, which holds the shared flag `isAnsweringHit` while it answers a hit.
 * OnFigureUpdateHook uses the same registration to control the body's clock.
 */
#include "figures/figure_hooks.h"

#include "abilities/ability.h"
#include "abilities/ability_delivery.h"
#include "common/clock.h"
#include "events/events.h"
#include "figures/attachment_control.h"
#include "figures/figure.h"
#include "units/unit.h"
#include "units/unit_extension.h"

FigureHook::FigureHook(Unit& unit, AbilityList UnitAbilityData::*abilities, Occasion occasion)
    : FigureSubClass(unit), abilities(abilities), occasion(occasion)
{
    unit.figureTriggerRegistryList.emplace_back(
        *occasion.event, TriggerHandlers{.validator = Bind<&FigureHook::IsValid>(this),
                                         .confirm = Bind<&FigureHook::ForceExecuteAbility>(this)});
}

// True while hooks react to a hit. Hits by these reactions fire no further hooks, or two units could react to each
// other forever.
static bool isAnsweringHit = false;

bool FigureHook::isForHits() const
{
    return occasion.event == &Events::UnitDamage;
}

bool FigureHook::IsValid() const
{
    if (abilityList().empty() || (isForHits() && isAnsweringHit)) return false;
    const Unit* subject = occasion.event->Value();
    // The unit itself is handled before factions are compared, so a hook for allies doesn't fire
    // when its own unit is hit.
    if (subject == &unit) return occasion.relation == UnitRelationName::Self;
    return UnitExtension::ToFactionRelation(unit, subject) == occasion.relation;
}

const FigureHook::AbilityList& FigureHook::abilityList() const
{
    return unit.ability.*abilities;
}

void FigureHook::Activate()
{
    for (const Ref<Ability>& ability : abilityList()) ability->Reset();
}

void FigureHook::ExecuteAbility()
{
    // The destructor puts the old value back on every way out. A retire hook that runs inside a
    // reaction to a hit leaves the flag true, so hits by its abilities stay unanswered too.
    const struct Answer {
        const bool before;
        ~Answer() { isAnsweringHit = before; }
    } answer{std::exchange(isAnsweringHit, isAnsweringHit || isForHits())};

    if (particles && unit.figure) FXControl::ApplyFX(*unit.figure->attachmentControl, unit.fx().*particles);
    // Readiness is decided for the whole list before anything runs, so executing one ability can't
    // change which others take part this time.
    AbilityList ready;
    for (const Ref<Ability>& ability : abilityList())
        if (ability->currentCooltime >= ability->requiredCooltime()) ready.push_back(ability);
    // The figure is checked again before each ability, because an earlier one may have cost the
    // unit its body.
    for (const Ref<Ability>& ability : ready)
        if (unit.figure) AbilityDelivery::Execute(*ability, &unit.figure->object(), unit.position());
}

OnFigureSelfDamagedHook::OnFigureSelfDamagedHook(Unit& unit)
    : FigureHook(unit, &UnitAbilityData::counterSelfDamaged, {&Events::UnitDamage, UnitRelationName::Self})
{}
OnFigureSelfRetireHook::OnFigureSelfRetireHook(Unit& unit)
    : FigureHook(unit, &UnitAbilityData::counterSelfRetired, {&Events::UnitRetire, UnitRelationName::Self})
{}
OnFigureAllyDamagedHook::OnFigureAllyDamagedHook(Unit& unit)
    : FigureHook(unit, &UnitAbilityData::hookAllyDamaged, {&Events::UnitDamage, UnitRelationName::Ally})
{}
OnFigureAllyRetireHook::OnFigureAllyRetireHook(Unit& unit)
    : FigureHook(unit, &UnitAbilityData::hookAllyRetired, {&Events::UnitRetire, UnitRelationName::Ally})
{}
OnFigureEnemyDamagedHook::OnFigureEnemyDamagedHook(Unit& unit)
    : FigureHook(unit, &UnitAbilityData::hookEnemyDamaged, {&Events::UnitDamage, UnitRelationName::Enemy})
{}
OnFigureRetireHook::OnFigureRetireHook(Unit& unit)
    : FigureHook(unit, &UnitAbilityData::hookEnemyRetired, {&Events::UnitRetire, UnitRelationName::Enemy})
{}
OnFigureIdleHook::OnFigureIdleHook(Unit& unit) : FigureHook(unit, &UnitAbilityData::auraIdle, &UnitFigure::FXData::idle)
{}
OnFigureMoveHook::OnFigureMoveHook(Unit& unit) : FigureHook(unit, &UnitAbilityData::auraMove, &UnitFigure::FXData::move)
{}

OnFigureLiveHook::OnFigureLiveHook(Unit& unit) : FigureHook(unit, &UnitAbilityData::auraLive, &UnitFigure::FXData::live)
{
    unit.figureTriggerRegistryList.emplace_back(Events::Update,
                                                TriggerHandlers{.confirm = Bind<&OnFigureLiveHook::Update>(this)});
}

void OnFigureLiveHook::Update()
{
    // With frames of 0.25 seconds, four updates bring the sum to 1 and the fifth fires.
    if (liveDelta < 1)
        liveDelta += CLOCK::i->deltaTime();
    else
        ForceExecuteAbility();
}

void OnFigureLiveHook::ExecuteAbility()
{
    FigureHook::ExecuteAbility();
    // Reset here and not in Update, so that a call of ForceExecuteAbility from elsewhere also
    // starts a new second.
    liveDelta = 0;
}

OnFigureUpdateHook::OnFigureUpdateHook(Unit& unit) : FigureSubClass(unit)
{
    unit.figureTriggerRegistryList.emplace_back(
        Events::Update, TriggerHandlers{.confirm = Bind<&OnFigureUpdateHook::UpdateClockState>(this)});
}

void OnFigureUpdateHook::UpdateClockState()
{
    const bool isStucked = unit.isStucked.isTrue();
    // `isLive` comes first so that `AI` is only read for a live unit; for others the clock runs
    // on.
    if (unit.figure)
        unit.figure->clock->paused = unit.isLive() && (isStucked || unit.figure->AI->state->isPausedState());
    // Counts with CLOCK, since the body's own clock may just have been paused.
    if (isStucked) unit.isStucked.SetBaseValue(unit.isStucked.baseValue() - CLOCK::i->deltaTime());
}
