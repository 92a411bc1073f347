/*
 * Fills a small widget with an asset's icon and formatted amount, or hides it. Both ways end in
 * SetShown(), which has the grid above arrange itself again so that no gap stays behind.
 */
#include "screens/inventory/asset_counter_ui.h"

#include "account/asset.h"
#include "core/format.h"
#include "platform/text_markup.h"
#include "platform/widgets/arrange.h"

void AssetCounterUI::Initialize(const std::string& model, std::int64_t value) const
{
    const Asset* asset = AssetExtension::ToAssetEntity(model);
    // An unknown model leaves the widget as it was, shown or hidden.
    if (!asset) return;
    if (icon) {
        icon->atlas = asset->favicon().atlasName;
        icon->sprite = asset->favicon().spriteName;
    }
    if (amount) {
        amount->text = ToText(value, asset->format());
        // White stands in for a color that cannot be parsed.
        amount->color = ParseColor(asset->reference->translation.color).value_or(Color{1, 1, 1, 1});
    }
    SetShown(true);
}

void AssetCounterUI::Deinitialize() const
{
    SetShown(false);
}

void AssetCounterUI::SetShown(bool value) const
{
    if (!widget) return;
    widget->object().SetActive(value);
    if (auto* grid = widget->object().GetAbove<Grid>()) grid->Reposition();
}
