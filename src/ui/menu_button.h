// Puts a menu on a button: a tap opens it, or closes it while it is open. The button shows by itself
// whether the menu is locked or open; its template says how. Once shown, the menu is no longer new.
//
//   <Button/><MenuButton menuData="Menus/Shop" activate="Glow"
//                        OnLockEvent="Lock:UIToggleThis.Enable" OnUnlockEvent="Lock:UIToggleThis.Disable"/>
#pragma once

#include "engine/handler_list.h"
#include "events/trigger.h"
#include "ui/menu.h"

#include <vector>

class MenuButton : public Behaviour, public ITriggerEventListener {
    CLASS(MenuButton, Behaviour)
    FIELDS_OF(Super, menuData, childMenuDataList, isBannerBtn, isCloseable, activate, deactivate, OnUnlockEvent,
              OnLockEvent, OnExecuteUnlockEvent, OnActivateEvent, OnDeactiveEvent)

    static inline std::vector<MenuButton*> menuButtonList; // all that are there
    static inline int MenuOpenCount = 0;                   // main menus that are open
    static constexpr int BANNER_HEIGHT = 160;

    // The stage whose victory opens a menu of this name, 0 for none. Whoever rewards victories says so.
    static inline int (*FindOpeningStage)(const std::string& name) = [](const std::string&) { return 0; };

    Ref<MenuData> menuData;
    std::vector<Ref<MenuData>> childMenuDataList; // opened after it
    bool isBannerBtn = false;                     // opens it as a main menu
    bool isCloseable = true;
    std::vector<Ref<SceneObject>> activate, deactivate; // shown while it is open, closed
    HandlerList OnUnlockEvent, OnLockEvent;             // at each refresh
    HandlerList OnExecuteUnlockEvent;                   // when it is unlocked before the player's eyes
    HandlerList OnActivateEvent, OnDeactiveEvent;       // at each refresh

    static void RefreshAll(const MenuData* data);
    // Whether the menu opens; tells the player when it is locked, or not there yet.
    static bool RequireAccess(const Menu& menu);
    void Refresh();

    void OnWake() override;
    void OnDestroy() override;
    void OnClick() override;

private:
    bool CheckUnlockingMenu();
    void ExecuteUnlockEvent() { OnExecuteUnlockEvent.Execute(); }
};
