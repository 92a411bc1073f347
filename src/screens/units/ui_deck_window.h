// The line-up: which heroes stand in the night's battle, and at which post. Below them lies the roster of all
// fighters that the player owns. A tap on a hero opens a small menu: his page, into the line-up, out of it. To place
// him, choose the post and then the hero, or the hero and then the post.
//
// The window only asks, by events of the bus; decks, units and account answer, and it refreshes on their answers.
#pragma once

#include "engine/widgets/button.h"
#include "screens/parts/icon_list.h"
#include "screens/parts/ui_unit_icon.h"
#include "screens/units/unit_places.h"
#include "ui/cutscenes/ui_tutorial_cutscene_segment.h"
#include "ui/menu_data.h"
#include "ui/ui_division.h"
#include "ui/widgets/filter.h"

#include <vector>

class Context;
class Deck;
class UIDeckWindow;

// A unit of the roster.
class UIDeckWindow_List_UIUnitIcon : public ListEntry<UIUnitIcon, UIDeckWindow>, public IUIDeckIconConnector {
    CLASS(UIDeckWindow_List_UIUnitIcon, Behaviour)

    void Refresh() override;
    void OnClick() override;

    // The tutorial points at the newest one.
    SceneObject& pseudoButtonTarget() override { return object(); }
    bool Shows(const Unit& unit) const override { return icon()->unit == &unit; }
};

class UIDeckWindow : public UIWindow {
    CLASS(UIDeckWindow, UIWindow)
    FIELDS_OF(Super, deckSelectButton, deckSlot, deckPowerLabel, deckEmptyWarning, rosterFilter, rosterSortButtonLabel,
              rosterGrid, unitWindowMenuData, unitQuickMenu, unitSetButton_SET, unitSetButton_UNSET,
              unitSetButton_OCCUPIED)
    HANDLERS(OnClick_DeckSelectButton, OnClick_EmptySlot, OnClick_ForceBuffIcon, OnClick_RosterFilterButton,
             OnClick_RosterSortButton, OnClick_RosterLevelUpButton, OnClick_QuickMenu_DetailButton,
             OnClick_QuickMenu_SetButton, OnClick_QuickMenu_UnsetButton, OnClick_QuickMenu_OccupiedButton,
             OnClick_QuickMenu_CloseButton)

    static constexpr const char* SPRITE_FORMAT_DECK_SELECT_BUTTON_ON = "UI_Control_Check0_Radio_B_Checked";
    static constexpr const char* SPRITE_FORMAT_DECK_SELECT_BUTTON_OFF = "UI_Control_Check0_Radio_B_Default";

    std::vector<Ref<SceneObject>> deckSelectButton; // one for each line-up
    std::vector<Ref<SceneObject>> deckSlot; // one for each post, with a button and the states "Shake" and "Idle"
    Ref<Label> deckPowerLabel;
    Ref<SceneObject> deckEmptyWarning;
    Ref<Filter> rosterFilter;
    Ref<Label> rosterSortButtonLabel;
    Ref<Grid> rosterGrid;
    Ref<MenuData> unitWindowMenuData;
    Ref<SceneObject> unitQuickMenu; // with the place "Frame/Unit Frame" for an icon
    Ref<Button> unitSetButton_SET, unitSetButton_UNSET, unitSetButton_OCCUPIED;

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;
    void OnDisableSubRoutine() override;

    // --- what is tapped
    void OnClick_DeckSelectButton();
    void OnClick_EmptySlot();
    void OnClick_ForceBuffIcon(); // for developers: logs the buff that the button is named after
    void OnClick_DeckUnitIcon(Unit* unit);
    void OnClick_RosterUnitIcon(Unit* unit);
    void OnClick_RosterFilterButton();
    void OnClick_RosterSortButton();
    void OnClick_RosterLevelUpButton();
    void OnClick_QuickMenu_DetailButton();
    void OnClick_QuickMenu_SetButton();
    void OnClick_QuickMenu_UnsetButton();
    void OnClick_QuickMenu_OccupiedButton(); // the unit fights in another line-up
    void OnClick_QuickMenu_CloseButton();

private:
    // --- the line-up
    void ListenToDecks();
    bool isOwnDeck(const Deck* deck) const;
    void RefreshDeck();
    void RefreshFocusedDeck();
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

    // --- the chosen unit
    void ListenToSelection();
    void OpenUnitQuickMenu(Unit& unit);
    void ShowSelection();
    void ResetWorkingData();

    Ref<Context> workingContext;
    Ref<Deck> workingDeck;
    int workingDeckSlotIndex = -1; // the chosen post
    Ref<Unit> workingUnit;         // the chosen unit
    UnitPlaces<UIUnitIcon> places;
    IconList<UIDeckWindow_List_UIUnitIcon> roster;
    UnitForceName workingUnitForceFilter = UnitForceName::All; // of the roster only these show
};

// A unit at its post.
class UIDeckWindow_Slot_UIUnitIcon : public Behaviour {
    CLASS(UIDeckWindow_Slot_UIUnitIcon, Behaviour)

    void OnClick() override;
};
