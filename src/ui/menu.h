// One screen or feature of the lobby that the player can unlock, and the table of all of them.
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

// A menu is open exactly while its window is there and active. Always of one of its kinds, such as
// DefaultMenu.
class Menu : public ReservedInstance<MenuSnapshot, MenuReference, MenuTable> {
public:
    using ReservedInstance::ReservedInstance;

    Ref<MenuData> data; // the asset

    const std::string& name() const { return reference->name; }
    bool isUnlocked() const { return (data && data->isAlwaysUnlocked) || snapshot->isUnlocked; }

    // Saved with the menu, for whoever has a use for them.
    bool state() const { return snapshot->state; }
    std::uint64_t count() const { return snapshot->count; }
    void SetState(bool value) { snapshot->state = value; }
    void SetCount(std::uint64_t value) { snapshot->count = value; }
    // Saves it, and marks it as new when it has been unlocked.
    virtual void SetUnlock(bool value);

    bool isActivated() const;
    // A main menu hides the advertisement while it is open.
    void Open(bool isMainMenu);
    // With the menus that belong to it.
    void Close();
    void CloseThis();
    // Only the first time: tells the player of a new difficulty, and everybody by "MenuUnlock".
    void Unlock();

private:
    bool isMainMenuOpen = false, isOpening = false, isCircleTold = false;
};

class DefaultMenu : public Menu {
public:
    DefaultMenu(MenuReference* reference, std::shared_ptr<MenuSnapshot> snapshot) : Menu(reference, std::move(snapshot))
    {}
};

// Its rows come from the assets that it lists, not from a text.
class MenuTable : public ReservedDatabase<MenuTable, Menu, MenuSnapshot, MenuReference> {
    CLASS(MenuTable, Database)
    FIELDS(menuDataList, spotDataPartList)

    std::vector<Ref<MenuData>> menuDataList;
    std::vector<SpotDataPartList> spotDataPartList;
    std::vector<Ref<SpotData>> spotDataList; // the spots of all parts, made when the table loads

    static Menu* FindMenu(const std::string& name); // none before the table is loaded, or without such a menu
    // None where the map has no such spot.
    SpotData* FindSpot(ContextName context, StageQuality quality, int idx) const;

    bool usePostprocessInstanceList() const override { return true; }
    Coroutine PostprocessInstanceList() override; // each menu gets its asset

protected:
    SchemeList ReadRows() override;
    Menu& GetInstanceToAllocate(MenuReference& reference, std::shared_ptr<MenuSnapshot> snapshot) override;
};
