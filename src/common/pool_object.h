// The base of objects from the object pool, such as particles, projectiles and loot. Dispose() returns them to the
// pool.
//
// Beware: OnEnableRoutine() may run twice per spawn, when the object becomes active and in OnSpawned().
#pragma once

#include "core/started_behaviour.h"
#include "engine/event.h"
#include "engine/spawn_pool.h"
#include "events/trigger.h"

class PoolObject : public StartedBehaviour, public SpawnListener, public ITriggerEventListener {
    CLASS(PoolObject, StartedBehaviour)

    using SceneObjectEvent = Event<>;

    bool isSpawned = false, isDisposed = false, isDestroyed = false;

    // Returns the object to its pool. Don't call ObjectPool::Despawn() instead, which would skip OnDisposeRoutine().
    virtual void Dispose();

    virtual void OnDisposeRoutine() = 0;
    // Runs once per spawn, after OnEnableRoutine().
    virtual void OnReady() {}

    void OnSpawned() final;
    void OnDespawned() final;
    // Calls OnDisableRoutine() even before OnStart() has run. StartedBehaviour::OnDisable() would skip that call.
    void OnDisable() final { OnDisableRoutine(); }
    void OnDestroy() final;
};
