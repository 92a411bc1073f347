/*
 * Owns all data assets and deletes them in two steps. Creating or cloning puts an asset into
 * `assets`, fills its fields and then wakes it. Destroy() moves it to `destroyedAssets`, which a
 * callback at the end of the frame empties.
 */
#include "engine/data_asset.h"

#include "engine/frame_loop.h"
#include "engine/log.h"

#include <algorithm>
#include <vector>

namespace {
std::vector<std::unique_ptr<DataAsset>> assets, destroyedAssets;

// Each round takes the whole list first, so an OnDestroy can add to it without disturbing the
// loop. The assets of one round are deleted together, after the last OnDestroy among them.
void FreeDestroyedAssets()
{
    // An OnDestroy may destroy further assets.
    while (!destroyedAssets.empty())
        for (const auto& asset : std::exchange(destroyedAssets, {}))
            RunSafely(asset->Class().name, [&] { asset->OnDestroy(); });
}

DataAsset& Keep(const ClassInfo& type)
{
    FrameLoop::onFrameEnd.AddOnce(&FreeDestroyedAssets);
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
    original.Class().CopyFields(original, copy);
    copy.OnWake();
    return copy;
}

void Destroy(DataAsset& asset)
{
    const auto place =
        std::find_if(assets.begin(), assets.end(), [&](const auto& entry) { return entry.get() == &asset; });
    // An asset that was already destroyed is no longer in `assets`, so a second call does nothing.
    if (place == assets.end()) return;
    asset.dying = true;
    destroyedAssets.push_back(std::move(*place));
    assets.erase(place);
}
