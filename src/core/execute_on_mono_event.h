// Behaviours that do one thing at one moment of their object's life. The template says which moment:
//
//   <PlayActionOnMonoEvent context="OnClick" onExecute="Actions/ChangeLanguage.Execute"/>
#pragma once

#include "core/rolling_value.h"
#include "core/started_behaviour.h"
#include "engine/collider.h"
#include "engine/enum.h"

// OnEnable counts the start too. OnDisable and OnDestroy count only once the object has started. The last three are
// for subclasses that care who comes into the object's trigger: nothing is executed then.
ENUM(MonoEvent, Custom, OnAwake, OnEnable, OnStart, OnClick, OnDisable, OnDestroy, OnTriggerEnter, OnTriggerStay,
     OnTriggerExit)

class ExecuteOnMonoEvent : public StartedBehaviour, public ContactListener {
    CLASS(ExecuteOnMonoEvent, StartedBehaviour)
    FIELDS_OF(Super, context)
    HANDLERS(OnCustom)

    MonoEvent context = MonoEvent::Custom;

    virtual void Execute() = 0;
    // Executes when the moment is Custom: for buttons and code.
    void OnCustom() { ExecuteOn(MonoEvent::Custom); }

    // A subclass that overrides one calls its base, or nothing is executed then.
    virtual void OnAwakeRoutine() { ExecuteOn(MonoEvent::OnAwake); }
    void OnEnableRoutine() override { ExecuteOn(MonoEvent::OnEnable); }
    void OnStartRoutine() override { ExecuteOn(MonoEvent::OnStart); }
    void OnDisableRoutine() override { ExecuteOn(MonoEvent::OnDisable); }
    virtual void OnDestroyRoutine() { ExecuteOn(MonoEvent::OnDestroy); }
    virtual void OnClickRoutine() { ExecuteOn(MonoEvent::OnClick); }
    // Each is called when it is the moment that the template says.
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
    Ref<SceneObject> parent; // none: the top of the scene
    int count = 1;

    void Execute() override;
    // As Execute does, whatever the moment.
    void SpawnNow() { Execute(); }
    // One copy, with the template's name. With `safelock` nothing around it is laid out anew.
    virtual SceneObject& Spawn(SceneObject* parent, const SceneObject& prefab, bool safelock);
};

// Steps through a list of values, round and round.
template <class T>
class LoopValueArrayOnMonoEvent : public ExecuteOnMonoEvent {
public:
    FIELDS_OF(ExecuteOnMonoEvent, initializeOnEnable)

    bool initializeOnEnable = true; // OnChangeValue runs each time the object appears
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
