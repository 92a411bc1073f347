// Settings that designers write: one XML file each below resources/Settings/, one class each here.
// The game reads the installed copy, and a field that the file leaves out keeps the class's default.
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

    // Installs a copy of each, one after the other. A copy that was there before goes first.
    static Coroutine Install(std::vector<Ref<WorldSettings>> assetList);

    // Makes a copy of the asset the one in use.
    virtual Coroutine Initialize(Ref<WorldSettings> asset) = 0;
    // Takes away the one in use.
    virtual Coroutine Uninstall() = 0;
};

template <class T>
class WorldSettingsOf : public WorldSettings {
public:
    // The copy in use; none before it is installed.
    static inline T* i = nullptr;

    Coroutine Initialize(Ref<WorldSettings> asset) override
    {
        if (i) co_await i->Uninstall();
        const T* original = dynamic_cast<const T*>(asset.Get());
        i = original ? &CloneAsset(*original) : nullptr;
    }

    Coroutine Uninstall() override
    {
        // This object may be gone after the wait.
        if (i) Destroy(*i);
        if (i) co_await NextFrame();
    }

    // The resource from which the copy was made may go while the copy stays in use.
    void OnDestroy() override
    {
        if (i == this) i = nullptr;
    }
};
