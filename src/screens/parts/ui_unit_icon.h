// The one picture of a unit in all screens: its head with stars, level and marks. It shows a live unit, or with
// PseudoInitialize one that nobody owns yet. The screens add a behaviour of their own beside it, which hears the
// taps.
#pragma once

#include "platform/event_list.h"
#include "platform/widgets/button.h"
#include "platform/widgets/label.h"
#include "platform/widgets/sprite.h"
#include "ui/ui_division.h"

#include <string>

class Unit;

class UIUnitIcon : public UIInstance {
    CLASS(UIUnitIcon, UIInstance)
    FIELDS_OF(Super, button, buttonSprite, newMark, level, star, roleIcon, lockIcon, fragmentIcon, fragmentCounter,
              checkForeground, selectBackground)

    static constexpr const char* SPRITE_FORMAT_HORIZONTALSTAR = "UI_Enum_Star_Horizontal_{0:D2}";

    std::string unitSID;
    Ref<Unit> unit;

    Ref<Button> button;
    Ref<Sprite> buttonSprite;
    Ref<Sprite> newMark;
    Ref<Label> level;
    Ref<Sprite> star, roleIcon, lockIcon, fragmentIcon;
    Ref<Label> fragmentCounter;
    Ref<Sprite> checkForeground;  // chosen: in the deck, in the recipe
    Ref<Sprite> selectBackground; // the one being worked on

    // A copy below `parent`; none without the template.
    static UIUnitIcon* Create(SceneObject& parent);

    // Another unit than before comes without check and selection. An unknown one changes nothing.
    void Initialize(const std::string& SID) override;
    void Refresh();
    void PseudoInitialize(const std::string& atlasName, const std::string& spriteName, int stars);
    void Deinitialize();
    // These handlers alone hear a tap on the button.
    void OverrideOnClickEvent(const EventList& onClick);
    void SetDepth(int depth);
    void HideMarks(); // all but stars and level

    static void Show(const Ref<Sprite>& mark, bool isShown);

private:
    void ShowStars(int count);
};
