// What the pictures of heroes, items and recipes have in common: a button with the picture of one thing, its stars, and
// marks that the screens show and hide. The screens add a small entry of their own beside an icon, which hears the taps
// (icon_list.h).
#pragma once

#include "engine/handler_list.h"
#include "engine/widgets/button.h"
#include "engine/widgets/sprite.h"
#include "ui/ui_division.h"

#include <string>

class UIIcon : public UIInstance {
    CLASS(UIIcon, UIInstance)
    FIELDS_OF(Super, button, buttonSprite, star, newMark, lockIcon, checkForeground, selectBackground)

    static constexpr const char* SPRITE_FORMAT_HORIZONTALSTAR = "UI_Enum_Star_Horizontal_{0:D2}";
    static constexpr const char* SPRITE_FORMAT_VERTICALSTAR = "UI_Enum_Star_Vertical_{0:D2}";
    static constexpr const char* SPRITE_FORMAT_RARITY_FRAME = "UI_Frame_Rarity_{0}";

    std::string SID; // of the thing shown

    Ref<Button> button;
    Ref<Sprite> buttonSprite; // the picture
    Ref<Sprite> star, newMark, lockIcon;
    Ref<Sprite> checkForeground;  // chosen: worn, in the line-up, in the recipe
    Ref<Sprite> selectBackground; // the one being worked on

    void SetPicture(const std::string& atlasName, const std::string& spriteName);
    // These handlers alone hear a tap on the button.
    void OverrideOnClickEvent(const HandlerList& onClick);
    void SetDepth(int depth);
    void HideMarks(); // all but the stars
    void SetSelect(bool value) { Show(selectBackground, value); }
    void SetCheck(bool value) { Show(checkForeground, value); }

    static void Show(const Ref<Sprite>& mark, bool isShown);

protected:
    // Another thing than before comes without check and selection.
    void ChangeSID(const std::string& SID);
};
