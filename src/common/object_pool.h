// Creates and reuses objects that are often needed in battle: figures, projectiles, particles, selection markers and
// loot. Stages register the templates before the battle begins. Then:
//
//   SceneObject* particle = ObjectPool::Spawn("Fx_State_Frozen", muzzle);
//   ObjectPool::Despawn(*particle);
#pragma once

#include "engine/coroutine.h"
#include "engine/spawn_pool.h"

#include <string>
#include <string_view>

// Names a registered template. Functions with a PoolItem accept either the template or its name.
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

    // Return the path of a template in resources/World/.
    static std::string ToUnitPrefabResourcePath(std::string_view name);
    static std::string ToProjectilePrefabResourcePath(std::string_view name);
    static std::string ToParticlePrefabResourcePath(std::string_view name);

    // --- registering templates

    // Creates a pool with `allocationLimit` clones, which can grow to `spawnLimit`. If there already is a pool with the
    // name of the template, increases both numbers; the additional clones are created when they are needed.
    static void CreatePoolItem(const SceneObject& prefab, int allocationLimit, int spawnLimit, std::string category);
    // Loads a template, registers it and returns its name. Returns an empty text if there is no such template.
    static std::string RegisterPoolObject(const std::string& resourcePath, int count, const std::string& category);
    static Coroutine RegisterSelectionGizmos();
    static Coroutine RegisterLootParticles();
    static Coroutine RegisterStateParticles();
    static void DestroyPoolItem(PoolItem item);
    static Coroutine DestroyAllPoolItemRoutine();

    // --- spawning: all return `nullptr` if the template isn't registered or its limit is reached
    static SceneObject* Spawn(PoolItem item, SceneObject* parent); // at the position of the parent
    static SceneObject* Spawn(PoolItem item, Vector3 position, Quaternion rotation, SceneObject* parent = nullptr);
    static SceneObject* Spawn(PoolItem item, Vector3 position, Vector3 angles, SceneObject* parent = nullptr);

    // --- despawning: returns clones to their pool
    static void Despawn(SceneObject& clone, bool keepParent = false) { SpawnPool::Despawn(clone, keepParent); }
    static void DespawnAllClones();
    static void DespawnAllClonesInCategory(std::string_view category);
    static void DespawnAllClonesOfPrefab(PoolItem item);
    // Coroutines for the job queue. They despawn the clones immediately and end in the next frame.
    static Coroutine DespawnRoutine(Ref<SceneObject> clone, bool keepParent = false);
    static Coroutine DespawnAllClonesInCategoryRoutine(std::string category);
    static Coroutine DespawnAllClonesOfPrefabRoutine(std::string name);
    // Despawns all clones and ends as soon as none is in use.
    static Coroutine DespawnAllClonesRoutine();

    // --- counting templates and clones
    static bool isReady() { return true; }
    static int GetPrefabCount() { return static_cast<int>(SpawnPool::All().size()); }
    static bool isEmpty() { return GetPrefabCount() < 1; }
    static int GetActiveCloneCount();
    static int GetActiveCloneCount(PoolItem item);
    static int GetDisabledCloneCount(PoolItem item);
    static bool HasActiveClones(PoolItem item) { return GetActiveCloneCount(item) > 0; }
    static bool HasDisabledClones(PoolItem item) { return GetDisabledCloneCount(item) > 0; }
    // Returns the name of the template from which a clone was made. Empty if the object isn't from a pool.
    static std::string GetPrefabNameFromClone(const SceneObject& clone);
};
