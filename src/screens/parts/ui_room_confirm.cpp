/*
 * Fills the question about a full storage and carries out the player's choice. Initialize() keeps
 * the storage and picks the two menus that belong to it, and the click handlers use both later, so
 * it has to run before them.
 */
#include "screens/parts/ui_room_confirm.h"

#include "account/storages.h"
#include "common/translation.h"
#include "ui/ui.h"

#include <algorithm>

DEFINE_CLASS(UIRoomConfirm)

bool UIRoomConfirm::Initialize(const Storage& full, int places)
{
    store = &full;
    const bool isRoster = store == &Storage::roster;
    salvageMenus =
        isRoster ? std::vector<Ref<Menu>>{MenuTable::FindMenu("Altar"), MenuTable::FindMenu("AltarSalvage")}
                 : std::vector<Ref<Menu>>{MenuTable::FindMenu("Inventory"), MenuTable::FindMenu("InventoryEquipTab")};
    // Both menus must exist and be unlocked. OnClick_Spare() relies on this and opens them without
    // checking for null.
    const bool canSalvage =
        std::ranges::all_of(salvageMenus, [](const auto& menu) { return menu && menu->isUnlocked(); });
    title->text = Translation::Get(FormatText("Account_{0}_NoRoom", store->name));
    // A storage can hold more than its limit: with limit 100 and size 103, the text says 0 free
    // places instead of -3.
    description->text = Translation::Get("Storage_Places_FORMAT", std::max(store->limit() - store->size(), 0), places);
    spareLabel->text = Translation::Get(isRoster ? "Menu_AltarSalvage" : "Inventory_Salvage");
    spareButton->SetActive(canSalvage);
    growButton->SetActive(!store->isMaxLevel());
    return canSalvage || !store->isMaxLevel();
}

void UIRoomConfirm::OnClick_Spare()
{
    OnClick_Close();
    for (const Ref<Menu>& menu : salvageMenus) menu->Open(false);
}

void UIRoomConfirm::OnClick_Grow()
{
    OnClick_Close();
    store->RequestLevelUp();
}

void UIRoomConfirm::OnClick_Close()
{
    UI::CloseUI(className);
}
