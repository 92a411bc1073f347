// Reports the event "Update" at the beginning of each frame and "LateUpdate" at its end. Also controls the speed of the
// battle: all battle logic uses deltaTime(), so that CLOCK can speed up, slow down or pause everything.
#pragma once

#include "core/delegated_value.h"
#include "engine/timeline.h"
#include "events/trigger.h"

#include <algorithm>

class CLOCK : public Singleton<CLOCK>, public ITriggerEventListener {
    CLASS(CLOCK, Singleton<CLOCK>)
    static constexpr bool leadsFrame = true;

    Ref<GlobalClock> globalClock;
    // How many effects currently stop the battle or slow it down. Both counts are reset to 0 at the end of each run of
    // the job queue. If an older effect ends after that, the counts don't become negative.
    DelegatedValue<int> stopEffectAgentCount{AtLeastZero}, slowEffectAgentCount{AtLeastZero};
    // How many open screens currently pause the battle.
    DelegatedValue<int> pausingScreenCount{AtLeastZero};

    // Changes one of the counts above by 1 or -1. Does nothing if there is no CLOCK.
    //
    //   CLOCK::Count(&CLOCK::slowEffectAgentCount, 1);
    static void Count(DelegatedValue<int> CLOCK::*counter, int change);

    bool isPaused() const { return stopEffectAgentCount.value() > 0; }
    bool isSlow() const { return slowEffectAgentCount.value() > 0; }
    float battleStageTimeScale() const; // 1, or more while the boost is on
    float timeScale() const { return globalClock ? globalClock->timeScale() : 1; }
    void SetTimeScale(float value);
    float deltaTime() const { return globalClock ? globalClock->deltaTime() : 0; }

    // Sets the normal speed of the current stage, with or without the boost.
    void UpdateBattleStageTimeScale();
    // Update the speed of the battle and whether it is paused. Run when one of the counts above changes; the parameter
    // is unused.
    void UpdateEffectSpeed(int);
    void UpdatePause(int);

    // Return whether the player is in a stage other than the lobby, and whether the boost is on. APP replaces these
    // functions at start-up, because CLOCK can't include the classes that know the answers.
    static inline bool (*IsStageInPlay)() = [] { return false; };
    static inline bool (*IsBoostOn)() = [] { return false; };
    // Updates all buffs. Called in each frame before the event "Update". Also replaced by APP.
    static inline void (*UpdateBuffs)() = [] {};

    void OnAwakeRoutine() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnLateUpdate() override;
    void OnDestroyRoutine() override;

private:
    void EndAllEffects();
    static int AtLeastZero(int count) { return std::max(count, 0); }
    bool isInBattle() const;
};
