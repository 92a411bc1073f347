/*
 * Provides what the icons share: the picture, the button's handlers and the marks, where a missing
 * widget is skipped.
 */
#include "screens/parts/ui_icon.h"

DEFINE_CLASS(UIIcon)

void UIIcon::Show(const Ref<Sprite>& mark, bool isShown)
{
    if (mark) mark->object().SetActive(isShown);
}

void UIIcon::ChangeSID(const std::string& changedSID)
{
    // The same SID keeps both marks, so refreshing an icon doesn't lose the selection.
    if (SID != changedSID) {
        SetCheck(false);
        SetSelect(false);
    }
    SID = changedSID;
}

void UIIcon::SetPicture(const std::string& atlasName, const std::string& spriteName)
{
    if (buttonSprite) buttonSprite->Show(atlasName, spriteName);
}

void UIIcon::OverrideOnClickEvent(const HandlerList& onClick)
{
    if (button) button->onClick = onClick;
}

void UIIcon::SetDepth(int depth)
{
    if (auto* widget = object().Get<Widget>()) widget->depth = depth;
}

void UIIcon::HideMarks()
{
    for (const Ref<Sprite>& mark : {newMark, lockIcon, checkForeground, selectBackground}) Show(mark, false);
}
