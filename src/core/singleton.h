// Managers: scene behaviours of which the game keeps one, reached through the static `i`.
#pragma once

#include "engine/scene_object.h"

// `i` is the copy that woke last. Destroying any copy empties it, so keep to one.
template <class T>
class Singleton : public Behaviour {
public:
    static inline T* i = nullptr;

    ~Singleton() override
    {
        if (i == this) i = nullptr; // when the game ends, objects go without their hooks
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

// A manager with hooks before and after its own waking and end.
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

// The first copy stays `i`; a second one destroys its own object. That happens at the frame's end,
// so the second copy's OnAwakeRoutine still runs.
template <class T>
class MonoSingleton : public MonoObject<T> {
public:
    static inline bool IsInitialized = false;
    static inline T* i = nullptr;

    ~MonoSingleton() override { MonoSingleton::AfterDestroy(); } // as with Singleton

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
