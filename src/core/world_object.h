// The base of scene objects that are used again and again without leaving the scene, above all the
// battle figures: spawned, started, disposed and spawned anew.
#pragma once

#include "platform/scene_object.h"
#include "platform/spawn_pool.h"

class WorldObject : public Behaviour, public SpawnListener {
    CLASS(WorldObject, Behaviour)

    bool isSpawned = false, isStarted = false, isDisposed = false, isDestroyed = false;

    // Ends the use of the object, once for each spawning; it stays in the scene.
    virtual void Dispose();

    virtual void OnSpawnedRoutine() = 0;
    virtual void OnStartRoutine() = 0;
    virtual void OnEnableRoutine() = 0;
    virtual void OnDisposeRoutine() = 0;
    virtual void OnDisableRoutine() = 0;

    void OnSpawned() final;
    void OnStart() final;
    void OnEnable() final;
    void OnDisable() final;
    void OnDestroy() final;

private:
    void StartOnce();
};
