// The icon of a unit: its head with stars, level and marks. Initialize() shows a unit that the player has, and
// PseudoInitialize() one from the unit table.
#pragma once

#include "engine/widgets/label.h"
#include "screens/parts/ui_icon.h"

class Unit;

class UIUnitIcon : public UIIcon {
    CLASS(UIUnitIcon, UIIcon)
    FIELDS_OF(Super, level, nameLabel, roleIcon, fragmentIcon, fragmentCounter)
    using Thing = Unit;

    Ref<Unit> unit;

    Ref<Label> level;
    Ref<Label> nameLabel; // below the picture; hidden until ShowName()
    Ref<Sprite> roleIcon, fragmentIcon;
    Ref<Label> fragmentCounter;

    Unit* thing() const { return unit; }
    // If the unit doesn't exist, the icon keeps its picture.
    void Initialize(const std::string& SID) override;
    void Refresh();
    void PseudoInitialize(const std::string& atlasName, const std::string& spriteName, int stars);
    void Deinitialize(); // hides the icon
    void HideMarks();    // doesn't hide stars and level
    void ShowName();

private:
    void ShowStars(int count);
};
