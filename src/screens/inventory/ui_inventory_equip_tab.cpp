#include "screens/inventory/ui_inventory_equip_tab.h"

#include "account/account.h"
#include "account/asset.h"
#include "common/translation.h"
#include "core/format.h"
#include "core/ordered_map.h"
#include "items/item.h"
#include "items/item_table.h"
#include "platform/widgets/tween.h"
#include "screens/parts/saved_order.h"
#include "screens/parts/show_in.h"
#include "screens/parts/ui_item_detail.h"
#include "stages/deck.h"
#include "ui/ui_notice.h"
#include "units/salvage_refund.h"
#include "units/unit_faction.h"

#include <algorithm>

DEFINE_CLASS(UIInventoryEquipTab)
DEFINE_CLASS(UIInventoryEquipTab_Module)
DEFINE_CLASS(UIInventoryEquipTab_Slot_UIItemIcon)
DEFINE_CLASS(UIInventoryEquipTab_Slot_Placeholder)
DEFINE_CLASS(UIInventoryEquipTab_Deck)
DEFINE_CLASS(UIInventoryEquipTab_List_UIItemIcon)
DEFINE_CLASS(UIInventoryEquipTab_List)
DEFINE_CLASS(UIInventoryEquipTab_Detail)

static constexpr SavedOrder itemOrder{&Account::inventoryEquipSortMethod, "ChangeInventorySortMethod",
                                      &TriggerBlackboard::inventorySortMethod};

static void Ask(Item& item, Ref<Item> TriggerBlackboard::*field, const char* request)
{
    Trigger::i->blackboard.*field = &item;
    Trigger::i->Report(request);
}

void UIInventoryEquipTab::SetSelectionState(const Item* item)
{
    deck->SetSelectionState(item);
    list->SetSelectionState(item);
}

void UIInventoryEquipTab::ResetBuffer()
{
    deck->SetItemBuffer(nullptr);
    list->SetSlotBuffer(-1);
}

// --- a place

FactionEquipControlDeckSlot* UIInventoryEquipTab_Slot_Placeholder::control() const
{
    const auto* deck = object().GetAbove<UIInventoryEquipTab_Deck>();
    return deck && deck->control() ? deck->control()->GetSlot(index) : nullptr;
}

ItemCategory UIInventoryEquipTab_Slot_Placeholder::category() const
{
    return ItemExtension::ToItemSlotCategory(index);
}

UIItemIcon* UIInventoryEquipTab_Slot_Placeholder::icon() const
{
    const auto icons = object().GetAllBelow<UIItemIcon>(true);
    return icons.empty() ? nullptr : icons.front();
}

void UIInventoryEquipTab_Slot_Placeholder::Refresh()
{
    const Item* item = control() ? control()->value() : nullptr;
    if (plusMark) plusMark->SetActive(!item);
    if (slotTypeIcon) slotTypeIcon->sprite = FormatText("UI_Enum_ItemCategory_{0}", category());
    UIItemIcon* shown = icon();
    if (item && !shown && (shown = UIItemIcon::Create(object())))
        shown->object().Add<UIInventoryEquipTab_Slot_UIItemIcon>();
    if (!shown) return;
    if (!item) return shown->Deinitialize();
    shown->Initialize(item->SID());
    shown->HideMarks();
}

void UIInventoryEquipTab_Slot_Placeholder::SetShaking(bool value)
{
    if (animator) animator->Play(value ? "Shake" : "Idle");
    if (SceneObject* light = object().Child("Invitation")) light->SetActive(value);
}

void UIInventoryEquipTab_Slot_UIItemIcon::OnClick()
{
    if (auto* deck = screen()) deck->OnClick_SlotItem(*this);
}

// --- what is worn

void UIInventoryEquipTab_Deck::OnStartSubRoutine()
{
    const auto refresh = Bind<&UIInventoryEquipTab_Deck::Refresh>(this);
    const auto isShown = [this](int TriggerBlackboard::*index) {
        return Operation<bool()>(
            this, [this, index] { return control() && Trigger::i->blackboard.*index == control()->index; });
    };
    Listen("DeckDisableDone", {.validator = isShown(&TriggerBlackboard::blurringFactionDeckIndex), .confirm = refresh});
    Listen("DeckEnableDone", {.validator = isShown(&TriggerBlackboard::focusingFactionDeckIndex), .confirm = refresh});
    Listen("FactionEquipItemDone",
           {.validator = isShown(&TriggerBlackboard::itemEquippingFactionDeckIndex), .confirm = refresh});
    Listen("FactionUnequipItemDone",
           {.validator = isShown(&TriggerBlackboard::itemUnequippingFactionDeckIndex), .confirm = refresh});
}

