/*
 * Manages pools of reusable clones, one SpawnPool for each template name. Templates are registered
 * first, either at once or by coroutines that load in the background, and after that clones are
 * spawned and despawned by name. The pools themselves live in SpawnPool, so the methods here look
 * them up on each call and hold no state. An unknown name is not an error: spawning gives null,
 * counts give 0 and despawning does nothing.
 */
#include "common/object_pool.h"

#include "common/hud_settings.h"
#include "core/job.h"
#include "core/strings.h"
#include "data/resource_cache.h"
#include "engine/log.h"

namespace {
// Added to a pool's limit at each registration, so a template registered twice may have 1998
// clones.
constexpr int spawnLimit = 999;
constexpr int fixedCount = 50; // clones of each template that all stages need

std::string ToPath(std::string_view category, std::string_view name)
{
    return FormatText("{0}/{1}", category, name);
}

void LogMissing(std::string_view category, std::string_view path)
{
    Log::Error(FormatText("{0} Not Found: {1}", category, path));
}

// Loads a template in the background and registers it.
Coroutine Register(std::string path, int count, std::string category)
{
    // The parameters are held by value in the coroutine's frame, so they stay valid over all the
    // frames that loading takes.
    auto request = ResourceCache::RequestWorld<SceneObject>({path});
    while (request.MoveNext())
        if (!request.Current()) co_await NextFrame();
    // When the request has run to its end, a null result means that the template couldn't be
    // loaded.
    if (const SceneObject* prefab = request.Current())
        ObjectPool::CreatePoolItem(*prefab, count, spawnLimit, category);
    else
        LogMissing(category, path);
}
}

std::string ObjectPool::ToUnitPrefabResourcePath(std::string_view name)
{
    return ToPath(Category::UNITS, name);
}

std::string ObjectPool::ToProjectilePrefabResourcePath(std::string_view name)
{
    return ToPath(Category::PROJECTILES, name);
}

std::string ObjectPool::ToParticlePrefabResourcePath(std::string_view name)
{
    return ToPath(Category::PARTICLES, name);
}

void ObjectPool::CreatePoolItem(const SceneObject& prefab, int allocationLimit, int spawnLimit, std::string category)
{
    // Pools are matched by the template's name alone. Registering a template again with a count of
    // 50 raises preloadCount from 50 to 100 and the limit from 999 to 1998, and the pool keeps its
    // first category. Two different templates of the same name would share the first one's clones.
    if (SpawnPool* pool = SpawnPool::Find(prefab.name)) {
        pool->preloadCount += allocationLimit;
        pool->limit += spawnLimit;
    } else {
        SpawnPool::Create(prefab, std::move(category), allocationLimit, spawnLimit);
    }
}

std::string ObjectPool::RegisterPoolObject(const std::string& resourcePath, int count, const std::string& category)
{
    // The result is the name under which clones can be spawned. It is empty both for an invalid
    // path, which isn't logged, and for a missing template, which is.
    if (StringValidationExtension::IsNotValid(resourcePath)) return {};
    const SceneObject* prefab = ResourceCache::LoadWorld<SceneObject>({resourcePath});
    if (!prefab) {
        LogMissing(category, resourcePath);
        return {};
    }
    CreatePoolItem(*prefab, count, spawnLimit, category);
    return prefab->name;
}

Coroutine ObjectPool::RegisterSelectionGizmos()
{
    // Each template is awaited before the next is requested, so they load one after another.
    for (const char* key : {"Bot_Elite", "Bot_Champion", "Bot_Boss", "Player_None"})
        co_await Register(ToPath(Category::GIZMOS, FormatText("SelectionGizmo_{0}", key)), fixedCount,
                          Category::GIZMOS);
}

Coroutine ObjectPool::RegisterLootParticles()
{
    for (const char* name : {"Loot_Gold", "Loot_Gem", "Loot_Chest_Normal", "Loot_Chest_Magic", "Loot_Chest_Rare",
                             "Loot_Chest_Epic", "Loot_Chest_Legendary"})
        co_await Register(ToPath(Category::LOOTS, name), fixedCount, Category::LOOTS);
}

Coroutine ObjectPool::RegisterStateParticles()
{
    // Adds up the counts first, so that each particle is loaded and registered once. A name used
    // at three points gets 3 * 50 = 150 clones. The muzzle isn't among the points collected here.
    OrderedMap<std::string, int> counts;
    if (HudSettings::i)
        for (const FXAttachment& attachment : HudSettings::i->stateParticle)
            for (const auto* name : {&attachment.hud, &attachment.center, &attachment.origin, &attachment.shadow})
                if (StringValidationExtension::IsValid(*name)) counts[*name] += fixedCount;
    for (const auto& [name, count] : counts)
        co_await Register(ToParticlePrefabResourcePath(name), count, Category::PARTICLES);
}

