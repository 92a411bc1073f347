// Plays the figure's motions on its animator, each within the time that it is given, and tells the figure's
// state of their hits and ends.
#pragma once

#include "engine/animator.h"
#include "figures/figure_component.h"

#include <string_view>
#include <unordered_map>

class MotionControl : public FigureComponent, public AnimationEventReceiver {
    CLASS(MotionControl, FigureComponent)

    std::string stateName; // the last that was played

    // What the body plays for a state; none when it has no such state.
    const AnimationClip* FindClip(std::string_view state) const;
    // Seconds that one play lasts at its own speed; 0 without a clip.
    float ClipLength(std::string_view state) const;

    // From the beginning, unless it plays already and isn't forced; its speed changes in any case.
    void PlayMotion(std::string_view state, float speedFactor, bool isCrossFade, bool forceStart);
    void Play(std::string_view state, bool isCrossFade, bool forceStart)
    {
        PlayMotion(state, 1, isCrossFade, forceStart);
    }
    // In so many seconds of the figure's time. Without a clip nothing plays.
    void Play(std::string_view state, float duration, bool isCrossFade, bool forceStart);
    bool IsName(std::string_view state) const;

    void CacheComponents() override;
    void OnAnimationEvent(const AnimationEvent& event) override;
    void OnAnimatorStateExit();

private:
    using ClipMap = std::unordered_map<std::string, const AnimationClip*>;
    static inline std::unordered_map<std::string, ClipMap> clipList; // by the body's template, for the whole run
    const ClipMap* clips = nullptr;
};

// Stands on the states of a figure's controller. Those that repeat report no end, but entering each ends all breaths.
class AnimatorStateBehaviour : public AnimatorStateListener {
    CLASS(AnimatorStateBehaviour, AnimatorStateListener)

    void OnStateEnter(Animator& animator, const AnimatorStateInfo&, int layer, const AnimatorController&) override;
    void OnStateExit(Animator& animator, const AnimatorStateInfo&, int layer) override;
};
