/*
 * Owns the data assets from their creation to the end of the frame that destroys them. CreateAsset
 * and Clone get an object from Keep, set its fields and only then call OnWake. Destroy moves the
 * asset to a second list, which FreeDestroyedAssets empties at the frame's end.
 */
#include "platform/asset.h"

#include "platform/frame_loop.h"
#include "platform/log.h"

#include <algorithm>
#include <vector>

namespace {
std::vector<std::unique_ptr<DataAsset>> assets, destroyedAssets;

// Each pass takes the whole list away first, so a hook that destroys more adds to a fresh list and
// not to the one being walked.
void FreeDestroyedAssets()
{
    // A hook may destroy more of them.
    while (!destroyedAssets.empty())
        for (const auto& asset : std::exchange(destroyedAssets, {}))
            RunSafely(asset->Class().name, [&] { asset->OnDestroy(); });
}

DataAsset& Keep(const ClassInfo& type)
{
    static const bool connected = (FrameLoop::onFrameEnd.Add(&FreeDestroyedAssets), true);
    (void)connected;
    std::unique_ptr<Object> made = type.make();
    assets.emplace_back(static_cast<DataAsset*>(made.release()));
    return *assets.back();
}
}

DEFINE_CLASS(DataAsset)

DataAsset& CreateAsset(const ClassInfo& type, const std::function<void(DataAsset&)>& setFields)
{
    DataAsset& asset = Keep(type);
    if (setFields) setFields(asset);
    asset.OnWake();
    return asset;
}

DataAsset& Clone(const DataAsset& original)
{
    DataAsset& copy = Keep(original.Class());
    copy.name = original.name;
    for (const FieldInfo& field : original.Class().Fields(original))
        field.clone(reinterpret_cast<const char*>(&original) + field.offset,
                    reinterpret_cast<char*>(&copy) + field.offset);
    copy.OnWake();
    return copy;
}

void Destroy(DataAsset& asset)
{
    const auto place =
        std::find_if(assets.begin(), assets.end(), [&](const auto& entry) { return entry.get() == &asset; });
    // An asset already destroyed is no longer in the list, so a second call changes nothing.
    if (place == assets.end()) return;
    asset.dying = true;
    destroyedAssets.push_back(std::move(*place));
    assets.erase(place);
}
