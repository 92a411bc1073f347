#include "core/world_object.h"

DEFINE_CLASS(WorldObject)

void WorldObject::Dispose()
{
    if (isDisposed || isDestroyed) return;
    isDisposed = true;
    isSpawned = false;
    OnDisposeRoutine();
}

// Spawning may come before the run time's own start; whichever is first starts the object.
void WorldObject::StartOnce()
{
    if (isStarted) return;
    OnStartRoutine();
    isStarted = true;
    OnEnableRoutine();
}

void WorldObject::OnSpawned()
{
    if (isSpawned) return;
    isSpawned = true;
    StartOnce();
    OnSpawnedRoutine();
}

void WorldObject::OnStart()
{
    StartOnce();
}

void WorldObject::OnEnable()
{
    if (!isStarted) return;
    isDisposed = isDestroyed = false;
    OnEnableRoutine();
}

void WorldObject::OnDisable()
{
    if (isStarted) OnDisableRoutine();
}

void WorldObject::OnDestroy()
{
    isSpawned = isStarted = false;
    isDisposed = isDestroyed = true;
}
