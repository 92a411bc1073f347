/*
 * Fills the small counters for prices and rewards. The public Initialize overloads turn an asset,
 * a number or a plain text into strings and a colour for Show, which writes them to whichever
 * parts the template supplies. Showing and hiding both end in SetShown, which also has the grid
 * above arrange its cells again.
 */
#include "screens/parts/asset_counter_ui.h"

#include "account/asset.h"
#include "common/ui_settings.h"
#include "core/format.h"
#include "engine/text_markup.h"
#include "engine/widgets/arrange.h"

void AssetCounterUI::Initialize(const std::string& model, std::int64_t value) const
{
    // An unknown model leaves the counter as it was, whether visible or hidden.
    if (const Asset* asset = AssetExtension::ToAssetEntity(model))
        Initialize(asset->favicon().atlasName, asset->favicon().spriteName, value, asset->format(),
                   asset->reference->translation.color);
}

void AssetCounterUI::Initialize(const std::string& atlasName, const std::string& spriteName, std::int64_t value,
                                const std::string& valueFormat, const std::string& colorFormat) const
{
    Show(atlasName, spriteName, ToText(value, valueFormat), colorFormat);
}

void AssetCounterUI::Initialize(const std::string& text) const
{
    Show({}, {}, text, "FFCC44FF");
}

void AssetCounterUI::Show(const std::string& atlasName, const std::string& spriteName, const std::string& text,
                          const std::string& colorFormat) const
{
    if (icon) icon->Show(atlasName, spriteName);
    if (amount) {
        amount->text = text;
        amount->color = ParseColor(colorFormat).value_or(Color{1, 1, 1, 1});
    }
    SetShown(true);
}

void AssetCounterUI::Deinitialize() const
{
    SetShown(false);
}

void AssetCounterUI::ShowFees(const std::vector<AssetCounterUI>& counters, const LevelFees& fees)
{
    // With three counters and fees of 100 and 0, the first counter shows 100 and the other two are
    // hidden.
    for (std::size_t i = 0; i < counters.size(); ++i)
        if (i < fees.size() && fees[i].amount > 0) {
            counters[i].Initialize(fees[i].model, fees[i].amount);
            // Has to follow Initialize, which would otherwise replace this colour with the asset's
            // own.
            if (counters[i].amount && !fees[i].IsConsumable())
                counters[i].amount->color = UISettings::i->color.detailUnavailable;
        } else {
            counters[i].Deinitialize();
        }
}

void AssetCounterUI::SetShown(bool value) const
{
    // Without a widget, Deinitialize has nothing to hide, and the icon and amount stay as they
    // are.
    if (!widget) return;
    widget->object().SetActive(value);
    if (auto* grid = widget->object().GetAbove<Grid>()) grid->Reposition();
}
