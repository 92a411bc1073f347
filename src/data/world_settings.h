// The base of all settings that designers can change. Each class has an XML file in resources/Settings/. Fields that
// are missing in the file keep the default of the class.
//
//   class BattleSettings : public WorldSettingsOf<BattleSettings> {
//       CLASS(BattleSettings, WorldSettings)
//       FIELDS(boostModeTimescale)
//       float boostModeTimescale = 2;
//   };
//   BattleSettings::i->boostModeTimescale
#pragma once

#include "engine/coroutine.h"
#include "engine/data_asset.h"

#include <string_view>
#include <vector>

class WorldSettings : public DataAsset {
    CLASS(WorldSettings, DataAsset)

    static constexpr std::string_view SETTING_PATH_STRUCTURE = "{0}{1}{2}";
    static constexpr std::string_view SETTING_RESOURCE_PATH = "Settings";
    static constexpr std::string_view SETTING_ASSET_PATH = "resources/Settings";
    static constexpr std::string_view SETTING_EXTENSION = ".xml";

    // Installs a copy of each asset. Replaces copies that were installed before.
    static Coroutine Install(std::vector<Ref<WorldSettings>> assetList);

    // Installs a copy of the asset.
    virtual Coroutine Initialize(Ref<WorldSettings> asset) = 0;
    // Destroys the installed copy.
    virtual Coroutine Uninstall() = 0;
};

template <class T>
class WorldSettingsOf : public WorldSettings {
public:
    // The installed copy, or `nullptr`.
    static inline T* i = nullptr;

    Coroutine Initialize(Ref<WorldSettings> asset) override
    {
        if (i) co_await i->Uninstall();
        const T* original = dynamic_cast<const T*>(asset.Get());
        i = original ? &CloneAsset(*original) : nullptr;
    }

    Coroutine Uninstall() override
    {
        // Don't use `this` after the wait, which may destroy it.
        if (i) Destroy(*i);
        if (i) co_await NextFrame();
    }

    // Also runs for the original asset, which may be destroyed while its copy is still installed.
    void OnDestroy() override
    {
        if (i == this) i = nullptr;
    }
};
