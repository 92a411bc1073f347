// The window about one hero: a moving picture and, below it, a UIUnitDetailModule. If the window was opened from a
// deck, two arrows lead to the other heroes of that deck.
#pragma once

#include "engine/widgets/label.h"
#include "engine/widgets/sprite.h"
#include "ui/ui_division.h"

#include <string>

class Deck;
class Item;
class UIItemDetail;
class Unit;

class UIUnitWindow : public UIWindow {
    CLASS(UIUnitWindow, UIWindow)
    FIELDS_OF(Super, nav, unitName, unitForce, unitStar, forceBackgroundFrame, actorFrame)
    HANDLERS(OnClick_NavPrevButton, OnClick_NavNextButton, Cheer)

    std::string unitSID;
    Ref<Unit> unit;
    Ref<Deck> deck;       // `nullptr` if the hero wasn't opened from a deck
    Ref<SceneObject> nav; // contains the arrows
    Ref<Label> unitName;
    Ref<Sprite> unitForce, unitStar;
    Ref<SceneObject> forceBackgroundFrame, actorFrame;

    void OnStartSubRoutine() override;

    void Initialize(const std::string& SID, Deck* shownDeck);
    void OnClick_NavPrevButton();
    void OnClick_NavNextButton();
    void Cheer(); // animates the picture when the hero gets stronger or is tapped

private:
    void RefreshInfo();
    void Step(int direction); // shows the next (1) or previous (-1) hero of the deck
};

// Shows an item in the hero's window, with the help of the UIItemDetail on the same object. Code must call
// Initialize(), because a template can't name an item.
class UIUnitWindow_Menu_UIItemDetail : public Behaviour {
    CLASS(UIUnitWindow_Menu_UIItemDetail, Behaviour)

    UIItemDetail* detail(); // `nullptr` if the object has none
    Item* item();           // `nullptr` if no item is shown
    std::string SID();      // that of the item, or an empty text
    void Initialize(const std::string& SID);

private:
    Ref<UIItemDetail> itemDetail;
};