FactionEquipControlDeck* UIInventoryEquipTab_Deck::control() const
{
    const UnitFaction* player = UnitFactionTable::Find(UnitFactionName::Player);
    return player ? player->equip.currentDeck() : nullptr;
}

std::vector<UIInventoryEquipTab_Slot_Placeholder*> UIInventoryEquipTab_Deck::placeholders() const
{
    return object().GetAllBelow<UIInventoryEquipTab_Slot_Placeholder>();
}

void UIInventoryEquipTab_Deck::Refresh()
{
    for (auto* place : placeholders()) place->Refresh();
    const Deck* fighting = DeckExtension::ToDeck(ContextName::Scenario, UnitFactionName::Player,
                                                 UnitCategoryName::Combatant, Account::i->scenarioCombatantDeckIndex());
    if (!battleScoreLabel) return;
    const std::string text =
        std::string(battleScoreSpacing, ' ') + ToText(fighting ? DeckExtension::ToBattleScore(*fighting) : 0, "N0");
    auto* change = battleScoreLabel->object().Get<TweenScale>();
    if (change && !battleScoreLabel->text.empty() && battleScoreLabel->text != text) {
        change->ToBeginning();
        change->PlayForward();
    }
    battleScoreLabel->text = text;
}

void UIInventoryEquipTab_Deck::SetItemBuffer(Item* item)
{
    itemBuffer = item;
    for (auto* place : placeholders()) place->SetShaking(item && place->category() == item->category());
}

void UIInventoryEquipTab_Deck::SetSelectionState(const Item* item)
{
    for (auto* place : placeholders())
        if (UIItemIcon* icon = place->icon()) icon->SetSelect(item && icon->SID == item->SID());
}

void UIInventoryEquipTab_Deck::OnClick_EmptySlot()
{
    auto* place = Button::current ? Button::current->object().Get<UIInventoryEquipTab_Slot_Placeholder>() : nullptr;
    if (!place) return;
    if (itemBuffer) return EquipPickedItem(place->index);
    UIInventoryEquipTab_List& list = *tab()->list;
    const bool isPicked = list.slotBuffer == place->index;
    tab()->ResetBuffer();
    if (isPicked) return;
    list.SetFilter(place->category());
    list.SetSlotBuffer(place->index);
    place->SetShaking(true);
}

void UIInventoryEquipTab_Deck::OnClick_SlotItem(UIInventoryEquipTab_Slot_UIItemIcon& slotIcon)
{
    const auto* place = slotIcon.object().GetAbove<UIInventoryEquipTab_Slot_Placeholder>();
    if (itemBuffer) return EquipPickedItem(place->index);
    if (Item* item = slotIcon.icon()->thing()) tab()->detail->Initialize(*item);
}

void UIInventoryEquipTab_Deck::EquipPickedItem(int slotIndex)
{
    const Ref<Item> picked = itemBuffer;
    if (Equip(*picked, slotIndex)) tab()->ResetBuffer();
}

bool UIInventoryEquipTab_Deck::Equip(Item& item, int slotIndex)
{
    if (item.category() != ItemExtension::ToItemSlotCategory(slotIndex)) {
        UIDefaultNotice::Play({Translation::Get("InventoryWindow_EquipTab_Notice_ITEM_CATEGORY_ERROR")});
        return false;
    }
    TriggerBlackboard& blackboard = Trigger::i->blackboard;
    blackboard.itemEquippingFaction = &control()->faction;
    blackboard.itemEquippingFactionDeckIndex = control()->index;
    blackboard.itemEquippingFactionSlotIndex = slotIndex;
    blackboard.equippingFactionItem = &item;
    Trigger::i->Report("FactionEquipItemRequest");
    tab()->SetSelectionState(nullptr);
    return true;
}

