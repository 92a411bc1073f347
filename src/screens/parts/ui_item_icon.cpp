#include "screens/parts/ui_item_icon.h"

#include "core/format.h"
#include "items/item.h"
#include "ui/ui.h"

DEFINE_CLASS(UIItemIcon)

UIItemIcon* UIItemIcon::Create(SceneObject& parent)
{
    return UI::AddInstance<UIItemIcon>(parent);
}

void UIItemIcon::Show(const Ref<Sprite>& mark, bool isShown)
{
    if (mark) mark->object().SetActive(isShown);
}

void UIItemIcon::Initialize(const std::string& SID)
{
    if (itemSID != SID) {
        Show(checkForeground, false);
        Show(selectBackground, false);
    }
    itemSID = SID;
    item = ItemExtension::ToItemEntity(SID);
    if (!item) return;
    Refresh();
    object().SetActive(true);
}

void UIItemIcon::Refresh()
{
    if (!item) return;
    if (buttonSprite) {
        buttonSprite->atlas = item->icon().atlasName;
        buttonSprite->sprite = item->icon().spriteName;
    }
    if (frame) frame->sprite = FormatText("UI_Frame_Rarity_{0}", item->rarity());
    if (star) star->sprite = FormatText(SPRITE_FORMAT_VERTICALSTAR, item->star());
    Show(star, true);
    Show(newMark, item->isNew());
    Show(lockIcon, item->isLocked());
}

void UIItemIcon::PseudoInitialize(const std::string& atlasName, const std::string& spriteName)
{
    if (buttonSprite) {
        buttonSprite->atlas = atlasName;
        buttonSprite->sprite = spriteName;
    }
    Show(star, false);
    HideMarks();
    object().SetActive(true);
}

void UIItemIcon::HideMarks()
{
    for (const auto& mark : {newMark, lockIcon, checkForeground, selectBackground}) Show(mark, false);
}

void UIItemIcon::Deinitialize()
{
    object().SetActive(false);
    item = nullptr;
    itemSID.clear();
}
