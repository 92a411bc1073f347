#include "stages/phase.h"

#include "common/battle_settings.h"
#include "core/job.h"
#include "data/trigger.h"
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
    Trigger::i->blackboard.enteringPhase = this;
    Trigger::i->Report("PhaseEnter");
    if (isLast) Trigger::i->Report("LastPhaseEnter");
}

void Phase::Exit()
{
    Trigger::i->blackboard.exitingPhase = this;
    Trigger::i->Report("PhaseExit");
    if (isLast) Trigger::i->Report("LastPhaseExit");
    stage->OnPhaseExit(*this);
    if (isLast) stage->OnLastPhaseExit(*this);
}

Routine Phase::Initialize()
{
    const bool oneByOne = idx >= stage->combatantSequencialEnteringPhaseIndex();
    const float interval = oneByOne ? BattleSettings::i->combatantEnteringInterval : 0;
    if (stage->useCombatantDeck()) co_await StageExtension::Initialize(player.combatant, interval);
    if (stage->useTurretDeck()) co_await StageExtension::Initialize(player.turret, 0);
    if (stage->useCoreDeck()) co_await StageExtension::Initialize(player.core, 0);
    for (const Faction* side : {&enemy, &guest})
        for (const Ref<Deck>& deck : side->decks()) co_await StageExtension::Initialize(deck, 0);
}

Routine Phase::Deinitialize()
{
    for (const Faction* side : {&player, &enemy, &guest})
        for (const Ref<Deck>& deck : side->decks()) {
            co_await StageExtension::Deinitialize(deck);
            if (deck && side != &player) deck->Dispose();
        }
}

Routine StageExtension::Initialize(Ref<Deck> deck, float interval)
{
    for (int i = 0; deck && i < deck->slot.Count(); ++i) {
        const Ref<Unit> unit = deck->slot[i];
        if (!unit) continue;
        co_await unit->Initialize(*deck);
        if (!unit || unit->isDisposed() || !unit->figure) continue;
        Trigger::i->blackboard.initializingUnit = unit;
        Trigger::i->Report("UnitInitialize");
        if (interval > 0) co_await Seconds(interval);
    }
}

Routine StageExtension::Deinitialize(Ref<Deck> deck)
{
    for (int i = 0; deck && i < deck->slot.Count(); ++i) {
        if (Unit* unit = deck->slot[i]) {
            if (unit->figure) unit->Deactivate();
            if (!unit->isWritable()) unit->Dispose();
        }
        if (Job::CheckTimeElapsed()) co_await Job::Rest();
    }
}
