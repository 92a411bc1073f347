// The window of the bag, with all chests. A tap opens a chest, whose content then takes its place until the window is
// opened again.
#pragma once

#include "account/chest_content.h"
#include "core/item_enums.h"
#include "engine/widgets/arrange.h"
#include "engine/widgets/sprite.h"
#include "events/events.h"
#include "screens/parts/account_counters.h"
#include "ui/ui_division.h"
#include "ui/widgets/loop_value_button.h"

#include <string>
#include <vector>

class Chest;
class UIBagWindow_List_UIChestIcon;

class UIBagWindow : public UIWindow {
    CLASS(UIBagWindow, UIWindow)
    FIELDS_OF(Super, chestIconGrid, OpenAllButton, emptyNotice)
    HANDLERS(OnClick_OpenAllChest, OnClick_PurchaseContainer)

    Ref<Grid> chestIconGrid;
    Ref<Button> OpenAllButton;                                    // shown while there are at least two chests to open
    Ref<SceneObject> emptyNotice;                                 // shown while there are no chests
    std::vector<Ref<UIBagWindow_List_UIChestIcon>> chestIconList; // all slots created so far, even empty ones

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;
    void OnDisableSubRoutine() override;

    void RefreshList();
    // Opens the chest. If there is no room for its content, tells the player and returns false.
    bool OnClick_OpenChest(const std::string& chestSID);
    // Plays a video, and then opens the chests in order, up to the first one whose content has no room. If some chests
    // would stay closed, asks the player before the video.
    void OnClick_OpenAllChest();
    void OnClick_PurchaseContainer();

private:
    void AddSlot(const Chest& chest);
    void RefreshGrid(bool toStart);
    void ShowLoot(const Chest& chest);
    std::vector<Chest*> ClosedChests() const;
    void RefreshOpenAll();
    void OpenAll();
    void ChestOpenConfirm();

    friend class UIBagWindow_List_UIChestIcon;
    Coroutine PlayNotices();
    // SIDs of the heroes, and of the items from Rare upwards, that PlayNotices() still has to show.
    std::vector<std::string> newHeroes, newTreasures;
};

class UIChestIcon : public UIInstance {
    CLASS(UIChestIcon, UIInstance)
    FIELDS_OF(Super, chestSprite)

    std::string SID;
    Ref<Chest> chest;
    Ref<Sprite> chestSprite;

    void Initialize(const std::string& identifier) override;
    void Refresh();
};

// A slot of the bag. Its object is hidden unless it shows a chest, or the content of one.
class UIBagWindow_List_UIChestIcon : public Behaviour {
    CLASS(UIBagWindow_List_UIChestIcon, Behaviour)

    // Names for the slot's object. The grid sorts by them, so that hidden slots come last.
    static constexpr const char *ENABLED = "Active - {0}", *DISABLED = "Inactive";

    bool isOpen = false;
    std::string contentSID; // SID of the chest's content, once it is open

    UIChestIcon* icon() const { return object().Get<UIChestIcon>(); }
    const std::string& SID() const { return icon()->SID; }
    void Initialize(const std::string& SID);
    void Deinitialize();
    void ReplaceIcon(ChestContent::Type type, const std::string& contentSID, int amount);
    void OnClick() override;

private:
    SceneObject* ShowContent(ChestContent::Type type, int amount);
};

class UIChestSortButton : public UILoopValueButton<ChestSortMethod> {
    CLASS(UIChestSortButton, UILoopValueButton<ChestSortMethod>)

    std::vector<ChestSortMethod> GetValueArray() override { return EnumValues<ChestSortMethod>(); }
    ChestSortMethod GetDefaultValue() override { return ChestSortMethod::Default; }
};

// Shows how many chests the player has, and how many fit into the bag.
class UIBagSizeCounter : public UIStorageSizeCounter {
    CLASS(UIBagSizeCounter, UIStorageSizeCounter)

protected:
    const Storage& store() const override { return Storage::bag; }
    std::vector<std::string> changes() const override { return {Events::ChestCreate, Events::ChestDestroy}; }
};
