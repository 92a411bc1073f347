// The base of everything that comes from a pool: particles, projectiles, loot. Disposing it returns it.
#pragma once

#include "core/started_behaviour.h"
#include "engine/event.h"
#include "engine/spawn_pool.h"
#include "events/trigger.h"

class PoolObject : public StartedBehaviour, public SpawnListener, public ITriggerEventListener {
    CLASS(PoolObject, StartedBehaviour)

    using SceneObjectEvent = Event<>;

    bool isSpawned = false, isDisposed = false, isDestroyed = false;

    // The one way in which the game ends the use of the object.
    virtual void Dispose();

    // OnEnableRoutine may run twice for one hand-out: when the object becomes active and when the pool says so.
    virtual void OnDisposeRoutine() = 0;
    // Once for each hand-out, at its end.
    virtual void OnReady() {}

    void OnSpawned() final;
    void OnDespawned() final;
    // Also before its start.
    void OnDisable() final { OnDisableRoutine(); }
    void OnDestroy() final;
};
