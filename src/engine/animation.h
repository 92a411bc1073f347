// What an animator plays: a controller with its states, and the clips that move the parts of a puppet.
// A controller is an asset that all bodies of one build share (resources/World/Builds/):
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
    float number = 0; // of a Float
    int whole = 0;    // of an Int; 0 or 1 of a Bool or a Trigger

    FIELDS(name, kind, number, whole)
};

// Stands on states of a controller and hears of each animator that plays them, always in that
// animator's step of the frame.
class AnimatorStateListener : public DataAsset {
    CLASS(AnimatorStateListener, DataAsset)

    virtual void OnStateEnter(Animator&, const AnimatorStateInfo&, int /*layer*/) {}
    // The same moment, after the one above, for who also asks for the controller.
    virtual void OnStateEnter(Animator&, const AnimatorStateInfo&, int /*layer*/, const AnimatorController&) {}
    virtual void OnStateUpdate(Animator&, const AnimatorStateInfo&, int /*layer*/) {}
    // Only when the state came to its end; not when another was played in its place.
    virtual void OnStateExit(Animator&, const AnimatorStateInfo&, int /*layer*/) {}
};

struct AnimationClip {
    // How one part leaves its rest: degrees to the left, units of the drawing, and parts of its size.
    struct Track {
        std::string part;
        Curve turn, x, y, width, height;
        Curve over;              // above 0 it is drawn over all that isn't
        mutable int number = -1; // for the puppets, of the part's name
        FIELDS(part, turn, x, y, width, height, over)
    };
    struct Event {
        std::string name;
        float time = 0; // seconds from the clip's beginning
        int parameter = 0;
        FIELDS(name, time, parameter)
    };

    std::string name;
    float length = 1; // seconds
    std::vector<Track> tracks;
    std::vector<Event> events; // by rising time

    FIELDS(name, length, tracks, events)
};

class AnimatorController : public DataAsset {
    CLASS(AnimatorController, DataAsset)
    FIELDS(base, parameters, states, clips)

    struct State {
        std::string name;
        std::string clip; // the state's name when empty
        std::string tag;
        std::string hit; // what the clip's event "Hit" is called here, so that strikes serve several states
        float speed = 1;
        bool loop = false;
        // At the clip's end the first state follows. A state that neither loops nor returns stays at its end.
        bool returns = true;
        // An Int parameter that chooses among `variants` (clips) each time the state begins anew; 0 is `clip`.
        std::string variantParameter;
        std::vector<std::string> variants;
        Ref<AnimatorStateListener> listener;
        bool tellsWhenCut = false; // its listener hears of its end also when another state takes its place

        FIELDS(name, clip, tag, hit, speed, loop, returns, variantParameter, variants, listener, tellsWhenCut)
    };

    // Has each clip that this one doesn't, and the parameters and states when this one lists none.
    Ref<AnimatorController> base;
    std::vector<AnimatorParameter> parameters;
    std::vector<State> states; // the first is the default
    std::vector<AnimationClip> clips;

    const std::vector<AnimatorParameter>& Parameters() const;
    const std::vector<State>& States() const;
    const AnimationClip* FindClip(std::string_view clip) const;
};
