/*
 * Keeps a list of scenes by name and turns requests into objects in two steps. A load only adds a
 * waiting entry; LoadWaitingScenes, run once from FrameLoop::onInput, later clones the template
 * and stores the clone's top object in that entry. Code that runs while a clone wakes may change
 * the list, so entries are looked up again afterwards.
 */
#include "engine/scenes.h"

#include "engine/frame_loop.h"
#include "engine/resources.h"
#include "engine/scene_object.h"
#include "engine/widgets/sprite.h"

#include <algorithm>
#include <malloc.h>
#include <vector>

namespace {
struct Scene {
    std::string name;
    Ref<SceneObject> top; // the parent of the scene's objects, or `nullptr` until they have woken
    // False with an empty `top` means that the scene is just waking, that its template wasn't
    // found or that its objects are gone.
    bool isWaiting = true;
};

std::vector<Scene> scenes;

void LoadWaitingScenes()
{
#ifdef __GLIBC__
    // Returns the memory of destroyed scenes to the system. That takes a while, but so does loading a scene.
    if (std::ranges::any_of(scenes, &Scene::isWaiting)) malloc_trim(0);
#endif
    // If a waking scene loads further scenes, those have to wait for the next frame.
    const std::size_t count = scenes.size();
    // The size is checked again because waking code can shrink the list. If the first of two
    // scenes calls Load(), one new entry remains, and the loop ends at i = 1.
    for (std::size_t i = 0; i < count && i < scenes.size(); ++i) {
        if (!scenes[i].isWaiting) continue;
        scenes[i].isWaiting = false;
        const SceneObject* scene = Resources::Template("Scenes/" + scenes[i].name);
        if (!scene) continue;
        // A copy, because Clone() runs OnWake, which may clear or reallocate `scenes`.
        const std::string name = scenes[i].name;
        SceneObject& top = Clone(*scene);
        const auto entry = std::find_if(scenes.begin(), scenes.end(), [&](const Scene& known) {
            return known.name == name && !known.isWaiting && !known.top;
        });
        if (entry != scenes.end())
            entry->top = &top;
        else // while waking, the scene was unloaded or replaced
            Destroy(top);
    }
    // Drops entries without a template and those whose top object has been deleted elsewhere.
    std::erase_if(scenes, [](const Scene& scene) { return !scene.isWaiting && !scene.top; });
}

void CollectPermanent(const SceneObject& above, std::vector<SceneObject*>& permanent)
{
    // Doesn't look below a permanent object, which keeps its whole subtree when it moves.
    for (const auto& child : above.Children())
        if (child->isPermanent)
            permanent.push_back(child.get());
        else
            CollectPermanent(*child, permanent);
}

void DestroyAllButPermanent(SceneObject& top)
{
    // Collected first, because SetParent() changes the child lists that the search walks through.
    std::vector<SceneObject*> permanent;
    CollectPermanent(top, permanent);
    for (SceneObject* object : permanent) object->SetParent(nullptr, true);
    Destroy(top);
}
}

void Scenes::Load(const std::string& name)
{
    scenes.clear();
    std::vector<SceneObject*> tops;
    for (const auto& child : SceneObject::Root().Children())
        if (!child->isPermanent) tops.push_back(child.get());
    for (SceneObject* top : tops) DestroyAllButPermanent(*top);
    LoadAdditively(name);
}

void Scenes::LoadAdditively(const std::string& name)
{
    FrameLoop::onInput.AddOnce(&LoadWaitingScenes);
    scenes.push_back({name, nullptr});
}

void Scenes::PrepareAsync(const std::string& name)
{
    if (const SceneObject* scene = Resources::Template("Scenes/" + name))
        for (const Texture* picture : scene->GetAllBelow<Texture>()) picture->PrepareAsync();
}

void Scenes::Unload(const std::string& name)
{
    const auto entry =
        std::find_if(scenes.begin(), scenes.end(), [&](const Scene& scene) { return scene.name == name; });
    if (entry == scenes.end()) return;
    // Copied before erase() destroys the entry. For a waiting scene it is empty, so erasing just
    // cancels the request.
    const Ref<SceneObject> top = entry->top;
    scenes.erase(entry);
    if (top) DestroyAllButPermanent(*top);
}

bool Scenes::isLoaded(const std::string& name)
{
    return std::any_of(scenes.begin(), scenes.end(),
                       [&](const Scene& scene) { return scene.name == name && scene.top; });
}
