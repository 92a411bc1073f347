/*
 * Lends out clones of a template. Spawn() moves a clone from `waiting` to `active`, and Despawn()
 * moves it back, normally below the inactive `home`. A PooledClone on the clone points to its
 * pool, which is how the static functions find it. Clones can also be destroyed from elsewhere, so
 * both lists may hold dead entries, which isThere() sorts out.
 */
#include "engine/spawn_pool.h"

#include "engine/log.h"

#include <algorithm>

namespace {
// Marks a clone, and remembers the pool to which it returns.
class PooledClone : public Behaviour {
    CLASS(PooledClone, Behaviour)

    Ref<SpawnPool> pool;
    bool isInUse = false;
    // Lets Spawn() notice that a clone was returned and spawned again while its listeners ran.
    int uses = 0; // how often Spawn() has used this clone
};
DEFINE_CLASS(PooledClone)

std::vector<std::unique_ptr<SpawnPool>>& Pools()
{
    static std::vector<std::unique_ptr<SpawnPool>> pools;
    return pools;
}

bool isThere(const Ref<SceneObject>& clone)
{
    return clone && !clone->isDying();
}

// Cancels the coroutines of an object and of everything below it. Leaves out children that come from a pool themselves:
// the particle effects on a figure, for example, continue.
void CancelAllCoroutines(SceneObject& object)
{
    object.CancelCoroutines();
    for (const auto& behaviour : object.Behaviours()) behaviour->CancelCoroutines();
    for (const auto& child : object.Children())
        if (!SpawnPool::Of(*child)) CancelAllCoroutines(*child);
}

template <void (SpawnListener::*notice)()>
void Notify(SceneObject& clone)
{
    // Loop by index, because a listener may add behaviours.
    for (std::size_t i = 0; i < clone.Behaviours().size(); ++i) {
        // Refers to the behaviour itself and not to its slot in the list, so it stays valid when
        // the list grows during the call.
        Behaviour& behaviour = *clone.Behaviours()[i];
        if (auto* listener = dynamic_cast<SpawnListener*>(&behaviour))
            RunSafely(behaviour.Class().name, [&] { (listener->*notice)(); });
    }
}
}

const std::vector<std::unique_ptr<SpawnPool>>& SpawnPool::All()
{
    return Pools();
}

SpawnPool* SpawnPool::Find(std::string_view name)
{
    for (const auto& pool : Pools())
        if (pool->name == name) return pool.get();
    return nullptr;
}

SpawnPool* SpawnPool::Of(const SceneObject& clone)
{
    const auto* mark = clone.Get<PooledClone>();
    return mark ? mark->pool.Get() : nullptr;
}

SpawnPool::SpawnPool(const SceneObject& prefab, std::string category, int preloadCount, int limit)
    : name(prefab.name), category(std::move(category)), preloadCount(preloadCount), limit(limit), prefab(&prefab),
      home(&SceneObject::Create("Pool of " + prefab.name))
{
    home->isPermanent = true;
    home->SetActive(false);
}

SpawnPool& SpawnPool::Create(const SceneObject& prefab, std::string category, int preloadCount, int limit)
{
    Pools().emplace_back(new SpawnPool(prefab, std::move(category), preloadCount, limit));
    SpawnPool& pool = *Pools().back();
    // With a preload count of 10 and a limit of 4, this makes 4 clones.
    for (int i = 0; i < std::min(preloadCount, limit); ++i) pool.waiting.push_back(pool.MakeClone());
    return pool;
}

void SpawnPool::Remove(SpawnPool& pool)
{
    for (const auto* clones : {&pool.active, &pool.waiting})
        for (const auto& clone : *clones)
            if (isThere(clone)) Destroy(*clone);
    if (isThere(pool.home)) Destroy(*pool.home);
    const auto place =
        std::find_if(Pools().begin(), Pools().end(), [&](const auto& other) { return other.get() == &pool; });
    // The pool must be in the list, since `place` is used unchecked. Moving it out first means
    // that erasing the empty slot doesn't delete it.
    std::unique_ptr<SpawnPool> removed = std::move(*place);
    Pools().erase(place);
    DeleteAtFrameEnd(std::move(removed));
}

SceneObject* SpawnPool::MakeClone()
{
    // Without the template or `home`, no clone can be made, and Spawn() returns `nullptr` once
    // `waiting` is used up.
    if (!prefab || !isThere(home)) return nullptr;
    SceneObject& clone = Clone(*prefab, home);
    clone.SetActive(false);
    clone.Add<PooledClone>().pool = this;
    return &clone;
}

SceneObject* SpawnPool::Spawn(Vector3 position, Quaternion rotation, SceneObject* parent)
{
    if (parent && parent->isDying()) return nullptr;
    SceneObject* clone = nullptr;
    // Takes the clone that was returned last, and drops dead entries on the way.
    while (!clone && !waiting.empty()) {
        if (isThere(waiting.back())) clone = waiting.back();
        waiting.pop_back();
    }
    if (!clone) {
        // Forget clones that were destroyed together with their parent.
        std::erase_if(active, [](const auto& gone) { return !isThere(gone); });
        // `waiting` is empty here, so the active clones are all that exist, and their number can
        // be compared with the limit.
        if (static_cast<int>(active.size()) < limit) clone = MakeClone();
    }
    if (!clone) return nullptr;

    // The clone counts as in use before any listener runs, so that a listener can already return
    // it.
    active.push_back(clone);
    auto& mark = *clone->Get<PooledClone>();
    mark.isInUse = true;
    const int use = ++mark.uses;
    // The clone gets its parent and place while it is inactive, so that behaviours find it in
    // position when they wake.
    clone->SetParent(parent);
    clone->SetWorldPosition(position);
    clone->SetWorldRotation(rotation);
    clone->SetActive(true);
    Notify<&SpawnListener::OnSpawned>(*clone);
    // If this is use 5 and a listener returns the clone, another Spawn() may take it for use 6. It
    // is in use then, but belongs to that caller, so this one gets `nullptr`.
    return mark.isInUse && mark.uses == use && !clone->isDying() ? clone : nullptr;
}

void SpawnPool::Despawn(SceneObject& clone, bool keepParent)
{
    auto* mark = clone.Get<PooledClone>();
    if (!mark || !mark->isInUse || !mark->pool) return;
    SpawnPool& pool = *mark->pool;
    mark->isInUse = false;
    std::erase(pool.active, &clone);
    // By now the clone counts as returned, in case a listener calls Despawn() again.
    Notify<&SpawnListener::OnDespawned>(clone);
    clone.SetActive(false);
    CancelAllCoroutines(clone);
    if (!keepParent) clone.SetParent(pool.home);
    // A dying clone is dropped. One that kept its parent waits here too, and Spawn() skips it if
    // it is destroyed with that parent.
    if (!clone.isDying()) pool.waiting.push_back(&clone);
}

void SpawnPool::DespawnAll()
{
    // Loops over a copy, because Despawn() removes entries from `active`. A listener may also
    // destroy clones that come later in the copy.
    for (const auto& clone : std::vector(active))
        if (isThere(clone)) Despawn(*clone);
}

int SpawnPool::ActiveCount() const
{
    // The size of the list would be too large, since destroyed clones stay in it until Spawn()
    // removes them.
    return static_cast<int>(std::count_if(active.begin(), active.end(), isThere));
}

int SpawnPool::WaitingCount() const
{
    return static_cast<int>(std::count_if(waiting.begin(), waiting.end(), isThere));
}
