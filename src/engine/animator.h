// Plays one state at a time. A figure's states are clips that move its puppet, and come from an AnimatorController. In
// the interface, a state is a set of tweens that start together. The template has to disable these tweens, so that they
// wait for the state.
//
//   <Animator controller="World/Builds/Man"><overrides state="Attack" clip="Shoot"/></Animator>
//   <Animator><states name="Flair" tweens="Light, Ring"/></Animator>
//
// Play() calls no listeners. The beginning and end of states and the events of clips are reported later, during the
// animator's update.
#pragma once

#include "engine/animation.h"
#include "engine/real_time_update.h"
#include "engine/scene_object.h"

#include <string>
#include <string_view>
#include <utility>
#include <vector>

class Puppet;
class Timeline;
class Tweener;

struct AnimatorStateInfo {
    std::string name; // empty if no state is playing
    std::string tag;
    float normalizedTime = 0; // 1 is the end of the clip; it keeps growing if the state loops or stays in its last pose
    float length = 0;         // of the clip, in seconds
    float speed = 1;          // the state's own speed
    float speedMultiplier = 1; // the parameter "SpeedScale"
    bool loop = false;

    bool IsName(std::string_view state) const { return name == state; }
};

struct AnimationEvent {
    std::string name; // such as "AttackHit"
    int parameter = 0;
    AnimatorStateInfo state; // the state in which the event occurred
};

// An interface for behaviours that react to the events of clips. They must be on the same object as the animator.
class AnimationEventReceiver {
public:
    virtual ~AnimationEventReceiver() = default;
    virtual void OnAnimationEvent(const AnimationEvent& event) = 0;
};

class Animator : public Behaviour, private RealTimeUpdate {
    CLASS(Animator, Behaviour)
    FIELDS_OF(Super, controller, overrides, states)

    struct Override {
        std::string state, clip;
        FIELDS(state, clip)
    };
    struct TweenState {
        std::string name;
        std::vector<Ref<Tweener>> tweens;
        FIELDS(name, tweens)
    };

    Ref<AnimatorController> controller;
    std::vector<Override> overrides; // replace the clips of some states for this figure
    std::vector<TweenState> states;

    // Plays a state from its beginning. Restarting the playing state isn't reported to listeners. Returns false if
    // there is no such state. `crossFade` has no effect: a puppet can't show anything between the poses of two clips.
    bool Play(std::string_view state, float crossFade = 0);
    // Returns the playing state. It changes as soon as Play() is called.
    AnimatorStateInfo CurrentState() const;

    // Returns the controller's states that have a clip, each with the clip that this figure plays. Clips are never
    // deleted.
    std::vector<std::pair<std::string, const AnimationClip*>> Clips() const;

    // A factor for the speed of all states, in addition to their own speeds and "SpeedScale".
    float Speed() const { return speed; }
    void SetSpeed(float value);

    // Returns an empty list while the animator is inactive.
    const std::vector<AnimatorParameter>& Parameters() const;
    // If a parameter doesn't exist or has another kind, the getters return 0 or false, and the setters do nothing.
    float GetFloat(std::string_view parameter) const;
    int GetInt(std::string_view parameter) const;
    bool GetBool(std::string_view parameter) const;
    void SetFloat(std::string_view parameter, float value);
    void SetInt(std::string_view parameter, int value);
    void SetBool(std::string_view parameter, bool value);
    // Plays the state with the trigger's name in the animator's next update, unless ResetTrigger() is called before.
    void SetTrigger(std::string_view parameter);
    void ResetTrigger(std::string_view parameter);

    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override { StopRealTimeUpdate(); }

private:
    // Either a controller's state with its clip, or a set of tweens. Empty if nothing plays.
    struct Playing {
        const AnimatorController::State* state = nullptr;
        const AnimationClip* clip = nullptr;
        const TweenState* tweens = nullptr;
        float time = 0; // seconds since the state began, including repetitions of the clip

        bool operator==(const Playing& other) const { return state == other.state && tweens == other.tweens; }
        explicit operator bool() const { return state || tweens; }
    };

    void OnRealTimeUpdate(float realSeconds) override;
    Playing Find(std::string_view state) const;
    const AnimationClip* ClipOf(const AnimatorController::State& state) const;
    void Begin(const Playing& next);
    void PlayTriggered();
    void ReportTransition();
    void Advance(float seconds);
    void MovePuppet(float seconds);
    bool ReportEvents(float from, float to, bool toEnd);
    AnimatorStateInfo Info(const Playing& playing) const;
    float SpeedScale() const;
    AnimatorParameter* Find(std::string_view parameter, AnimatorParameterKind kind);
    const AnimatorParameter* Find(std::string_view parameter, AnimatorParameterKind kind) const;

    Playing now, reported; // the playing state, and the state that was last reported to listeners
    int plays = 0;         // counts the calls of Begin(), to notice whether a listener has played another state
    std::vector<AnimatorParameter> parameters;
    int speedScale = -1; // the index of "SpeedScale" in `parameters`, or -1
    Ref<Timeline> timeline;
    Ref<Puppet> puppet;
    float speed = 1;
    float phase = 0; // where looping clips begin, in clip lengths; varies, so that figures don't move in step
};

// Plays a state of the animator on the same object. Templates bind its handler Play, for example to a button.
class PlayState : public Behaviour {
    CLASS(PlayState, Behaviour)
    FIELDS_OF(Super, state)
    HANDLERS(Play)

    std::string state;
    void Play();
};
