// Plays named states, one at a time: those of a puppet come with its build's controller (animation.h), those
// of the interface are sets of tweens that begin together and are disabled in the template.
//
//   <Animator controller="World/Builds/Man"><overrides state="Attack" clip="Shoot"/></Animator>
//   <Animator><states name="Flair" tweens="Light, Ring"/></Animator>
//
// A state whose clip ends goes back to the default state and tells its listener once. Playing a state tells
// nobody anything: ends, beginnings and the clips' events are told in the animator's own step of the frame.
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
    std::string name; // empty when no state plays
    std::string tag;
    float normalizedTime = 0;  // 1 is the clip's end; goes on past it while the state loops or stays
    float length = 0;          // of the clip, in seconds
    float speed = 1;           // the state's own
    float speedMultiplier = 1; // "SpeedScale"
    bool loop = false;

    bool IsName(std::string_view state) const { return name == state; }
};

struct AnimationEvent {
    std::string name; // "AttackHit"
    int parameter = 0;
    AnimatorStateInfo state; // that fired it
};

// Behaviours on the animator's own object that hear the events of its clips.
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
    std::vector<Override> overrides; // clips of the controller that this body plays in place of others
    std::vector<TweenState> states;

    // From its beginning. A state that doesn't exist changes nothing and answers false. Bodies are drawn pose by
    // pose, so a cross-fade doesn't show.
    bool Play(std::string_view state, float crossFade = 0);
    // What plays now; a state counts from the call that played it.
    AnimatorStateInfo CurrentState() const;

    // Each state that has a clip, with the clip that this body plays for it. They live for the whole run.
    std::vector<std::pair<std::string, const AnimationClip*>> Clips() const;

    // Of the whole animator, beside the states' own and "SpeedScale".
    float Speed() const { return speed; }
    void SetSpeed(float value);

    // Empty while the animator isn't active.
    const std::vector<AnimatorParameter>& Parameters() const;
    // Parameters that don't exist, or not of this kind, read as 0 and can't be set.
    float GetFloat(std::string_view parameter) const;
    int GetInt(std::string_view parameter) const;
    bool GetBool(std::string_view parameter) const;
    void SetFloat(std::string_view parameter, float value);
    void SetInt(std::string_view parameter, int value);
    void SetBool(std::string_view parameter, bool value);
    // Plays the state of the trigger's name in the next step, unless it is reset before.
    void SetTrigger(std::string_view parameter);
    void ResetTrigger(std::string_view parameter);

    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override { StopRealTimeUpdate(); }

private:
    // Something to play: a controller's state with its clip, or a set of tweens.
    struct Playing {
        const AnimatorController::State* state = nullptr;
        const AnimationClip* clip = nullptr;
        const TweenState* tweens = nullptr;
        float time = 0; // seconds of the clip; goes on over its repetitions

        bool operator==(const Playing& other) const { return state == other.state && tweens == other.tweens; }
        explicit operator bool() const { return state || tweens; }
    };

    void OnRealTimeUpdate(float realSeconds) override;
    Playing Find(std::string_view state) const;
    const AnimationClip* ClipOf(const AnimatorController::State& state) const;
    void Begin(const Playing& next);
    void PlayTriggered();
    void TellBeginning();
    void Advance(float seconds);
    void MovePuppet(float seconds);
    bool TellEvents(float from, float to, bool toEnd);
    AnimatorStateInfo Info(const Playing& playing) const;
    float SpeedScale() const;
    AnimatorParameter* Find(std::string_view parameter, AnimatorParameterKind kind);
    const AnimatorParameter* Find(std::string_view parameter, AnimatorParameterKind kind) const;

    Playing now, told; // what plays, and what the listeners know of
    int plays = 0;     // how often something began: who hears of an event may play something else
    std::vector<AnimatorParameter> parameters;
    int speedScale = -1; // its place among them
    Ref<Timeline> timeline;
    Ref<Puppet> puppet;
    float speed = 1;
    float phase = 0; // of loops, so that no two bodies breathe in step
};

// Lets a template play a state of the animator on the same object, such as when somebody is tapped.
class PlayState : public Behaviour {
    CLASS(PlayState, Behaviour)
    FIELDS_OF(Super, state)
    HANDLERS(Play)

    std::string state;
    void Play();
};