// --- what there is

void UIInventoryEquipTab_List::OnStartSubRoutine()
{
    const auto refresh = [this](const Item& item) { RefreshListItem(item); };
    const auto refreshAndShowAll = [this](const Item& item) {
        RefreshListItem(item);
        SetFilter(ItemCategory::All);
    };
    Listen("ChangeInventorySortMethodDone", {.confirm = Bind<&UIInventoryEquipTab_List::SortItemsByMethod>(this)});
    ListenFor("FactionEquipItemDone", &TriggerBlackboard::equippingFactionItem, refreshAndShowAll);
    ListenFor("FactionUnequipItemDone", &TriggerBlackboard::unequippingFactionItem, refreshAndShowAll);
    ListenFor("ItemLevelUpDone", &TriggerBlackboard::levelingItem, refresh);
    ListenFor("ItemUpgradeDone", &TriggerBlackboard::upgradingItem, refresh);
    ListenFor("ItemLockDone", &TriggerBlackboard::lockingItem, refresh);
    ListenFor("ItemUnlockDone", &TriggerBlackboard::unlockingItem, refresh);
    ListenFor("ItemReadDone", &TriggerBlackboard::readingItem, refresh);
    ListenFor("ItemUnreadDone", &TriggerBlackboard::unreadingItem, refresh);
    ListenFor("ItemDestroyDone", &TriggerBlackboard::destroyingItem,
              [this](const Item& item) { RemoveListItem(item); });
}

void UIInventoryEquipTab_List::OnEnableSubRoutine()
{
    if (multiSelectButton) multiSelectButton->SetValue(false);
    if (filter) filter->Clear();
    icons.Build(itemIconGrid, ItemTable::i->FindInstances([](const Item& item) { return !item.isSalvaging; }));
    if (emptyNotice) emptyNotice->SetActive(icons.All().empty());
    SortItemsByMethod();
}

void UIInventoryEquipTab_List::SortItemsByMethod()
{
    tab()->ResetBuffer();
    itemOrder.ShowOn(sortButtonLabel);
    icons.Sort(itemOrder.Names());
}

void UIInventoryEquipTab_List::RefreshListItem(const Item& item)
{
    tab()->ResetBuffer();
    if (auto* entry = icons.Find(item.SID())) entry->Refresh();
}

void UIInventoryEquipTab_List::RemoveListItem(const Item& item)
{
    auto* entry = icons.Find(item.SID());
    if (!entry) return;
    tab()->ResetBuffer();
    Destroy(entry->object());
    OnIconsRemoved();
}

void UIInventoryEquipTab_List::OnIconsRemoved()
{
    if (emptyNotice) emptyNotice->SetActive(icons.All().empty());
    UI::ResetGrid(itemIconGrid, false);
}

void UIInventoryEquipTab_List::SetFilter(ItemCategory category)
{
    if (!filter) return;
    const std::string value = category == ItemCategory::All ? "" : std::string(EnumName(category));
    if (filter->chosen == value) return;
    filter->Choose(value);
    ShowFiltered();
}

void UIInventoryEquipTab_List::ShowFiltered()
{
    SetSelectionState(nullptr);
    icons.ShowOnly([this](const Item& item) { return !filter || filter->Includes(item.category()); });
}

void UIInventoryEquipTab_List::SetSelectionState(const Item* item)
{
    for (auto* entry : icons.All()) entry->icon()->SetSelect(item && entry->icon()->SID == item->SID());
}

void UIInventoryEquipTab_List::OnClick_ListItem(UIInventoryEquipTab_List_UIItemIcon& entry)
{
    Item* item = entry.icon()->thing();
    if (!item) return;
    if (multiSelectButton && multiSelectButton->Value()) return entry.icon()->SetSelect(!entry.isChecked());
    if (slotBuffer < 0) return tab()->detail->Initialize(*item);
    if (!item->isEquiped()) tab()->deck->Equip(*item, slotBuffer);
}

void UIInventoryEquipTab_List::OnClick_FilterItemsButton()
{
    tab()->ResetBuffer();
    ShowFiltered();
}

void UIInventoryEquipTab_List::OnClick_SortItemsButton()
{
    itemOrder.AskForNext();
}

