// A button that opens a menu, and closes it if it's open. The button refreshes automatically when the menu is unlocked,
// opened or closed: handlers in the template show the new state, and the menu is marked as read.
#pragma once

#include "engine/handler_list.h"
#include "events/trigger.h"
#include "ui/menu.h"

#include <vector>

class MenuButton : public Behaviour, public ITriggerEventListener {
    CLASS(MenuButton, Behaviour)
    FIELDS_OF(Super, menuData, childMenuDataList, isBannerBtn, isCloseable, activate, deactivate, OnUnlockEvent,
              OnLockEvent, OnExecuteUnlockEvent, OnActivateEvent, OnDeactiveEvent)

    static inline std::vector<MenuButton*> menuButtonList; // all existing buttons, even inactive ones
    static inline int MenuOpenCount = 0;                   // number of open main menus
    static constexpr int BANNER_HEIGHT = 160;

    // Returns the number of the stage whose victory unlocks the menu of this name, or 0. Set by the application.
    static inline int (*FindOpeningStage)(const std::string& name) = [](const std::string&) { return 0; };

    Ref<MenuData> menuData;
    // Menus to open after this one. While the lobby's guide points at the button, the guide decides on them.
    std::vector<Ref<MenuData>> childMenuDataList;
    bool isBannerBtn = false; // opens the menu as a main menu
    bool isCloseable = true;
    // `activate` is shown while the menu is open, and `deactivate` while it's closed.
    std::vector<Ref<SceneObject>> activate, deactivate;
    HandlerList OnUnlockEvent, OnLockEvent;       // each refresh runs one of them
    HandlerList OnExecuteUnlockEvent;             // runs when the menu is unlocked while the button exists
    HandlerList OnActivateEvent, OnDeactiveEvent; // each refresh runs one of them

    static void RefreshAll(const MenuData* data);
    // Returns whether the menu can be opened, and tells the player why if it can't.
    static bool RequireAccess(const Menu& menu);
    void Refresh();

    void OnWake() override;
    void OnDestroy() override;
    void OnClick() override;
};
