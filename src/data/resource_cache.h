// A cache of templates, atlases and data assets, so that each is loaded only once. It also remembers which resources
// don't exist.
//
//   const SceneObject* body = ResourceCache::LoadWorld<SceneObject>({"Units", "Aldra"});
//   if (body) Clone(*body);
#pragma once

#include "engine/atlas.h"
#include "engine/data_asset.h"
#include "engine/resources.h"
#include "engine/scene_object.h"

#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

struct ResourceCacheData {
    std::string path;
    std::type_index type;
    Ref<const Object> asset; // `nullptr` if the resource doesn't exist
};

// Loads a template at the beginning of the next frame. Atlases and data assets are loaded immediately.
//
//   auto request = ResourceCache::RequestWorld<SceneObject>({"Loots", "Loot_Gold"});
//   while (request.MoveNext())
//       if (!request.Current()) co_await NextFrame();
//   request.Current();     // the resource, or `nullptr` if it doesn't exist
template <class T>
class ResourceRequest {
public:
    explicit ResourceRequest(std::string path) : path(std::move(path)) {}

    // Starts loading at the first call. Returns true while loading, true once more after loading has finished, and
    // false from then on.
    bool MoveNext();
    const T* Current() const { return isDone ? dynamic_cast<const T*>(load->asset.Get()) : nullptr; }

private:
    struct Load {
        Ref<const Object> asset;
        bool isFinished = false;
    };

    std::string path;
    std::shared_ptr<Load> load; // shared with the loader, which may finish after this request is gone
    bool isDone = false;
};

// In all functions, T is the kind of resource: SceneObject for a template, Atlas for an atlas, or the class of a data
// asset. All callers receive the same object, so clone it before you change it.
class ResourceCache {
public:
    using Parts = std::initializer_list<std::string_view>; // the parts of a path, which are joined by "/"

    template <class T>
    static const T* Load(const std::string& path)
    {
        const ResourceCacheData* row = Find(path, typeid(T));
        return dynamic_cast<const T*>(row ? row->asset.Get() : Add(path, typeid(T), LoadNow<T>(path)));
    }
    template <class T>
    static const T* Load(Parts parts)
    {
        return Load<T>(Join("", parts));
    }
    // Loads from UI/, which has the parts of the interface.
    template <class T>
    static const T* LoadUI(Parts parts)
    {
        return Load<T>(Join("UI/", parts));
    }
    // Loads from World/, which has the figures, markers, effects and loot of battles.
    template <class T>
    static const T* LoadWorld(Parts parts)
    {
        return Load<T>(Join("World/", parts));
    }

    template <class T>
    static ResourceRequest<T> Request(std::string path)
    {
        return ResourceRequest<T>(std::move(path));
    }
    template <class T>
    static ResourceRequest<T> Request(Parts parts)
    {
        return ResourceRequest<T>(Join("", parts));
    }
    template <class T>
    static ResourceRequest<T> RequestUI(Parts parts)
    {
        return ResourceRequest<T>(Join("UI/", parts));
    }
    template <class T>
    static ResourceRequest<T> RequestWorld(Parts parts)
    {
        return ResourceRequest<T>(Join("World/", parts));
    }

    // Removes a resource from the cache and releases it. Returns false if the cache doesn't have it.
    static bool Unload(const Object* asset);
    // Empties the cache and releases all resources that aren't in use.
    static Coroutine Clear();

private:
    template <class T>
    friend class ResourceRequest;

    template <class T>
    static const Object* LoadNow(const std::string& path)
    {
        if constexpr (std::is_same_v<T, SceneObject>)
            return Resources::Template(path);
        else if constexpr (std::is_same_v<T, Atlas>)
            return Resources::LoadAtlas(path.substr(path.rfind('/') + 1)); // all atlases are in the same folder
        else
            return dynamic_cast<const T*>(Resources::LoadAsset(path));
    }

    static const ResourceCacheData* Find(const std::string& path, std::type_index type);
    // Returns the asset.
    static const Object* Add(const std::string& path, std::type_index type, const Object* asset);
    static std::string Join(std::string_view folder, Parts parts);

    static inline std::vector<ResourceCacheData> list;
};

template <class T>
bool ResourceRequest<T>::MoveNext()
{
    if (isDone) return false;
    if (!load) {
        load = std::make_shared<Load>();
        const auto finish = [load = load](const Object* asset) { *load = {asset, true}; };
        if (const ResourceCacheData* row = ResourceCache::Find(path, typeid(T)))
            finish(row->asset);
        else if constexpr (std::is_same_v<T, SceneObject>)
            Resources::TemplateLater(path, [path = path, finish](const SceneObject* loaded) {
                finish(ResourceCache::Add(path, typeid(T), loaded));
            });
        else
            finish(ResourceCache::Add(path, typeid(T), ResourceCache::LoadNow<T>(path)));
    }
    isDone = load->isFinished;
    return true;
}
