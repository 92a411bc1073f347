// An AnimatorController lists the states that an Animator can play, and the clips that move a puppet's joints in these
// states. All figures of one build share a controller (resources/World/Builds/):
//
//   <AnimatorController>
//     <parameters name="SpeedScale" kind="Float" number="1"/>
//     <states name="Idle" loop="true" listener="World/Builds/FigureState"/>
//     <states name="Attack" hit="AttackHit" listener="World/Builds/FigureState"/>
//     <clips name="Attack" length="0.8">
//       <tracks part="ArmFront" turn="0 0, 0.25 70, 0.4 -80, 0.8 0"/>
//       <events name="Hit" time="0.4"/>
//     </clips>
//   </AnimatorController>
#pragma once

#include "engine/curve.h"
#include "engine/data_asset.h"

#include <string>
#include <string_view>
#include <vector>

class Animator;
class AnimatorController;
struct AnimatorStateInfo;

ENUM(AnimatorParameterKind, Float, Int, Bool, Trigger)

struct AnimatorParameter {
    std::string name;
    AnimatorParameterKind kind = AnimatorParameterKind::Float;
    float number = 0; // the value of a Float
    int whole = 0;    // the value of an Int, or 0 or 1 for a Bool or Trigger

    FIELDS(name, kind, number, whole)
};

// A listener for states of a controller. It serves all animators that use the controller, and is called during their
// update. The layer is always 0.
class AnimatorStateListener : public DataAsset {
    CLASS(AnimatorStateListener, DataAsset)

    // Both versions of OnStateEnter are called, in this order.
    virtual void OnStateEnter(Animator&, const AnimatorStateInfo&, int /*layer*/) {}
    virtual void OnStateEnter(Animator&, const AnimatorStateInfo&, int /*layer*/, const AnimatorController&) {}
    virtual void OnStateUpdate(Animator&, const AnimatorStateInfo&, int /*layer*/) {}
    // Called when the clip has ended and the default state follows. With State::tellsWhenCut, also called when another
    // state replaces this one early.
    virtual void OnStateExit(Animator&, const AnimatorStateInfo&, int /*layer*/) {}
};

struct AnimationClip {
    // Moves one joint of the puppet.
    struct Track {
        std::string part;        // the joint's name
        Curve turn;              // degrees, counterclockwise
        Curve x, y;              // units of the drawing, added to the joint's place
        Curve width, height;     // factors for the joint's size
        Curve over;              // while it is above 0, the joint's pieces are drawn in front of all others
        mutable int number = -1; // cached by puppets, which find the joint faster by a number than by its name
        FIELDS(part, turn, x, y, width, height, over)
    };
    struct Event {
        std::string name;
        float time = 0; // seconds after the beginning of the clip
        int parameter = 0;
        FIELDS(name, time, parameter)
    };

    std::string name;
    float length = 1; // seconds
    std::vector<Track> tracks;
    std::vector<Event> events; // in the order of their times

    FIELDS(name, length, tracks, events)
};

class AnimatorController : public DataAsset {
    CLASS(AnimatorController, DataAsset)
    FIELDS(base, parameters, states, clips)

    struct State {
        std::string name;
        std::string clip; // if empty, the clip has the state's name
        std::string tag;
        std::string hit; // replaces the name of the clip's event "Hit", so that several states can share a clip
        float speed = 1;
        bool loop = false;
        bool returns = true; // to the default state at the end of the clip; if false, keeps the clip's last pose
        // Other clips for this state, and the Int parameter that chooses one whenever the clip starts. 0 means `clip`,
        // 1 the first variant.
        std::string variantParameter;
        std::vector<std::string> variants;
        Ref<AnimatorStateListener> listener;
        bool tellsWhenCut = false; // calls the listener's OnStateExit even if another state replaces this one early

        FIELDS(name, clip, tag, hit, speed, loop, returns, variantParameter, variants, listener, tellsWhenCut)
    };

    // Another controller or `nullptr`. Its clips are available here, too, unless this controller has one of the same
    // name. Its parameters are used if this controller lists no parameters, and its states if it lists no states.
    Ref<AnimatorController> base;
    std::vector<AnimatorParameter> parameters;
    std::vector<State> states; // the first is the default
    std::vector<AnimationClip> clips;

    const std::vector<AnimatorParameter>& Parameters() const;
    const std::vector<State>& States() const;
    const AnimationClip* FindClip(std::string_view clip) const;
};