// --- several at once

void UIInventoryEquipTab_List::OnChange_MultiSelectButton()
{
    tab()->ResetBuffer();
    SetSelectionState(nullptr);
}

std::vector<Item*> UIInventoryEquipTab_List::checkedItems() const
{
    std::vector<Item*> items;
    for (auto* entry : icons.All())
        if (Item* item = entry->icon()->thing(); item && entry->isChecked()) items.push_back(item);
    return items;
}

void UIInventoryEquipTab_List::OnClick_SelectAllOfRarityButton()
{
    if (!Button::current) return;
    const std::string& rarity = Button::current->object().name;
    std::vector<UIInventoryEquipTab_List_UIItemIcon*> candidates;
    for (auto* entry : icons.All())
        if (const Item* item = entry->icon()->thing();
            item && entry->object().isActive() && EnumName(item->rarity()) == rarity)
            candidates.push_back(entry);
    const bool areAllChecked = std::ranges::all_of(candidates, &UIInventoryEquipTab_List_UIItemIcon::isChecked);
    for (auto* entry : candidates) entry->icon()->SetSelect(!areAllChecked);
}

void UIInventoryEquipTab_List::OnClick_LockSelectedItemsButton()
{
    const std::vector<Item*> selection = checkedItems();
    if (std::ranges::all_of(selection, &Item::isLocked))
        for (Item* item : selection) Ask(*item, &TriggerBlackboard::unlockingItem, "ItemUnlockRequest");
    else
        for (Item* item : selection) Ask(*item, &TriggerBlackboard::lockingItem, "ItemLockRequest");
}

void UIInventoryEquipTab_List::OnClick_SalvageSelectedItemsButton()
{
    std::vector<Item*> selection = checkedItems();
    std::erase_if(selection, [](const Item* item) { return !item->CanBeSalvaged(); });
    if (selection.empty()) return UIDefaultNotice::Play({"Inventory_NothingToSalvage"});
    OrderedMap<std::string, std::int64_t> total;
    int count = 0;
    for (Item* item : selection) {
        const auto* refund = SalvageRefundTable::Find(SalvageRefundType::Item, ToText(item->rarity()));
        if (!refund) continue;
        for (const AssetReward& reward : refund->asset) total[reward.model] += reward.amount;
        Destroy(icons.Find(item->SID())->object()); // the list is laid out once for all
        item->Dispose();
        ++count;
    }
    OnIconsRemoved();
    Trigger::i->blackboard.itemSalvageCount = count;
    Trigger::i->Report("ItemSalvageCountUpdateRequest");
    UINotice::Message given;
    for (const auto& [model, amount] : total)
        if (Asset* asset = AssetExtension::ToAssetEntity(model)) {
            asset->Add(amount);
            given.insert(given.end(), {model, ToText(amount)});
        }
    if (given.empty()) return;
    UINotice::Play("UIAddAssetNotice", given);
    if (multiSelectButton) multiSelectButton->SetValue(false);
}

bool UIInventoryEquipTab_List_UIItemIcon::isChecked() const
{
    const auto& mark = icon()->selectBackground;
    return mark && mark->object().isActiveSelf();
}

void UIInventoryEquipTab_List_UIItemIcon::Refresh()
{
    ListEntry::Refresh();
    const Item* item = icon()->thing();
    icon()->SetCheck(item && item->isEquiped());
}

void UIInventoryEquipTab_List_UIItemIcon::OnClick()
{
    if (auto* list = screen()) list->OnClick_ListItem(*this);
}

// --- the one that was tapped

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
    if (item->isNew()) Ask(*item, &TriggerBlackboard::readingItem, "ItemReadRequest");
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
        Ask(*item, &TriggerBlackboard::lockingItem, "ItemLockRequest");
    else
        Ask(*item, &TriggerBlackboard::unlockingItem, "ItemUnlockRequest");
}

void UIInventoryEquipTab_Detail::OnClick_SalvageButton()
{
    if (!item) return;
    if (!item->CanBeSalvaged()) return UIDefaultNotice::Play({"Inventory_NothingToSalvage"});
    Ask(*item, &TriggerBlackboard::salvagingItem, "ItemSalvageRequest");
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
