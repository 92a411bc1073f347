// The one place through which the game creates and reuses its pooled objects: projectiles, particles,
// selection gizmos and loot. Stages register what they need before they begin; then
//
//   SceneObject* particle = ObjectPool::Spawn("Burning", muzzle);
//   ObjectPool::Despawn(*particle);
#pragma once

#include "engine/coroutine.h"
#include "engine/spawn_pool.h"

#include <string>
#include <string_view>

// A template, by itself or by its name.
class PoolItem {
public:
    PoolItem(const SceneObject& prefab) : name(prefab.name) {}
    PoolItem(std::string_view name) : name(name) {}
    PoolItem(const std::string& name) : name(name) {}
    PoolItem(const char* name) : name(name) {}

    std::string_view name;
};

class ObjectPool {
public:
    struct Category {
        static constexpr const char* UNITS = "Units";
        static constexpr const char* PROJECTILES = "Projectiles";
        static constexpr const char* PARTICLES = "Particles";
        static constexpr const char* GIZMOS = "Gizmos";
        static constexpr const char* LOOTS = "Loots";
    };

    // Where the world's templates lie.
    static std::string ToUnitPrefabResourcePath(std::string_view name);
    static std::string ToProjectilePrefabResourcePath(std::string_view name);
    static std::string ToParticlePrefabResourcePath(std::string_view name);

    // --- registering. Another template of a name that is known adds its numbers to the first one's
    // pool; the clones that it asks for are made when they are needed.
    static void CreatePoolItem(const SceneObject& prefab, int allocationLimit, int spawnLimit, std::string category);
    // Loads the template and answers its name: empty when there is no such path or resource.
    static std::string RegisterPoolObject(const std::string& resourcePath, int count, const std::string& category);
    static Coroutine RegisterSelectionGizmos();
    static Coroutine RegisterLootParticles();
    static Coroutine RegisterStateParticles();
    static void DestroyPoolItem(PoolItem item);
    static Coroutine DestroyAllPoolItemRoutine();

    // --- handing out. None for a template that isn't registered, and when its limit is reached.
    static SceneObject* Spawn(PoolItem item, SceneObject* parent); // at the parent's place
    static SceneObject* Spawn(PoolItem item, Vector3 position, Quaternion rotation, SceneObject* parent = nullptr);
    static SceneObject* Spawn(PoolItem item, Vector3 position, Vector3 angles, SceneObject* parent = nullptr);

    // --- taking back
    static void Despawn(SceneObject& clone, bool keepParent = false) { SpawnPool::Despawn(clone, keepParent); }
    static void DespawnAllClones();
    static void DespawnAllClonesInCategory(std::string_view category);
    static void DespawnAllClonesOfPrefab(PoolItem item);
    // The same as jobs of one frame.
    static Coroutine DespawnRoutine(Ref<SceneObject> clone, bool keepParent = false);
    static Coroutine DespawnAllClonesInCategoryRoutine(std::string category);
    static Coroutine DespawnAllClonesOfPrefabRoutine(std::string name);
    // Ends once no clone is in use.
    static Coroutine DespawnAllClonesRoutine();

    // --- counting
    static bool isReady() { return true; } // from the first frame on
    static int GetPrefabCount() { return static_cast<int>(SpawnPool::All().size()); }
    static bool isEmpty() { return GetPrefabCount() < 1; }
    static int GetActiveCloneCount();
    static int GetActiveCloneCount(PoolItem item);
    static int GetDisabledCloneCount(PoolItem item);
    static bool HasActiveClones(PoolItem item) { return GetActiveCloneCount(item) > 0; }
    static bool HasDisabledClones(PoolItem item) { return GetDisabledCloneCount(item) > 0; }
    // The name of the template that an object was made from; empty for what comes from no pool.
    static std::string GetPrefabNameFromClone(const SceneObject& clone);
};
