// The base of scene objects that are reused. They are spawned, disposed and spawned again without being destroyed, like
// the figures in battle.
#pragma once

#include "core/started_behaviour.h"
#include "engine/spawn_pool.h"

class WorldObject : public StartedBehaviour, public SpawnListener {
    CLASS(WorldObject, StartedBehaviour)

    bool isSpawned = false, isDisposed = false, isDestroyed = false;

    // Ends the use of the object until it is spawned again. Only the first call after a spawn has an effect.
    virtual void Dispose();

    virtual void OnSpawnedRoutine() = 0;
    virtual void OnDisposeRoutine() = 0;

    void OnSpawned() final;
    void OnEnable() final;
    void OnDestroy() final;
};
