// The one picture of an item in all screens, on a frame in the colour of its rarity. It shows an item that the player
// owns, or with PseudoInitialize one that nobody owns yet.
#pragma once

#include "platform/widgets/button.h"
#include "platform/widgets/sprite.h"
#include "ui/ui_division.h"

#include <string>

class Item;

class UIItemIcon : public UIInstance {
    CLASS(UIItemIcon, UIInstance)
    FIELDS_OF(Super, button, frame, buttonSprite, star, newMark, lockIcon, checkForeground, selectBackground)

    static constexpr const char* SPRITE_FORMAT_VERTICALSTAR = "UI_Enum_Star_Vertical_{0:D2}";

    std::string itemSID;
    Ref<Item> item;

    Ref<Button> button;
    Ref<Sprite> frame, buttonSprite, star;
    Ref<Sprite> newMark, lockIcon;
    Ref<Sprite> checkForeground;  // worn or chosen
    Ref<Sprite> selectBackground; // the one being worked on

    // A copy below `parent`; none without the template.
    static UIItemIcon* Create(SceneObject& parent);

    // Another item than before comes without check and selection. An unknown one changes nothing.
    void Initialize(const std::string& SID) override;
    void Refresh();
    void PseudoInitialize(const std::string& atlasName, const std::string& spriteName);
    void Deinitialize();
    void HideMarks(); // all but the stars

    static void Show(const Ref<Sprite>& mark, bool isShown);
};
