// Effects inside a body that its animation clips switch on and off, such as a dragon's fire. The clip events
// "BeginBreath" and "EndBreath" carry the number of a group of effects. No body has such effects yet.
#pragma once

#include "engine/animator.h"
#include "engine/handler_list.h"

#include <map>
#include <string>
#include <vector>

// An effect inside a body. Its scene object is active only while the effect is switched on.
class Breath : public Behaviour {
    CLASS(Breath, Behaviour)
    FIELDS_OF(Super, group, alternativeParticle, OnEnableEvent, OnDisableEvent)
    HANDLERS(OnPaticleSystemStopped)

    int group = 0;
    std::string alternativeParticle; // a particle to spawn when the effect begins; may be empty
    HandlerList OnEnableEvent, OnDisableEvent;
    bool isStarted = false;

    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void OnPaticleSystemStopped();
};

// Switches the effects of a body on and off at clip events. Belongs on the animator's object. Every change of the
// animator's state switches all effects off.
class BreathControl : public Behaviour, public AnimationEventReceiver {
    CLASS(BreathControl, Behaviour)

    void Register(Breath& breath);
    void Unregister(Breath& breath);

    void BeginBreath(int group) { SetActive(group, true); }
    void EndBreath(int group) { SetActive(group, false); }
    void BeginBreath();
    void EndBreath();

    void OnAnimationEvent(const AnimationEvent& event) override;
    void OnEnable() override { EndBreath(); }
    void OnDisable() override { EndBreath(); }

private:
    void SetActive(int group, bool active);
    std::map<int, std::vector<Ref<SceneObject>>> groups;
};
