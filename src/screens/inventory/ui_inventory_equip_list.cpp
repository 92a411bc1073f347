/*
 * Keeps a grid of item icons in step with the item table and turns taps into choices, ticks and
 * requests. The grid is built when the list is enabled; later, events refresh or remove single
 * entries, and closing a window brings in new ones. There is no separate record of ticked items: a
 * tick is the active selection mark of an icon, and the lock and salvage buttons collect the
 * marked items afresh at each click. ShowTicks() derives the rarity buttons' check marks and the
 * salvage label from the same marks.
 */
#include "screens/inventory/ui_inventory_equip_list.h"

#include "common/translation.h"
#include "core/format.h"
#include "events/events.h"
#include "items/item_table.h"
#include "screens/inventory/salvage_question.h"
#include "screens/inventory/ui_inventory_equip_deck.h"
#include "screens/inventory/ui_inventory_equip_detail.h"
#include "screens/parts/saved_order.h"
#include "ui/ui_notice.h"
#include "units/salvage_refund.h"

#include <algorithm>

DEFINE_CLASS(UIInventoryEquipTab_List_UIItemIcon)
DEFINE_CLASS(UIInventoryEquipTab_List)

static constexpr SavedOrder itemOrder{&Account::inventoryEquipSortMethod, Events::ChangeInventorySortMethodRequest};

// Leaves out items with `isSalvaging` set, so neither a build nor an update of the grid gives them
// an icon.
static std::vector<Item*> FindItems()
{
    return ItemTable::i->FindInstances([](const Item& item) { return !item.isSalvaging; });
}

void UIInventoryEquipTab_List::OnStartSubRoutine()
{
    const auto refresh = [this](const Item& item) { RefreshListItem(item); };
    const auto refreshAndShowAll = [this](const Item& item) {
        RefreshListItem(item);
        SetFilter(ItemCategory::All);
    };
    Listen(Events::ChangeInventorySortMethodDone,
           {.confirm = Bind<&UIInventoryEquipTab_List::SortItemsByMethod>(this)});
    ListenFor(Events::FactionEquipItemDone, refreshAndShowAll);
    ListenFor(Events::FactionUnequipItemDone, refreshAndShowAll);
    ListenFor(Events::ItemLevelUpDone, refresh);
    ListenFor(Events::ItemUpgradeDone, refresh);
    ListenFor(Events::ItemLockDone, refresh);
    ListenFor(Events::ItemUnlockDone, refresh);
    ListenFor(Events::ItemReadDone, refresh);
    ListenFor(Events::ItemUnreadDone, refresh);
    ListenFor(Events::ItemDestroyDone, [this](const Item& item) { RemoveListItem(item); });
    // No listener above reacts to a new item, so items gained in the meantime get their icons when
    // a window closes.
    Listen(Events::WindowClose, {.confirm = Bind<&UIInventoryEquipTab_List::UpdateList>(this)});
}

void UIInventoryEquipTab_List::OnEnableSubRoutine()
{
    if (multiSelectButton) multiSelectButton->SetValue(false);
    if (filter) filter->Clear();
    icons.Build(itemIconGrid, FindItems(), emptyNotice);
    // This also cancels a half-made choice left from the last time, since sorting resets the
    // buffer.
    SortItemsByMethod();
}

void UIInventoryEquipTab_List::UpdateList()
{
    // If Update() reports no change, the filter stays as the player set it.
    if (!icons.Update(FindItems())) return;
    SetFilter(ItemCategory::All); // so that the player sees the new items
    ShowTicks();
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
    ShowTicks();
}

void UIInventoryEquipTab_List::RemoveListItem(const Item& item)
{
    // SalvageSelectedItems() takes its entries out before it disposes of the items, so an item
    // without an entry is normal here and needs no further work.
    auto* entry = icons.Find(item.SID());
    if (!entry) return;
    tab()->ResetBuffer();
    icons.Remove(*entry);
    OnIconsChanged();
}

