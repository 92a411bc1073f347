/*
 * Shows one item of the equipment tab and offers the actions for it. Initialize() sets the item
 * and Refresh() draws it; the buttons send requests or hand the item to the deck, and the "Done"
 * events bring the view up to date. While `item` is null, Refresh() does nothing.
 */
#include "screens/inventory/ui_inventory_equip_detail.h"

#include "events/events.h"
#include "screens/inventory/salvage_question.h"
#include "screens/inventory/ui_inventory_equip_deck.h"
#include "screens/parts/show_in.h"
#include "screens/parts/ui_item_detail.h"
#include "units/unit_faction.h"

DEFINE_CLASS(UIInventoryEquipTab_Detail)

void UIInventoryEquipTab_Detail::OnStartSubRoutine()
{
    const auto concerns = [this](const Item& changed) { return isShown(changed); };
    const auto refresh = [this](Item&) { Refresh(); };
    ListenFor(Events::ItemLevelUpDone, concerns, refresh);
    ListenFor(Events::ItemUpgradeDone, concerns, refresh);
    ListenFor(Events::ItemLockDone, concerns, refresh);
    ListenFor(Events::ItemUnlockDone, concerns, refresh);
    // These two aren't filtered by item, so any change of equipment redraws the view, including
    // one that concerns another item.
    for (const char* event : {Events::FactionEquipItemDone.name, Events::FactionUnequipItemDone.name})
        Listen(event, {.confirm = Bind<&UIInventoryEquipTab_Detail::Refresh>(this)});
    ListenFor(Events::ItemDestroyDone, concerns, [this](Item&) { Deinitialize(); });
}

// `item` must be set before Refresh(), which returns early without it.
void UIInventoryEquipTab_Detail::Initialize(Item& shown)
{
    tab()->ResetBuffer();
    tab()->SetSelectionState(&shown);
    item = &shown;
    object().SetActive(true);
    Refresh();
    if (item->isNew()) Events::ItemReadRequest.Ask(item);
}

// Leaves the highlight in the tab alone; OnClick_CloseButton() clears that as well.
void UIInventoryEquipTab_Detail::Deinitialize()
{
    item = nullptr;
    object().SetActive(false);
}

void UIInventoryEquipTab_Detail::Refresh()
{
    if (!item) return;
    if (lockButton) lockButton->SetValueQuietly(item->isLocked());
    ShowIn<UIItemDetail>(*detailFrame, item->SID());
    const auto* worn = tab()->deck->control();
    // Without a deck the item counts as not worn, and the buttons for the list are shown.
    const bool isWorn = worn && worn->ItemExists(*item);
    deckButtonGrid->SetActive(isWorn);
    listButtonGrid->SetActive(!isWorn);
    // This changes only the look: a tap on the grey button still reaches SalvageIfConfirmed().
    if (salvageButton)
        salvageButton->SetNormalSprite(item->CanBeSalvaged() ? "UI_Control_Button_Red" : UI::SPRITE_FORMAT_BUTTON_OFF);
}

void UIInventoryEquipTab_Detail::OnClick_CloseButton()
{
    tab()->SetSelectionState(nullptr);
    Deinitialize();
}

void UIInventoryEquipTab_Detail::OnClick_LockButton()
{
    if (!item || !Toggle::current) return;
    (Toggle::current->Value() ? Events::ItemLockRequest : Events::ItemUnlockRequest).Ask(item);
}

void UIInventoryEquipTab_Detail::OnClick_SalvageButton()
{
    if (item) SalvageIfConfirmed(*item);
}

void UIInventoryEquipTab_Detail::OnClick_EquipButton()
{
    // Deinitialize() clears `item`, so it is copied first.
    Item* picked = item;
    Deinitialize();
    if (picked) tab()->deck->Wear(*picked);
}

void UIInventoryEquipTab_Detail::OnClick_UnequipButton()
{
    FactionEquipControlDeck* worn = tab()->deck->control();
    if (!item || !worn) return;
    // The request needs `item` and its slot, so the view is closed afterwards.
    Events::FactionUnequipItemRequest.Ask(&worn->faction, worn->index, worn->GetSlotIndexOf(*item), item);
    OnClick_CloseButton();
}
