// The base of everything that comes from a pool: particles, projectiles, loot. Disposing it returns it.
#pragma once

#include "data/trigger.h"
#include "platform/event.h"
#include "platform/spawn_pool.h"

class PoolObject : public Behaviour, public SpawnListener, public ITriggerEventListener {
    CLASS(PoolObject, Behaviour)

    using SceneObjectEvent = Event<>;

    bool isSpawned = false, isStarted = false, isDisposed = false, isDestroyed = false;

    // The one way in which the game ends the use of the object.
    virtual void Dispose();

    virtual void OnStartRoutine() = 0;
    // May run twice for one hand-out: when the object becomes active and when the pool says so.
    virtual void OnEnableRoutine() = 0;
    virtual void OnDisposeRoutine() = 0;
    virtual void OnDisableRoutine() = 0;
    // Once for each hand-out, at its end.
    virtual void OnReady() {}

    void OnSpawned() final;
    void OnDespawned() final;
    void OnStart() final;
    void OnEnable() final;
    void OnDisable() final { OnDisableRoutine(); }
    void OnDestroy() final;
};
