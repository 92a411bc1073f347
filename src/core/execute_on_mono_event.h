// Behaviours that do one thing at one moment of their object's life, such as a click. The template names the moment:
//
//   <PlayActionOnMonoEvent context="OnClick" onExecute="Actions/ChangeLanguage.Execute"/>
#pragma once

#include "core/rolling_value.h"
#include "core/started_behaviour.h"
#include "engine/collider.h"
#include "engine/enum.h"

// OnEnable includes the start. OnDisable and OnDestroy only count if the object had started. The OnTrigger… moments
// don't call Execute(), but routines that a subclass can override. There are no OnCollision… moments, because
// colliders only report contacts with triggers.
ENUM(MonoEvent, Custom, OnAwake, OnEnable, OnStart, OnClick, OnDisable, OnDestroy, OnTriggerEnter, OnTriggerStay,
     OnTriggerExit)

class ExecuteOnMonoEvent : public StartedBehaviour, public ContactListener {
    CLASS(ExecuteOnMonoEvent, StartedBehaviour)
    FIELDS_OF(Super, context)
    HANDLERS(OnCustom)

    MonoEvent context = MonoEvent::Custom;

    virtual void Execute() = 0;
    // Calls Execute() if the moment is Custom. For buttons and code.
    void OnCustom() { ExecuteOn(MonoEvent::Custom); }

    // Overrides must call the base version, which calls Execute().
    virtual void OnAwakeRoutine() { ExecuteOn(MonoEvent::OnAwake); }
    void OnEnableRoutine() override { ExecuteOn(MonoEvent::OnEnable); }
    void OnStartRoutine() override { ExecuteOn(MonoEvent::OnStart); }
    void OnDisableRoutine() override { ExecuteOn(MonoEvent::OnDisable); }
    virtual void OnDestroyRoutine() { ExecuteOn(MonoEvent::OnDestroy); }
    virtual void OnClickRoutine() { ExecuteOn(MonoEvent::OnClick); }
    // Each is only called if `context` is its moment.
    virtual void OnTriggerEnterRoutine(Collider&) {}
    virtual void OnTriggerStayRoutine(Collider&) {}
    virtual void OnTriggerExitRoutine(Collider&) {}

    void OnWake() final { OnAwakeRoutine(); }
    void OnDestroy() final
    {
        if (isStarted) OnDestroyRoutine();
    }
    void OnClick() final { OnClickRoutine(); }
    void OnTriggerEnter(Collider& other) final
    {
        if (context == MonoEvent::OnTriggerEnter) OnTriggerEnterRoutine(other);
    }
    void OnTriggerStay(Collider& other) final
    {
        if (context == MonoEvent::OnTriggerStay) OnTriggerStayRoutine(other);
    }
    void OnTriggerExit(Collider& other) final
    {
        if (context == MonoEvent::OnTriggerExit) OnTriggerExitRoutine(other);
    }

private:
    void ExecuteOn(MonoEvent moment)
    {
        if (context == moment) Execute();
    }
};

// Places copies of a template.
class SpawnHereOnMonoEvent : public ExecuteOnMonoEvent {
    CLASS(SpawnHereOnMonoEvent, ExecuteOnMonoEvent)
    FIELDS_OF(Super, prefab, parent, count)
    HANDLERS(SpawnNow)

    Ref<SceneObject> prefab;
    Ref<SceneObject> parent; // `nullptr`: the top level of the scene
    int count = 1;

    void Execute() override;
    // Spawns immediately, whatever `context` says. For buttons and code.
    void SpawnNow() { Execute(); }
    // Creates one copy. `safelock` keeps subclasses from updating the layout around it.
    virtual SceneObject& Spawn(SceneObject* parent, const SceneObject& prefab, bool safelock);
};

// At its moment, steps to the next value of a list, and from the last one back to the first.
template <class T>
class LoopValueArrayOnMonoEvent : public ExecuteOnMonoEvent {
public:
    FIELDS_OF(ExecuteOnMonoEvent, initializeOnEnable)

    bool initializeOnEnable = true; // calls OnChangeValue() whenever the object is enabled
    RollingValue<T> array{{}};

    const T& value() const { return array.value(); }
    void SetValue(const T& value) { array.SetValue(value); }

    virtual std::vector<T> GetValueArray() = 0;
    virtual T GetDefaultValue() = 0;
    virtual void OnChangeValue() = 0;

    void OnAwakeRoutine() override
    {
        array =
            RollingValue<T>(GetValueArray(), GetDefaultValue(), Bind<&LoopValueArrayOnMonoEvent::OnChangeValue>(this));
        ExecuteOnMonoEvent::OnAwakeRoutine();
    }
    void OnEnableRoutine() override
    {
        ExecuteOnMonoEvent::OnEnableRoutine();
        if (initializeOnEnable) OnChangeValue();
    }
    void Execute() override { array.SetValueIndex(array.valueIndex() + 1); }
};
