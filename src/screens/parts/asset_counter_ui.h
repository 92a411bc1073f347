// Shows an amount beside the small icon of its asset, such as a price. Windows have such counters as fields, and their
// templates name the objects of each counter:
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

    // Templates may leave out any of these fields.
    Ref<Widget> widget; // the whole counter: contains the icon and the amount
    Ref<Sprite> icon;
    Ref<Label> amount;

    // Shows an asset's icon, and the amount in the asset's colour. Does nothing if the asset doesn't exist.
    void Initialize(const std::string& model, std::int64_t value) const;
    // Shows an amount with any icon, number format and colour ("FFCC44FF").
    void Initialize(const std::string& atlasName, const std::string& spriteName, std::int64_t value,
                    const std::string& valueFormat, const std::string& colorFormat) const;
    void Initialize(const std::string& text) const; // shows a text without an icon
    void Deinitialize() const;                      // hides the counter

    // Shows one amount in each counter, and hides the counters that are left. An amount is a pair of a model and a
    // number, or an AssetReward.
    template <class Amounts>
    static void ShowAmounts(const std::vector<AssetCounterUI>& counters, const Amounts& amounts)
    {
        auto next = amounts.begin();
        for (const AssetCounterUI& counter : counters)
            if (next == amounts.end()) {
                counter.Deinitialize();
            } else {
                const auto& [model, value] = *next++;
                counter.Initialize(model, value);
            }
    }
    // Shows the fees of a level-up, one in each counter. A fee that the player can't pay is red. Counters without a fee
    // are hidden.
    static void ShowFees(const std::vector<AssetCounterUI>& counters, const LevelFees& fees);

private:
    void Show(const std::string& atlasName, const std::string& spriteName, const std::string& text,
              const std::string& colorFormat) const;
    void SetShown(bool value) const;
};
