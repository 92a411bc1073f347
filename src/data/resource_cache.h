// Keeps every template, atlas and asset that was ever asked for, also the answer that there is none,
// so that each is loaded once however often windows open or units spawn.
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
    Ref<const Object> asset; // none when there is no such resource
};

// A load that does not hold up the frame:
//
//   auto request = ResourceCache::RequestWorld<SceneObject>({"Loots", "Loot_Gold"});
//   while (request.MoveNext())
//       if (!request.Current()) co_await NextFrame();
//   request.Current();     // what was loaded, or none
template <class T>
class ResourceRequest {
public:
    explicit ResourceRequest(std::string path) : path(std::move(path)) {}

    // Goes on by one step; false when the step before was the last.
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

// T is SceneObject for a template, Atlas, or a data asset's class. What comes back is shared: clone it.
class ResourceCache {
public:
    using Parts = std::initializer_list<std::string_view>; // of a path, to be joined by "/"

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
    // Below UI/: what screens and widgets are made of.
    template <class T>
    static const T* LoadUI(Parts parts)
    {
        return Load<T>(Join("UI/", parts));
    }
    // Below World/: bodies, gizmos, effects and loot of the battle.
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

    // Forgets the first row that holds the object and releases it; false when none does.
    static bool Unload(const Object* asset);
    // Forgets everything and releases what nobody uses.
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
            return Resources::LoadAtlas(path.substr(path.rfind('/') + 1)); // all atlases lie in one folder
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
