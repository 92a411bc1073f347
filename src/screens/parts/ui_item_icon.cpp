/*
 * Draws either an owned item or a bare picture without stars and marks. Initialize() finds the
 * item by its SID and leaves the drawing to Refresh(), which does nothing once Deinitialize() has
 * dropped the item.
 */
#include "screens/parts/ui_item_icon.h"

#include "core/format.h"
#include "items/item.h"

#include <algorithm>

DEFINE_CLASS(UIItemIcon)

void UIItemIcon::Initialize(const std::string& identifier)
{
    ChangeSID(identifier);
    item = ItemExtension::ToItemEntity(SID);
    if (!item) return;
    Refresh();
    object().SetActive(true);
}

// A star count of 1 adds nothing: rarity 3 with star 2 gives 3 + 2 - 1 = 4. Rarity 4 with star 3
// would give 6 and is capped at 5.
int UIItemIcon::StarsOf(const Item& item)
{
    return std::min(static_cast<int>(item.rarity()) + item.star() - 1, static_cast<int>(Rarity::Legendary));
}

void UIItemIcon::Refresh()
{
    if (!item) return;
    SetPicture(item->icon().atlasName, item->icon().spriteName);
    if (frame) frame->sprite = FormatText(SPRITE_FORMAT_RARITY_FRAME, item->rarity());
    if (star) star->sprite = FormatText(SPRITE_FORMAT_VERTICALSTAR, StarsOf(*item));
    Show(star, true);
    Show(newMark, item->isNew());
    Show(lockIcon, item->isLocked());
}

void UIItemIcon::PseudoInitialize(const std::string& atlasName, const std::string& spriteName)
{
    SetPicture(atlasName, spriteName);
    Show(star, false);
    HideMarks();
    object().SetActive(true);
}

void UIItemIcon::Deinitialize()
{
    object().SetActive(false);
    item = nullptr;
    SID.clear();
}
