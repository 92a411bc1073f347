// The icon of an item, in a frame with the colour of its rarity. Initialize() shows an item that the player owns, and
// PseudoInitialize() one from the item table.
#pragma once

#include "screens/parts/ui_icon.h"

class Item;

class UIItemIcon : public UIIcon {
    CLASS(UIItemIcon, UIIcon)
    FIELDS_OF(Super, frame)
    using Thing = Item;

    Ref<Item> item;
    Ref<Sprite> frame;

    Item* thing() const { return item; }
    // If the item doesn't exist, the icon keeps its picture.
    void Initialize(const std::string& SID) override;
    void Refresh();
    void PseudoInitialize(const std::string& atlasName, const std::string& spriteName);
    void Deinitialize(); // hides the icon

    // Returns how many stars the icon shows: 1 to 5 for the item's rarity, and one for each star that the item has
    // gained, but never more than 5.
    static int StarsOf(const Item& item);
};
