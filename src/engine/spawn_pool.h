// A pool keeps the unused clones of a template and reuses them, so that battles rarely have to create new objects.
#pragma once

#include "engine/scene_object.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// An interface for behaviours of a clone. OnSpawned is called each time the clone leaves the pool, after OnWake and
// OnEnable; OnDespawned when it is about to return.
class SpawnListener {
public:
    virtual ~SpawnListener() = default;
    virtual void OnSpawned() {}
    virtual void OnDespawned() {}
};

class SpawnPool : public Object {
public:
    const std::string name; // the template's name
    const std::string category;
    int preloadCount; // clones that Create() makes in advance; has no effect later
    int limit;        // the largest number of clones, in use or not

    static const std::vector<std::unique_ptr<SpawnPool>>& All(); // oldest first
    static SpawnPool* Find(std::string_view name);
    static SpawnPool& Create(const SceneObject& prefab, std::string category, int preloadCount, int limit);
    // Deletes a pool and destroys all its clones, even those in use.
    static void Remove(SpawnPool& pool);
    // Returns the pool to which a clone belongs, or `nullptr` for any other object.
    static SpawnPool* Of(const SceneObject& clone);

    // Activates a clone at this place in the world, below `parent` or at the top of the scene. Returns `nullptr` if the
    // limit is reached, if the parent is destroyed, or if a listener returns the clone to the pool immediately.
    SceneObject* Spawn(Vector3 position, Quaternion rotation, SceneObject* parent);
    // Returns a clone to its pool and cancels its timers and coroutines. With `keepParent` it stays where it is, but
    // inactive. Does nothing if the object isn't a clone, or isn't in use.
    static void Despawn(SceneObject& clone, bool keepParent = false);
    void DespawnAll();

    int ActiveCount() const;
    int WaitingCount() const;

private:
    SpawnPool(const SceneObject& prefab, std::string category, int preloadCount, int limit);
    SceneObject* MakeClone();

    Ref<const SceneObject> prefab;
    Ref<SceneObject> home; // the inactive parent of clones that aren't in use
    std::vector<Ref<SceneObject>> active, waiting;
};
