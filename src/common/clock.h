// The heartbeat of the game and the time of the battle. Every frame begins with the bus event "Update"
// and ends with "LateUpdate", on which changed instances save. All battle logic counts by deltaTime,
// so one place can speed up, slow down or stop the whole battle.
#pragma once

#include "core/delegated_value.h"
#include "engine/timeline.h"
#include "events/trigger.h"

#include <algorithm>

class CLOCK : public Singleton<CLOCK>, public ITriggerEventListener {
    CLASS(CLOCK, Singleton<CLOCK>)
    static constexpr bool leadsFrame = true;

    Ref<GlobalClock> globalClock;
    // Each effect that stops or slows the battle adds one while it lasts. The job queue sets both to 0 at
    // the end of a run, so an effect may end that isn't counted any more: there are never less than none.
    DelegatedValue<int> stopEffectAgentCount{NoneAtLeast}, slowEffectAgentCount{NoneAtLeast};
    // Each screen that holds up the whole battle adds one while it shows.
    DelegatedValue<int> pausingScreenCount{NoneAtLeast};

    // One more of these, or with -1 one less; nothing without a clock:
    //
    //   CLOCK::Count(&CLOCK::slowEffectAgentCount, 1);
    static void Count(DelegatedValue<int> CLOCK::*those, int change);

    bool isPaused() const { return stopEffectAgentCount.value() > 0; }
    bool isSlow() const { return slowEffectAgentCount.value() > 0; }
    float battleStageTimeScale() const; // 1, or more while the player has the boost on
    float timeScale() const { return globalClock ? globalClock->timeScale() : 1; }
    void SetTimeScale(float value);
    float deltaTime() const { return globalClock ? globalClock->deltaTime() : 0; }

    // Sets the speed of a stage that has just begun, or whose boost was switched.
    void UpdateBattleStageTimeScale();
    // Sets pause and speed by the counts. Outside of battles the speed is 1 and the pause stays as it is.
    void UpdateEffectSpeed(int);
    void UpdatePause(int);

    // What the stages and the account know: whether a stage other than the lobby is in play, and
    // whether the player has the boost on.
    static inline bool (*IsStageInPlay)() = [] { return false; };
    static inline bool (*IsBoostOn)() = [] { return false; };
    // One frame of all buffs, which come before everything else.
    static inline void (*UpdateBuffs)() = [] {};

    void OnAwakeRoutine() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnLateUpdate() override;
    void OnDestroyRoutine() override;

private:
    void EndAllEffects();
    static int NoneAtLeast(int count) { return std::max(count, 0); }
    bool isInBattle() const;
};
