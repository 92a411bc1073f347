/*
 * Guards the routines with flags: OnSpawned() works again after Dispose() or OnDestroy(), and
 * Dispose() after OnEnable() on a started object.
 */
#include "core/world_object.h"

DEFINE_CLASS(WorldObject)

void WorldObject::Dispose()
{
    if (isDisposed || isDestroyed) return;
    isDisposed = true;
    isSpawned = false;
    // The flags are already set, so a nested Dispose() returns at once.
    OnDisposeRoutine();
}

void WorldObject::OnSpawned()
{
    if (isSpawned) return;
    isSpawned = true;
    OnStart();
    OnSpawnedRoutine();
}

void WorldObject::OnEnable()
{
    if (isStarted) isDisposed = isDestroyed = false;
    StartedBehaviour::OnEnable();
}

void WorldObject::OnDestroy()
{
    isSpawned = isStarted = false;
    isDisposed = isDestroyed = true;
}
