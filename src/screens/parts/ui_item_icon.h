// The one picture of an item in all screens, on a frame in the colour of its rarity. It shows an item that the player
// owns, or with PseudoInitialize one that nobody owns yet.
#pragma once

#include "screens/parts/ui_icon.h"

class Item;

class UIItemIcon : public UIIcon {
    CLASS(UIItemIcon, UIIcon)
    FIELDS_OF(Super, frame)
    using Thing = Item;

    Ref<Item> item;
    Ref<Sprite> frame;

    // A copy below `parent`; none without the template.
    static UIItemIcon* Create(SceneObject& parent);

    Item* thing() const { return item; }
    // An unknown item changes nothing.
    void Initialize(const std::string& SID) override;
    void Refresh();
    void PseudoInitialize(const std::string& atlasName, const std::string& spriteName);
    void Deinitialize();

    // As many as its recipe shows, and those that it has gained.
    static int StarsOf(const Item& item);
};