void UIInventoryEquipTab_List::OnIconsChanged()
{
    icons.Arrange();
    ShowTicks();
}

void UIInventoryEquipTab_List::SetFilter(ItemCategory category)
{
    if (!filter) return;
    const std::string value = category == ItemCategory::All ? "" : std::string(EnumName(category));
    // Choosing the same category again must not reach ShowFiltered(), which would remove all
    // selection marks.
    if (filter->chosen == value) return;
    filter->Choose(value);
    ShowFiltered();
}

void UIInventoryEquipTab_List::ShowFiltered()
{
    icons.ShowOnly([this](const Item& item) { return !filter || filter->Includes(item.category()); });
    // Hidden entries must not stay ticked: checkedItems() doesn't look at visibility, so the
    // player could lock or salvage items that the filter has hidden.
    SetSelectionState(nullptr);
}

// The mark of the chosen item is also the tick of multi-selection, so a call replaces all ticks.
// With `nullptr`, no mark is left.
void UIInventoryEquipTab_List::SetSelectionState(const Item* item)
{
    for (auto* entry : icons.All()) entry->icon()->SetSelect(item && entry->icon()->SID == item->SID());
    ShowTicks();
}

void UIInventoryEquipTab_List::OnClick_ListItem(UIInventoryEquipTab_List_UIItemIcon& entry)
{
    Item* item = entry.icon()->thing();
    if (!item) return;
    if (multiSelectButton && multiSelectButton->Value()) {
        entry.icon()->SetSelect(!entry.isChecked());
        return ShowTicks();
    }
    // With `slotBuffer` at -1, the tap opens the item's panel. With 2, it puts the item into slot
    // 2, unless the item is already equipped; then nothing happens and the slot keeps waiting.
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
    // The list isn't sorted here but in SortItemsByMethod(), once ChangeInventorySortMethodDone
    // arrives.
    itemOrder.AskForNext();
}

// --- several items at once

void UIInventoryEquipTab_List::OnChange_MultiSelectButton()
{
    tab()->ResetBuffer();
    // Without this, an item marked by an ordinary choice would count as ticked as soon as
    // multi-selection starts.
    SetSelectionState(nullptr);
}

std::vector<Item*> UIInventoryEquipTab_List::checkedItems() const
{
    std::vector<Item*> items;
    for (auto* entry : icons.All())
        if (Item* item = entry->icon()->thing(); item && entry->isChecked()) items.push_back(item);
    return items;
}

// If five items are ticked and two of them can't be salvaged, three remain. The label's count and
// the salvage itself both use this result, so they follow the same rule.
std::vector<Item*> UIInventoryEquipTab_List::salvageableItems() const
{
    std::vector<Item*> items = checkedItems();
    std::erase_if(items, [](const Item* item) { return !item->CanBeSalvaged(); });
    return items;
}

// Matches by name: a rarity button must be named exactly like the enum value, or no entry is found
// for it. Entries hidden by the filter don't count.
std::vector<UIInventoryEquipTab_List_UIItemIcon*> UIInventoryEquipTab_List::shownOf(const std::string& rarity) const
{
    std::vector<UIInventoryEquipTab_List_UIItemIcon*> shown;
    for (auto* entry : icons.All())
        if (const Item* item = entry->icon()->thing();
            item && entry->object().isActive() && EnumName(item->rarity()) == rarity)
            shown.push_back(entry);
    return shown;
}

void UIInventoryEquipTab_List::ShowTicks()
{
    if (!multiSelectButton || !multiSelectButton->Value()) return;
    for (const Ref<SceneObject>& button : rarityButtons) {
        const auto shown = shownOf(button->name);
        // all_of() is true for an empty range, so a rarity without visible items needs the extra
        // test to stay unchecked. With three visible items and two ticked, the check is off as
        // well.
        button->Child("Check")->SetActive(!shown.empty() &&
                                          std::ranges::all_of(shown, &UIInventoryEquipTab_List_UIItemIcon::isChecked));
    }
    if (!salvageLabel) return;
    const std::size_t count = salvageableItems().size();
    salvageLabel->text =
        count == 0 ? Translation::Get("Inventory_Salvage") : Translation::Get("Inventory_SalvageCount_FORMAT", count);
}

