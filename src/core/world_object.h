// The base of scene objects that are used again and again without leaving the scene, above all the
// battle figures: spawned, started, disposed and spawned anew.
#pragma once

#include "core/started_behaviour.h"
#include "engine/spawn_pool.h"

class WorldObject : public StartedBehaviour, public SpawnListener {
    CLASS(WorldObject, StartedBehaviour)

    bool isSpawned = false, isDisposed = false, isDestroyed = false;

    // Ends the use of the object, once for each spawning; it stays in the scene.
    virtual void Dispose();

    virtual void OnSpawnedRoutine() = 0;
    virtual void OnDisposeRoutine() = 0;

    void OnSpawned() final;
    void OnEnable() final;
    void OnDestroy() final;
};
