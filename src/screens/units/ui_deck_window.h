// The window in which the player decides which heroes fight, and at which posts. It shows the slots of a deck and,
// below them, the roster with all heroes that the player has. A tap on a hero opens a small menu, which shows the
// hero's page or moves the hero into or out of the deck. The player can also tap an empty slot first, then a hero.
//
// All changes are requests on the event bus. The window refreshes when they have been made.
#pragma once

#include "engine/widgets/button.h"
#include "screens/parts/icon_list.h"
#include "screens/parts/ui_unit_icon.h"
#include "screens/units/deck_slot_icons.h"
#include "ui/cutscenes/ui_tutorial_cutscene_segment.h"
#include "ui/menu_data.h"
#include "ui/ui_division.h"
#include "ui/widgets/filter.h"

#include <vector>

class Context;
class Deck;
class UIDeckWindow;

// The entry of a hero in the roster.
class UIDeckWindow_List_UIUnitIcon : public ListEntry<UIUnitIcon, UIDeckWindow>, public IUIDeckIconConnector {
    CLASS(UIDeckWindow_List_UIUnitIcon, Behaviour)

    void Refresh() override;
    void OnClick() override;

    // --- for the tutorial, which points at a new hero
    SceneObject& pseudoButtonTarget() override { return object(); }
    bool Shows(const Unit& unit) const override { return icon()->unit == &unit; }
};

class UIDeckWindow : public UIWindow {
    CLASS(UIDeckWindow, UIWindow)
    FIELDS_OF(Super, deckSelectButton, deckSlot, deckPowerLabel, deckEmptyWarning, rosterFilter, rosterSortButtonLabel,
              rosterGrid, rosterEmptyNotice, unitWindowMenuData, unitQuickMenu, unitSetButton_SET, unitSetButton_UNSET,
              unitSetButton_OCCUPIED)
    HANDLERS(OnClick_DeckSelectButton, OnClick_EmptySlot, OnClick_RosterFilterButton, OnClick_RosterSortButton,
             OnClick_RosterLevelUpButton, OnClick_QuickMenu_DetailButton, OnClick_QuickMenu_SetButton,
             OnClick_QuickMenu_UnsetButton, OnClick_QuickMenu_CloseButton)

    static constexpr const char* SPRITE_FORMAT_DECK_SELECT_BUTTON_ON = "UI_Control_Check0_Radio_B_Checked";
    static constexpr const char* SPRITE_FORMAT_DECK_SELECT_BUTTON_OFF = "UI_Control_Check0_Radio_B_Default";

    std::vector<Ref<SceneObject>> deckSelectButton; // one for each deck
    // One for each slot, with a button and the animator states "Shake" and "Idle".
    std::vector<Ref<SceneObject>> deckSlot;
    Ref<Label> deckPowerLabel;
    Ref<SceneObject> deckEmptyWarning;
    Ref<Filter> rosterFilter;
    Ref<Label> rosterSortButtonLabel;
    Ref<Grid> rosterGrid;
    Ref<SceneObject> rosterEmptyNotice; // visible while the player has no hero of the chosen force
    Ref<MenuData> unitWindowMenuData;
    Ref<SceneObject> unitQuickMenu; // the small menu; its child "Frame/Unit Frame" contains the selected hero's icon
    Ref<Button> unitSetButton_SET, unitSetButton_UNSET, unitSetButton_OCCUPIED;

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;
    void OnDisableSubRoutine() override;

    // --- handlers for taps
    void OnClick_DeckSelectButton();
    void OnClick_EmptySlot();
    void OnClick_ForceBuffIcon(); // logs the force buff with the button's name; no template uses this
    void OnClick_DeckUnitIcon(Unit* unit);
    void OnClick_RosterUnitIcon(Unit* unit);
    void OnClick_RosterFilterButton();
    void OnClick_RosterSortButton();
    void OnClick_RosterLevelUpButton();
    void OnClick_QuickMenu_DetailButton();
    void OnClick_QuickMenu_SetButton();
    void OnClick_QuickMenu_UnsetButton();
    void OnClick_QuickMenu_OccupiedButton(); // for heroes in another deck; its button is never shown
    void OnClick_QuickMenu_CloseButton();

private:
    // --- the deck
    void ListenToDecks();
    void RefreshDeck();
    void ShowDeck(Deck& deck);
    void RefreshUnitIncludingDeck();
    void RefreshUnitExcludingDeck();

    // --- the roster (ui_deck_window_roster.cpp)
    friend class UIDeckWindow_List_UIUnitIcon;
    void ListenToRoster();
    void BuildRoster();
    void UpdateRoster();
    void RefreshRoster();
    void SortRoster();
    void ShowFilteredRoster();

    // --- the selected hero
    void ListenToSelection();
    void OpenUnitQuickMenu(Unit& unit);
    void ShowFinger(); // points at the button for the hero's page if the advice names this hero
    void ShowSelection();
    void ResetWorkingData();

    Ref<Context> workingContext;
    Ref<Deck> workingDeck;
    int workingDeckSlotIndex = -1; // the selected slot; -1 if there is none
    Ref<Unit> workingUnit;         // the selected hero
    DeckSlotIcons<UIUnitIcon> slots;
    IconList<UIDeckWindow_List_UIUnitIcon> roster;
    UnitForceName workingUnitForceFilter = UnitForceName::All; // the roster only shows heroes of this force
};

// Handles taps on the icon of a hero in the deck.
class UIDeckWindow_Slot_UIUnitIcon : public Behaviour {
    CLASS(UIDeckWindow_Slot_UIUnitIcon, Behaviour)

    void OnClick() override;
};
