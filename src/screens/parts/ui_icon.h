// The base of the icons of heroes, items and recipes: a button with the thing's picture, its stars, and marks that the
// screens show or hide. In lists, an entry beside the icon handles the taps (icon_list.h).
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

    std::string SID;

    Ref<Button> button;
    Ref<Sprite> buttonSprite; // the picture
    Ref<Sprite> star, newMark, lockIcon;
    Ref<Sprite> checkForeground;  // marks things in use: in the deck, equipped, or selected for a recipe or salvage
    Ref<Sprite> selectBackground; // highlights the selected thing, or all things that the player has ticked

    void SetPicture(const std::string& atlasName, const std::string& spriteName);
    // Replaces all handlers of the button.
    void OverrideOnClickEvent(const HandlerList& onClick);
    void SetDepth(int depth);
    void HideMarks(); // doesn't hide the stars
    void SetSelect(bool value) { Show(selectBackground, value); }
    void SetCheck(bool value) { Show(checkForeground, value); }

    bool hasNewMark() const { return newMark && newMark->object().isActiveSelf(); }

    static void Show(const Ref<Sprite>& mark, bool isShown);

protected:
    // Sets the SID. If the icon showed another thing before, hides `checkForeground` and `selectBackground`.
    void ChangeSID(const std::string& SID);
};
