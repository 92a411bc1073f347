// The one picture of a unit in all screens: its head with stars, level and marks. It shows a live unit, or with
// PseudoInitialize one that nobody owns yet.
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
    Ref<Label> nameLabel; // below the picture, for lists that have room for it
    Ref<Sprite> roleIcon, fragmentIcon;
    Ref<Label> fragmentCounter;

    // A copy below `parent`; none without the template.
    static UIUnitIcon* Create(SceneObject& parent);

    Unit* thing() const { return unit; }
    // An unknown unit changes nothing.
    void Initialize(const std::string& SID) override;
    void Refresh();
    void PseudoInitialize(const std::string& atlasName, const std::string& spriteName, int stars);
    void Deinitialize();
    void HideMarks(); // all but stars and level
    void ShowName();

private:
    void ShowStars(int count);
};
