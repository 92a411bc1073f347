// The pool kit: keeps clones of template objects, hands them out and takes them back, so that a battle
// seldom has to create one. A pool goes by its template's name.
#pragma once

#include "engine/scene_object.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// Behaviours of a clone that want to know when the pool hands it out and when it has it back.
class SpawnListener {
public:
    virtual ~SpawnListener() = default;
    virtual void OnSpawned() {}
    virtual void OnDespawned() {}
};

class SpawnPool : public Object {
public:
    const std::string name;
    const std::string category;
    int preloadCount; // clones made in advance; the first registration makes them
    int limit;        // of clones altogether

    // In the order of their making.
    static const std::vector<std::unique_ptr<SpawnPool>>& All();
    static SpawnPool* Find(std::string_view name);
    static SpawnPool& Create(const SceneObject& prefab, std::string category, int preloadCount, int limit);
    // Destroys all its clones, those in use too.
    static void Remove(SpawnPool& pool);
    // The pool from which an object comes; none for what is no clone.
    static SpawnPool* Of(const SceneObject& clone);

    // Places a clone in the world, wakes it and only then tells its listeners. Without a parent it stands
    // at the top of the scene. None when all that the limit allows are in use, the parent is destroyed, or a
    // listener has given the clone back at once.
    SceneObject* Spawn(Vector3 position, Quaternion rotation, SceneObject* parent);
    // Its timers and routines end. An object that is no clone, or already back, stays as it is. With `keepParent` it
    // waits where it is.
    static void Despawn(SceneObject& clone, bool keepParent = false);
    void DespawnAll();

    int ActiveCount() const;
    int WaitingCount() const;

private:
    SpawnPool(const SceneObject& prefab, std::string category, int preloadCount, int limit);
    SceneObject* MakeClone();

    Ref<const SceneObject> prefab;
    Ref<SceneObject> home; // of the waiting clones; never active
    std::vector<Ref<SceneObject>> active, waiting;
};
