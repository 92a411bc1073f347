// Bases for managers: behaviours of which only one object exists. The static member `i` points to it.
#pragma once

#include "engine/scene_object.h"

// Never create two of them: `i` is the last one created, and becomes `nullptr` when either of them is destroyed.
template <class T>
class Singleton : public Behaviour {
public:
    static inline T* i = nullptr;

    ~Singleton() override
    {
        if (i == this) i = nullptr; // when the program ends, objects are deleted without OnDestroy()
    }

    virtual void OnAwakeRoutine() {}
    virtual void OnDestroyRoutine() {}

    void OnWake() final
    {
        i = static_cast<T*>(this);
        OnAwakeRoutine();
    }
    void OnDestroy() final
    {
        i = nullptr;
        OnDestroyRoutine();
    }
};

// A manager with additional hooks for MonoSingleton.
template <class T>
class MonoObject : public Behaviour {
public:
    virtual void BeforeAwake() {}
    virtual void OnAwakeRoutine() = 0;
    virtual void OnStartRoutine() = 0;
    virtual void BeforeDestroy() {}
    virtual void AfterDestroy() {}
    virtual void OnDestroyRoutine() = 0;

    void OnWake() final
    {
        BeforeAwake();
        OnAwakeRoutine();
    }
    void OnStart() final { OnStartRoutine(); }
    void OnDestroy() final
    {
        BeforeDestroy();
        OnDestroyRoutine();
        AfterDestroy();
    }
};

// A manager that may be created twice: `i` remains the first one, and the second destroys its own scene object. This
// takes effect at the end of the frame, so that OnAwakeRoutine() of the second one still runs.
template <class T>
class MonoSingleton : public MonoObject<T> {
public:
    static inline bool IsInitialized = false;
    static inline T* i = nullptr;

    ~MonoSingleton() override { MonoSingleton::AfterDestroy(); } // see ~Singleton()

    void BeforeAwake() override
    {
        if (IsInitialized) {
            Destroy(this->object());
            return;
        }
        i = static_cast<T*>(this);
        IsInitialized = true;
    }
    void AfterDestroy() override
    {
        if (i != this) return;
        i = nullptr;
        IsInitialized = false;
    }
};
