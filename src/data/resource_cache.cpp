/*
 * Keeps loaded resources in one list, searched by path and type, in which a row with a null asset
 * stops a missing resource from being loaded again.
 */
#include "data/resource_cache.h"

#include <algorithm>

const ResourceCacheData* ResourceCache::Find(const std::string& path, std::type_index type)
{
    const auto found = std::find_if(list.begin(), list.end(),
                                    [&](const ResourceCacheData& row) { return row.type == type && row.path == path; });
    // The pointer is valid only until the list next changes.
    return found == list.end() ? nullptr : &*found;
}

const Object* ResourceCache::Add(const std::string& path, std::type_index type, const Object* asset)
{
    list.push_back({path, type, asset});
    return asset;
}

std::string ResourceCache::Join(std::string_view folder, Parts parts)
{
    std::string path(folder);
    for (const std::string_view& part : parts) {
        // Compares addresses, not texts, so equal parts keep their slash: "UI/" with {"A", "A"}
        // gives "UI/A/A".
        if (&part != parts.begin()) path += '/';
        path += part;
    }
    return path;
}

bool ResourceCache::Unload(const Object* asset)
{
    const auto found =
        std::find_if(list.begin(), list.end(), [&](const ResourceCacheData& row) { return row.asset.Get() == asset; });
    // Null would match the row of a missing resource.
    if (!asset || found == list.end()) return false;
    // Copied first, because erase() destroys the row's path.
    const std::string path = found->path;
    list.erase(found);
    Resources::Release(path);
    return true;
}

Coroutine ResourceCache::Clear()
{
    list.clear();
    Resources::ReleaseUnused();
    co_return;
}
