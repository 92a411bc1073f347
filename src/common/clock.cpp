/*
 * Turns counts of effects and open screens into the pause flag and time scale of one GlobalClock.
 * Each count calls its handler on change, and the handlers work out the result anew from all
 * counts, so overlapping effects may end in any order. Each frame updates the buffs, reports
 * "Update" and later saves the database's changes.
 */
#include "common/clock.h"

#include "common/battle_settings.h"
#include "core/job.h"
#include "data/database.h"
#include "events/events.h"

DEFINE_CLASS(CLOCK)

void CLOCK::OnAwakeRoutine()
{
    globalClock = &object().GetOrAdd<GlobalClock>();
    stopEffectAgentCount.onChange.Add(Bind<&CLOCK::UpdateEffectSpeed>(this));
    slowEffectAgentCount.onChange.Add(Bind<&CLOCK::UpdateEffectSpeed>(this));
    pausingScreenCount.onChange.Add(Bind<&CLOCK::UpdatePause>(this));
    Job::onEnd.Add(Bind<&CLOCK::EndAllEffects>(this));
    Listen(Events::StageEnter, {.confirm = Bind<&CLOCK::UpdateBattleStageTimeScale>(this)});
    // The event passes no count, so the lambda supplies a 0 for the unused parameter.
    Listen(Events::OnToggleBoostBattleSpeed, {.confirm = {this, [this] { UpdateEffectSpeed(0); }}});
}

void CLOCK::OnStart()
{
    Trigger::Register(*this);
}

void CLOCK::OnDestroyRoutine()
{
    Trigger::Unregister(*this);
}

void CLOCK::OnUpdate()
{
    UpdateBuffs();
    Events::Update.Report();
}

void CLOCK::OnLateUpdate()
{
    // Done in the late update, so that changes made during "Update" are saved in the same frame.
    Database::SaveChanges();
}

void CLOCK::EndAllEffects()
{
    stopEffectAgentCount.SetValue(0);
    slowEffectAgentCount.SetValue(0);
}

void CLOCK::Count(DelegatedValue<int> CLOCK::*counter, int change)
{
    // A surplus decrement is harmless: at 0, a change of -1 asks for -1, which AtLeastZero raises
    // to 0.
    if (i) ((*i).*counter).SetValue(((*i).*counter).value() + change);
}

bool CLOCK::isInBattle() const
{
    return BattleSettings::i && IsStageInPlay();
}

float CLOCK::battleStageTimeScale() const
{
    return BattleSettings::i && IsBoostOn() ? BattleSettings::i->boostModeTimescale : 1;
}

void CLOCK::SetTimeScale(float value)
{
    if (globalClock) globalClock->localTimeScale = value;
}

void CLOCK::UpdateBattleStageTimeScale()
{
    SetTimeScale(isInBattle() ? battleStageTimeScale() : 1);
}

void CLOCK::UpdatePause(int)
{
    // An open screen pauses everywhere, but a stop effect only counts during battle.
    if (globalClock) globalClock->paused = pausingScreenCount.value() > 0 || (isInBattle() && isPaused());
}

void CLOCK::UpdateEffectSpeed(int)
{
    // The stop and slow counts share this handler, so the pause is refreshed here as well.
    if (isInBattle()) UpdatePause(0);
    // A slow effect replaces the boost.
    if (isInBattle() && isSlow())
        SetTimeScale(BattleSettings::i->slowEffectTimescale);
    else
        UpdateBattleStageTimeScale();
}
