/*
 * Turns a flat list of model and amount strings into visible asset rows, then sizes the grid's
 * frame to the rows in use and lets OnUpdate() put it in place.
 */
#include "screens/lobby/ui_add_asset_notice.h"

#include "account/asset.h"
#include "common/translation.h"
#include "core/format.h"

#include <algorithm>

DEFINE_CLASS(UIAddAssetNotice)
DEFINE_CLASS(UIAddAssetNotice_AssetUI)

void UIAddAssetNotice::Initialize(const Message& lines)
{
    if (lines.size() < 2) return;
    // An odd string at the end is dropped, so each pair has both of its strings. Pairs beyond the
    // size of `list` are not shown.
    const std::size_t pairs = lines.size() / 2;
    for (std::size_t i = 0; i < list.size(); ++i) {
        const Asset* asset = i < pairs ? AssetExtension::ToAssetEntity(lines[2 * i]) : nullptr;
        list[i]->object().SetActive(asset);
        if (asset) list[i]->Initialize(*asset, std::stoll(lines[2 * i + 1]));
    }
    if (!grid) return;
    // Fits the frame to the assets. One or two of them form a single column, more form two columns.
    const int shown = static_cast<int>(std::min(pairs, list.size()));
    grid->columns = shown > 2 ? 2 : 1;
    // Rounds up: 3 assets in 2 columns give (3 + 2 - 1) / 2 = 2 rows.
    const int rows = (shown + grid->columns - 1) / grid->columns;
    constexpr float margin = 16;
    grid->object().size = {grid->cell.x * static_cast<float>(grid->columns) + margin,
                           grid->cell.y * static_cast<float>(rows) + margin};
    grid->Reposition();
    OnUpdate();
}

void UIAddAssetNotice_AssetUI::Initialize(const Asset& asset, std::int64_t amount)
{
    if (message)
        message->text = Translation::Get("Common_Several_FORMAT", asset.GetTitle(), ToText(amount, asset.format()));
    if (icon) icon->Show(asset.icon().atlasName, asset.icon().spriteName);
}
