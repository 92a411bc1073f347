#include "screens/inventory/ui_inventory_equip_tab.h"

#include "common/translation.h"
#include "data/tell.h"
#include "platform/widgets/tween.h"
#include "screens/parts/show_in.h"
#include "screens/parts/ui_item_detail.h"
#include "ui/ui_notice.h"
#include "units/unit_faction.h"

DEFINE_CLASS(UIInventoryEquipTab_Detail)

void UIInventoryEquipTab_Detail::OnStartSubRoutine()
{
    const auto concerns = [this](const Item& changed) { return isShown(changed); };
    const auto refresh = [this](Item&) { Refresh(); };
    ListenFor("ItemLevelUpDone", &TriggerBlackboard::levelingItem, concerns, refresh);
    ListenFor("ItemUpgradeDone", &TriggerBlackboard::upgradingItem, concerns, refresh);
    ListenFor("ItemLockDone", &TriggerBlackboard::lockingItem, concerns, refresh);
    ListenFor("ItemUnlockDone", &TriggerBlackboard::unlockingItem, concerns, refresh);
    ListenFor("ItemDestroyDone", &TriggerBlackboard::destroyingItem, concerns, [this](Item&) { Deinitialize(); });
}

void UIInventoryEquipTab_Detail::Initialize(Item& shown)
{
    tab()->ResetBuffer();
    tab()->SetSelectionState(&shown);
    item = &shown;
    object().SetActive(true);
    Refresh();
    if (item->isNew()) Ask(&TriggerBlackboard::readingItem, *item, "ItemReadRequest");
}

void UIInventoryEquipTab_Detail::Deinitialize()
{
    item = nullptr;
    object().SetActive(false);
}

void UIInventoryEquipTab_Detail::Refresh()
{
    if (!item) return;
    if (itemCategoryIcon)
        itemCategoryIcon->sprite = FormatText("UI_Control_Check1_Enum_ItemCategory_{0}_On", item->category());
    if (lockButton) lockButton->SetValueQuietly(item->isLocked());
    ShowIn<UIItemDetail>(*detailFrame, item->SID());
    const auto* worn = tab()->deck->control();
    const bool isWorn = worn && worn->ItemExists(*item);
    deckButtonGrid->SetActive(isWorn);
    listButtonGrid->SetActive(!isWorn);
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
    if (Toggle::current->Value())
        Ask(&TriggerBlackboard::lockingItem, *item, "ItemLockRequest");
    else
        Ask(&TriggerBlackboard::unlockingItem, *item, "ItemUnlockRequest");
}

void UIInventoryEquipTab_Detail::OnClick_SalvageButton()
{
    if (!item) return;
    if (!item->CanBeSalvaged()) return UIDefaultNotice::Play({"Inventory_NothingToSalvage"});
    Ask(&TriggerBlackboard::salvagingItem, *item, "ItemSalvageRequest");
}

// It stays marked until it has its place.
void UIInventoryEquipTab_Detail::OnClick_EquipButton()
{
    Item* picked = item;
    Deinitialize();
    tab()->deck->SetItemBuffer(picked);
}

void UIInventoryEquipTab_Detail::OnClick_UnequipButton()
{
    FactionEquipControlDeck* worn = tab()->deck->control();
    if (!item || !worn) return;
    TriggerBlackboard& blackboard = Trigger::i->blackboard;
    blackboard.itemUnequippingFaction = &worn->faction;
    blackboard.itemUnequippingFactionDeckIndex = worn->index;
    blackboard.itemUnequippingFactionSlotIndex = worn->GetSlotIndexOf(*item);
    blackboard.unequippingFactionItem = item;
    Trigger::i->Report("FactionUnequipItemRequest");
    OnClick_CloseButton();
}
