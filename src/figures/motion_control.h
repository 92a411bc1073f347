// Plays motions on the figure's animator, each in a given time, and reports their hits and ends to the figure's state.
#pragma once

#include "engine/animator.h"
#include "figures/figure_component.h"

#include <string_view>
#include <unordered_map>

class MotionControl : public FigureComponent, public AnimationEventReceiver {
    CLASS(MotionControl, FigureComponent)

    std::string stateName; // the animator state that was played last

    // Returns the clip that the body plays for an animator state; `nullptr` if there is none.
    const AnimationClip* FindClip(std::string_view state) const;
    // Returns the length of a state's clip in seconds at normal speed; 0 if the state has no clip.
    float ClipLength(std::string_view state) const;

    // Plays a state from its beginning. If this state was also the last one played, only changes its speed, unless
    // `forceStart` is set.
    void PlayMotion(std::string_view state, float speedFactor, bool isCrossFade, bool forceStart);
    void Play(std::string_view state, bool isCrossFade, bool forceStart)
    {
        PlayMotion(state, 1, isCrossFade, forceStart);
    }
    // Plays a state so that it takes `duration` seconds on the figure's clock. Does nothing if it has no clip.
    void Play(std::string_view state, float duration, bool isCrossFade, bool forceStart);
    bool IsName(std::string_view state) const; // returns whether this state was played last

    void CacheComponents() override;
    void OnAnimationEvent(const AnimationEvent& event) override;
    void OnAnimatorStateExit();

private:
    using ClipMap = std::unordered_map<std::string, const AnimationClip*>;
    // The clips of all kinds of bodies, by the name of the body's template.
    static inline std::unordered_map<std::string, ClipMap> clipList;
    const ClipMap* clips = nullptr;
};

// Listens to the states of a figure's animator controller. Notifies the MotionControl when a motion has ended and
// the animator returns to its default state. Ends all breath effects at every change of state (see breath.h).
class AnimatorStateBehaviour : public AnimatorStateListener {
    CLASS(AnimatorStateBehaviour, AnimatorStateListener)

    void OnStateEnter(Animator& animator, const AnimatorStateInfo&, int layer, const AnimatorController&) override;
    void OnStateExit(Animator& animator, const AnimatorStateInfo&, int layer) override;
};
