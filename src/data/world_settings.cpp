/*
 * Installs settings one after another, in list order, skipping null entries.
 */
#include "data/world_settings.h"

DEFINE_CLASS(WorldSettings)

Coroutine WorldSettings::Install(std::vector<Ref<WorldSettings>> assetList)
{
    for (const auto& asset : assetList)
        if (asset) co_await asset->Initialize(asset);
}
