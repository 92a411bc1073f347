/*
 * Effects register their objects under a group number with the control above them, and the control
 * switches a group by activating or deactivating those objects. That change runs the effect:
 * OnEnable spawns the alternative particle and executes the first handlers, OnDisable executes the
 * others. An effect also switches itself off when its particle system stops.
 */
#include "figures/breath.h"

#include "common/object_pool.h"

DEFINE_CLASS(Breath)
DEFINE_CLASS(BreathControl)

void Breath::OnStart()
{
    if (auto* control = object().GetAbove<BreathControl>()) control->Register(*this);
    // Switched off before `isStarted` is set, so that the OnDisable this causes executes no
    // handlers.
    object().SetActive(false);
    isStarted = true;
}

void Breath::OnEnable()
{
    if (!isStarted) return;
    if (!alternativeParticle.empty())
        ObjectPool::Spawn(alternativeParticle, object().WorldPosition(), object().WorldRotation());
    OnEnableEvent.Execute();
}

void Breath::OnDisable()
{
    if (isStarted) OnDisableEvent.Execute();
}

void Breath::OnDestroy()
{
    if (auto* control = object().GetAbove<BreathControl>()) control->Unregister(*this);
}

void Breath::OnPaticleSystemStopped()
{
    object().SetActive(false);
}

void BreathControl::Register(Breath& breath)
{
    groups[breath.group].push_back(&breath.object());
}

void BreathControl::Unregister(Breath& breath)
{
    if (const auto group = groups.find(breath.group); group != groups.end())
        std::erase(group->second, &breath.object());
}

void BreathControl::SetActive(int group, bool active)
{
    const auto found = groups.find(group);
    if (found == groups.end()) return;
    // Loops over a copy, because switching an object runs handlers that could register or
    // unregister effects and so change the list.
    for (const Ref<SceneObject>& breath : std::vector(found->second))
        if (breath) breath->SetActive(active);
}

void BreathControl::BeginBreath()
{
    for (const auto& [group, breaths] : groups) BeginBreath(group);
}

void BreathControl::EndBreath()
{
    for (const auto& [group, breaths] : groups) EndBreath(group);
}

void BreathControl::OnAnimationEvent(const AnimationEvent& event)
{
    if (event.name == "BeginBreath") BeginBreath(event.parameter);
    if (event.name == "EndBreath") EndBreath(event.parameter);
}
