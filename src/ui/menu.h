// A menu is a screen or feature of the lobby that the player can unlock. This file has the saved menu and the table of
// all menus; menu_data.h has the asset that describes a menu.
#pragma once

#include "data/tables.h"
#include "ui/menu_data.h"
#include "ui/menu_snapshot.h"

class MenuTable;

class MenuReference : public InstanceReference {
public:
    std::string model, name;
    bool initial_state = false;
    FIELDS(model, name, initial_state)
};

// A menu counts as open as long as its window exists and is active. Create menus as DefaultMenu.
class Menu : public ReservedInstance<MenuSnapshot, MenuReference, MenuTable> {
public:
    using ReservedInstance::ReservedInstance;

    Ref<MenuData> data; // the asset that describes this menu

    const std::string& name() const { return reference->name; }
    bool isUnlocked() const { return (data && data->isAlwaysUnlocked) || snapshot->isUnlocked; }

    // Saved with the menu. The lobby's guide sets the state as soon as the player knows the menu. Nothing uses the
    // count.
    bool state() const { return snapshot->state; }
    std::uint64_t count() const { return snapshot->count; }
    void SetState(bool value) { snapshot->state = value; }
    void SetCount(std::uint64_t value) { snapshot->count = value; }
    // Locks or unlocks the menu and saves that. An unlocked menu is marked as new.
    virtual void SetUnlock(bool value);

    bool isActivated() const;
    // Opens the menu's window, or brings it to the front if another window covers it. Also opens its default children
    // and closes the other tabs of its group. The banner ad is hidden while a main menu is open.
    void Open(bool isMainMenu);
    // Closes the window, together with the child menus that are open. CloseThis() leaves those open.
    void Close();
    void CloseThis();
    // Unlocks the menu and reports "MenuUnlock"; if the menu is the first spot of a difficulty, also tells the player.
    // Has no effect on an unlocked menu.
    void Unlock();

private:
    bool isMainMenuOpen = false, isOpening = false, isCycleLogged = false;
};

class DefaultMenu : public Menu {
public:
    DefaultMenu(MenuReference* reference, std::shared_ptr<MenuSnapshot> snapshot) : Menu(reference, std::move(snapshot))
    {}
};

// The table of all menus. It builds its rows from the assets that it lists, while other tables read an XML file.
class MenuTable : public ReservedDatabase<MenuTable, Menu, MenuSnapshot, MenuReference> {
    CLASS(MenuTable, Database)
    FIELDS(menuDataList, spotDataPartList)

    std::vector<Ref<MenuData>> menuDataList;
    std::vector<SpotDataPartList> spotDataPartList;
    std::vector<Ref<SpotData>> spotDataList; // the spots of all parts, created when the table loads

    static Menu* FindMenu(const std::string& name); // `nullptr` if there is none, or the table isn't loaded
    // Returns `nullptr` if the map has no such spot.
    SpotData* FindSpot(ContextName context, StageQuality quality, int idx) const;

    bool usePostprocessInstanceList() const override { return true; }
    Coroutine PostprocessInstanceList() override; // connects each menu with its asset

protected:
    SchemeList ReadRows() override;
    Menu& GetInstanceToAllocate(MenuReference& reference, std::shared_ptr<MenuSnapshot> snapshot) override;
};