void UIInventoryEquipTab_List::OnClick_SelectAllOfRarityButton()
{
    // All rarity buttons share this handler; the one that was clicked is known only from
    // `Button::current`.
    if (!Button::current) return;
    const auto shown = shownOf(Button::current->object().name);
    const bool areAllChecked = std::ranges::all_of(shown, &UIInventoryEquipTab_List_UIItemIcon::isChecked);
    // A mixed state becomes fully ticked: with one of four ticked, the first click ticks all four
    // and the next one unticks them.
    for (auto* entry : shown) entry->icon()->SetSelect(!areAllChecked);
    ShowTicks();
}

void UIInventoryEquipTab_List::OnClick_LockSelectedItemsButton()
{
    const std::vector<Item*> selection = checkedItems();
    // The request is chosen once, before the loop, so changes reported meanwhile can't switch it
    // halfway. With two locked items and an unlocked one, all three get a lock request.
    const auto& request =
        std::ranges::all_of(selection, &Item::isLocked) ? Events::ItemUnlockRequest : Events::ItemLockRequest;
    for (Item* item : selection) request.Ask(item);
}

void UIInventoryEquipTab_List::OnClick_SalvageSelectedItemsButton()
{
    const std::vector<Item*> selection = salvageableItems();
    if (selection.empty()) return UIDefaultNotice::Play({"Inventory_NothingToSalvage"});
    // max_element() needs at least one item, which the check above ensures. The question names the
    // item of the highest rarity, and the first one if several share it.
    const Item& best = **std::ranges::max_element(selection, {}, &Item::rarity);
    const std::string name = Translation::Get(best.translation().title);
    AskToSalvage(selection.size() == 1 ? Translation::Get("Inventory_Salvage_Confirm", name)
                                       : Translation::Get("Inventory_SalvageSeveral_Confirm", selection.size(), name),
                 Bind<&UIInventoryEquipTab_List::SalvageSelectedItems>(this));
}

void UIInventoryEquipTab_List::SalvageSelectedItems()
{
    SalvageTotal refund;
    int count = 0;
    // Collects the items again, because the selection or the locks may have changed since the
    // question was asked. An item whose refund can't be added is skipped and stays in the list.
    for (Item* item : salvageableItems()) {
        if (!refund.Add(SalvageRefundType::Item, ToText(item->rarity()))) continue;
        icons.Remove(*icons.Find(item->SID())); // otherwise each Dispose() would rearrange the list
        item->Dispose();
        ++count;
    }
    // Arranges the grid once for all removed entries; RemoveListItem() finds no entry for them and
    // so doesn't do it.
    OnIconsChanged();
    Events::ItemSalvageCountUpdateRequest.Ask(count);
    // Pay() must stand first in the condition, or it would be skipped when there is no toggle.
    if (refund.Pay() && multiSelectButton) multiSelectButton->SetValue(false);
}

bool UIInventoryEquipTab_List_UIItemIcon::isChecked() const
{
    // Asks for the mark's own state, which stays the same while the filter hides the whole entry.
    const auto& mark = icon()->selectBackground;
    return mark && mark->object().isActiveSelf();
}

void UIInventoryEquipTab_List_UIItemIcon::Refresh()
{
    ListEntry::Refresh();
    const Item* item = icon()->thing();
    // This check means "equipped". The tick that isChecked() reads is the selection mark instead.
    icon()->SetCheck(item && item->isEquiped());
}

void UIInventoryEquipTab_List_UIItemIcon::OnClick()
{
    if (auto* list = screen()) list->OnClick_ListItem(*this);
}
