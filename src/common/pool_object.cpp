/*
 * Tracks whether a pooled object is in use, so that Dispose() has no effect on one already
 * despawned. OnSpawned() resets these flags before the start or enable hooks run.
 */
#include "common/pool_object.h"

#include "common/object_pool.h"

DEFINE_CLASS(PoolObject)

void PoolObject::Dispose()
{
    if (isDisposed || isDestroyed) return;
    OnDisposeRoutine();
    ObjectPool::Despawn(object());
}

void PoolObject::OnSpawned()
{
    isDisposed = isDestroyed = false;
    isSpawned = true;
    if (isStarted)
        OnEnableRoutine();
    else
        OnStart();
    OnReady();
}

void PoolObject::OnDespawned()
{
    isDisposed = true;
    isSpawned = false;
}

void PoolObject::OnDestroy()
{
    isDisposed = isDestroyed = true;
    isSpawned = false;
}
