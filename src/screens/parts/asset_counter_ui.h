// An amount with its asset's small icon, wherever a window shows one. It is a record inside the window's template:
//
//   <feeUI widget="Fees/1" icon="Fees/1/Icon" amount="Fees/1/Amount"/>
#pragma once

#include "core/asset_amounts.h"
#include "engine/class_info.h"
#include "engine/widgets/label.h"
#include "engine/widgets/sprite.h"

#include <cstdint>
#include <string>
#include <vector>

struct AssetCounterUI {
    FIELDS(widget, icon, amount)

    Ref<Widget> widget; // shown and hidden as a whole; may be missing
    Ref<Sprite> icon;
    Ref<Label> amount; // may be missing

    // An asset's icon, and the amount in the asset's colour. Without such an asset nothing changes.
    void Initialize(const std::string& model, std::int64_t value) const;
    // The same with all of it given, where the icon isn't the asset's own.
    void Initialize(const std::string& atlasName, const std::string& spriteName, std::int64_t value,
                    const std::string& valueFormat, const std::string& colorFormat) const;
    void Initialize(const std::string& text) const; // without an icon
    void Deinitialize() const;                      // hides it

    // What it costs to rise from a level, one for each fee: red where the player lacks it, hidden where it is nothing.
    static void ShowFees(const std::vector<AssetCounterUI>& counters, const LevelFees& fees);

private:
    void Show(const std::string& atlasName, const std::string& spriteName, const std::string& text,
              const std::string& colorFormat) const;
    void SetShown(bool value) const;
};
