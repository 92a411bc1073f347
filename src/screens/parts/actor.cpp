/*
 * Empties the frame before it looks for the puppet, so that an unknown name doesn't leave the
 * previous actor on show.
 */
#include "screens/parts/actor.h"

#include "data/resource_cache.h"
#include "engine/widgets/puppet_view.h"

SceneObject* ShowActor(SceneObject& frame, const std::string& puppet)
{
    DestroyChildren(frame);
    const auto* original = puppet.empty() ? nullptr : ResourceCache::LoadWorld<SceneObject>({"Puppets", puppet});
    if (!original) return nullptr;
    SceneObject& actor = AddChild(frame, *original);
    actor.size = frame.size;
    actor.Add<PuppetView>();
    return &actor;
}