void ObjectPool::DestroyPoolItem(PoolItem item)
{
    // Removes the whole pool, however often its template was registered.
    if (SpawnPool* pool = SpawnPool::Find(item.name)) SpawnPool::Remove(*pool);
}

Coroutine ObjectPool::DestroyAllPoolItemRoutine()
{
    // Waits a frame even with nothing to remove, so the routine never finishes within the frame
    // that starts it.
    if (isEmpty()) {
        co_await NextFrame();
        co_return;
    }
    // The list is read anew on each pass, because pools may come or go while the routine yields.
    // It yields only once the job's time is used up, so several pools can go in one frame.
    while (!isEmpty()) {
        SpawnPool::Remove(*SpawnPool::All().back());
        if (Job::CheckTimeElapsed()) co_await Job::Yield();
    }
}

SceneObject* ObjectPool::Spawn(PoolItem item, SceneObject* parent)
{
    // With a parent, the clone starts at the parent's position and rotation in the world,
    // otherwise at the default values of both.
    return parent ? Spawn(item, parent->WorldPosition(), parent->WorldRotation(), parent)
                  : Spawn(item, Vector3(), Quaternion());
}

SceneObject* ObjectPool::Spawn(PoolItem item, Vector3 position, Quaternion rotation, SceneObject* parent)
{
    SpawnPool* pool = SpawnPool::Find(item.name);
    return pool ? pool->Spawn(position, rotation, parent) : nullptr;
}

SceneObject* ObjectPool::Spawn(PoolItem item, Vector3 position, Vector3 angles, SceneObject* parent)
{
    return Spawn(item, position, Quaternion::FromAngles(angles), parent);
}

void ObjectPool::DespawnAllClones()
{
    // Going by index and reading the size each time tolerates a list that changes while clones are
    // despawned; an iterator might not.
    for (std::size_t i = 0; i < SpawnPool::All().size(); ++i) SpawnPool::All()[i]->DespawnAll();
}

void ObjectPool::DespawnAllClonesInCategory(std::string_view category)
{
    for (std::size_t i = 0; i < SpawnPool::All().size(); ++i)
        if (SpawnPool::All()[i]->category == category) SpawnPool::All()[i]->DespawnAll();
}

void ObjectPool::DespawnAllClonesOfPrefab(PoolItem item)
{
    if (SpawnPool* pool = SpawnPool::Find(item.name)) pool->DespawnAll();
}

Coroutine ObjectPool::DespawnRoutine(Ref<SceneObject> clone, bool keepParent)
{
    // The clone may have been destroyed before the routine runs, hence the check. The frame's wait
    // follows in either case.
    if (clone) Despawn(*clone, keepParent);
    co_await NextFrame();
}

Coroutine ObjectPool::DespawnAllClonesInCategoryRoutine(std::string category)
{
    // `category` is a copy, since a view could outlive its text before the coroutine runs.
    DespawnAllClonesInCategory(category);
    co_await NextFrame();
}

Coroutine ObjectPool::DespawnAllClonesOfPrefabRoutine(std::string name)
{
    DespawnAllClonesOfPrefab(name);
    co_await NextFrame();
}

Coroutine ObjectPool::DespawnAllClonesRoutine()
{
    // Returns only when no pool has an active clone left, so clones spawned during the wait
    // prolong it.
    DespawnAllClones();
    while (GetActiveCloneCount() > 0) co_await NextFrame();
}

int ObjectPool::GetActiveCloneCount()
{
    int count = 0;
    for (const auto& pool : SpawnPool::All()) count += pool->ActiveCount();
    return count;
}

int ObjectPool::GetActiveCloneCount(PoolItem item)
{
    // A count of 0 can mean that no clone is active or that no such pool exists.
    const SpawnPool* pool = SpawnPool::Find(item.name);
    return pool ? pool->ActiveCount() : 0;
}

int ObjectPool::GetDisabledCloneCount(PoolItem item)
{
    const SpawnPool* pool = SpawnPool::Find(item.name);
    return pool ? pool->WaitingCount() : 0;
}

std::string ObjectPool::GetPrefabNameFromClone(const SceneObject& clone)
{
    // Goes by the pool that the clone belongs to, not by the clone's own name. An object without a
    // pool gives an empty string.
    const SpawnPool* pool = SpawnPool::Of(clone);
    return pool ? pool->name : std::string();
}
