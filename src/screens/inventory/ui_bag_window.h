// The chests in the bag. A tap opens one, and what was in it stands in its place until the bag is opened again.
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
    Ref<Button> OpenAllButton;                                    // shown while there are several to open
    Ref<SceneObject> emptyNotice;                                 // shown while there is nothing
    std::vector<Ref<UIBagWindow_List_UIChestIcon>> chestIconList; // all slots so far, also those without a chest

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;
    void OnDisableSubRoutine() override;

    void RefreshList();
    // False, with a notice, when there is no room for what is in it.
    bool OnClick_OpenChest(const std::string& chestSID);
    // For a watched video, opens the chests in their order, up to the first for whose content there is no room.
    void OnClick_OpenAllChest();
    void OnClick_PurchaseContainer();

private:
    void AddSlot(const Chest& chest);
    void RefreshGrid(bool toStart);
    void ChestLootConfirm();
    std::vector<Chest*> ShutChests() const;
    void RefreshOpenAll();
    void OpenAll();
    void ChestOpenConfirm();

    friend class UIBagWindow_List_UIChestIcon;
    Coroutine Celebrate();
    std::vector<std::string> newHeroes, newTreasures; // out of what is being opened; told together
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

// A place of the bag. Its object shows while it holds a chest or what came out of one.
class UIBagWindow_List_UIChestIcon : public Behaviour {
    CLASS(UIBagWindow_List_UIChestIcon, Behaviour)

    static constexpr const char *ENABLED = "Active - {0}", *DISABLED = "Inactive"; // the grid goes by these names

    bool isOpen = false;
    std::string contentSID; // what came out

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

// How many chests the player has, and how many the bag holds.
class UIBagSizeCounter : public UIStorageSizeCounter {
    CLASS(UIBagSizeCounter, UIStorageSizeCounter)

protected:
    const Storage& store() const override { return Storage::bag; }
    std::vector<std::string> changes() const override { return {Events::ChestCreate, Events::ChestDestroy}; }
};
