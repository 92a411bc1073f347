/*
 * Announces the start and end of a phase, and brings its units onto the battlefield or takes them
 * off again. Phase picks the sides, Faction goes through its three decks, and StageExtension
 * handles the slots one after another. All of this can be suspended between units, so the loops
 * test their references again after a wait.
 */
#include "stages/phase.h"

#include "common/battle_settings.h"
#include "core/job.h"
#include "events/events.h"
#include "stages/context.h"
#include "stages/deck.h"
#include "stages/stage.h"
#include "units/unit.h"

void Phase::Enter()
{
    Context& context = *stage->context;
    context.OnPhaseEnter(*this);
    stage->OnPhaseEnter(*this);
    if (isLast) stage->OnLastPhaseEnter(*this);
    Events::PhaseEnter.Report(this);
    if (isLast) Events::LastPhaseEnter.Report(this);
}

void Phase::Exit()
{
    Events::PhaseExit.Report(this);
    if (isLast) Events::LastPhaseExit.Report(this);
    stage->OnPhaseExit(*this);
    if (isLast) stage->OnLastPhaseExit(*this);
}

static bool Includes(Phase::DeckOption sides, Phase::DeckOption side)
{
    return sides == Phase::DeckOption::All || sides == side;
}

Coroutine Phase::Initialize(DeckOption sides)
{
    if (Includes(sides, DeckOption::Player)) {
        // A stage that doesn't override the index gets the largest int, so its combatants enter
        // with interval 0. If it returns 2, phases 0 and 1 enter together and later ones at
        // intervals.
        const bool oneByOne = idx >= stage->combatantSequencialEnteringPhaseIndex();
        const float interval = oneByOne ? BattleSettings::i->combatantEnteringInterval : 0;
        if (stage->useCombatantDeck()) co_await StageExtension::Initialize(player.combatant, interval);
        if (stage->useTurretDeck()) co_await StageExtension::Initialize(player.turret, 0);
        if (stage->useCoreDeck()) co_await StageExtension::Initialize(player.core, 0);
    }
    if (Includes(sides, DeckOption::Enemy)) co_await enemy.Initialize();
    if (Includes(sides, DeckOption::Guest)) co_await guest.Initialize();
}

Coroutine Phase::Deinitialize(DeckOption sides)
{
    if (Includes(sides, DeckOption::Player)) co_await player.Deinitialize();
    if (Includes(sides, DeckOption::Enemy)) co_await enemy.Deinitialize();
    if (Includes(sides, DeckOption::Guest)) co_await guest.Deinitialize();
}

Coroutine Phase::Faction::Initialize() const
{
    for (const Ref<Deck>& deck : decks()) co_await StageExtension::Initialize(deck, 0);
}

Coroutine Phase::Faction::Deinitialize() const
{
    for (const Ref<Deck>& deck : decks()) co_await DeinitializeDeck(deck);
}

Coroutine Phase::Faction::DeinitializeDeck(Ref<Deck> deck) const
{
    co_await StageExtension::Deinitialize(deck);
    if (deck && deck->faction() != UnitFactionName::Player) deck->Dispose();
}

Coroutine StageExtension::Initialize(Ref<Deck> deck, float interval)
{
    // The deck is tested on every round because it may go away during a wait. The test also lets a
    // phase pass that has no such deck.
    for (int i = 0; deck && i < deck->slot.Count(); ++i) {
        const Ref<Unit> unit = deck->slot[i];
        if (!unit) continue;
        co_await Initialize(unit, deck);
        // Only a unit that got a figure costs time: with units in slots 0 and 3 of a deck, there
        // are two waits.
        if (interval > 0 && unit && unit->figure) co_await Seconds(interval);
    }
}

Coroutine StageExtension::Initialize(Ref<Unit> unit, Ref<Deck> deck)
{
    co_await unit->Initialize(*deck);
    // The unit may have been disposed while its initialization was suspended, and must not be
    // reported then.
    if (!unit || unit->isDisposed()) co_return;
    if (unit->figure)
        Events::UnitInitialize.Report(unit);
    else
        unit->isConsumed = true; // the unit can't enter the battlefield: victory mustn't wait for its defeat
}

Coroutine StageExtension::Deinitialize(Ref<Deck> deck)
{
    for (int i = 0; deck && i < deck->slot.Count(); ++i) {
        if (Unit* unit = deck->slot[i]) {
            if (unit->figure) unit->Deactivate();
            if (!unit->isWritable()) unit->Dispose();
        }
        if (Job::CheckTimeElapsed()) co_await Job::Yield();
    }
}
