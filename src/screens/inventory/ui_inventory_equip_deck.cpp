/*
 * Draws the equipment slots and turns taps on them into requests to equip. `itemBuffer` decides
 * what a tap means: while it holds an item, the tapped slot receives it; otherwise an empty slot
 * filters the list to its category, and a filled one opens the item's detail. Equip() sends a
 * request and changes no slot itself. The slots and the battle score are redrawn when a "Done"
 * event arrives for the deck in use.
 */
#include "screens/inventory/ui_inventory_equip_deck.h"

#include "account/account.h"
#include "common/translation.h"
#include "core/format.h"
#include "engine/widgets/tween.h"
#include "events/events.h"
#include "items/item.h"
#include "screens/inventory/ui_inventory_equip_detail.h"
#include "screens/inventory/ui_inventory_equip_list.h"
#include "screens/parts/ui_item_detail.h"
#include "screens/parts/video_slots.h"
#include "stages/deck.h"
#include "ui/ui.h"
#include "ui/ui_notice.h"
#include "units/unit_faction.h"

#include <algorithm>

DEFINE_CLASS(UIInventoryEquipTab_Slot_UIItemIcon)
DEFINE_CLASS(UIInventoryEquipTab_Slot_Placeholder)
DEFINE_CLASS(UIInventoryEquipTab_Deck)

// --- a slot

FactionEquipControlDeckSlot* UIInventoryEquipTab_Slot_Placeholder::control() const
{
    // Looked up anew on each call, so the slot follows a change of deck. The result is `nullptr`
    // outside a deck, or while the player has no faction.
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

// Can be called any number of times: the icon is created when the slot first holds an item and
// reused from then on. The component that handles taps is added along with it, so an icon gets it
// just once.
void UIInventoryEquipTab_Slot_Placeholder::Refresh()
{
    const Item* item = control() ? control()->value() : nullptr;
    if (plusMark) plusMark->SetActive(!item);
    if (slotTypeIcon) slotTypeIcon->sprite = FormatText("UI_Enum_ItemCategory_{0}", category());
    UIItemIcon* shown = icon();
    if (item && !shown && (shown = UI::AddInstance<UIItemIcon>(object())))
        shown->object().Add<UIInventoryEquipTab_Slot_UIItemIcon>();
    if (!shown) return;
    if (!item) return shown->Deinitialize();
    // A slot that holds an item can't be locked, so a lock that is still there is opened.
    if (auto* closed = object().GetBelow<LockChange>()) closed->Open();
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

// --- all slots

void UIInventoryEquipTab_Deck::OnStartSubRoutine()
{
    const auto refresh = Bind<&UIInventoryEquipTab_Deck::Refresh>(this);
    // Builds a validator that compares one blackboard field with the index of the deck in use.
    // Both are read when the event fires, not here. If deck 2 is in use and an item was equipped
    // in deck 1, the result is false and nothing is redrawn.
    const auto isShown = [this](int TriggerBlackboard::*index) {
        return Callback<bool()>(
            this, [this, index] { return control() && Trigger::i->blackboard.*index == control()->index; });
    };
    Listen(Events::DeckDisableDone,
           {.validator = isShown(&TriggerBlackboard::blurringFactionDeckIndex), .confirm = refresh});
    Listen(Events::DeckEnableDone,
           {.validator = isShown(&TriggerBlackboard::focusingFactionDeckIndex), .confirm = refresh});
    Listen(Events::FactionEquipItemDone,
           {.validator = isShown(&TriggerBlackboard::itemEquippingFactionDeckIndex), .confirm = refresh});
    Listen(Events::FactionUnequipItemDone,
           {.validator = isShown(&TriggerBlackboard::itemUnequippingFactionDeckIndex), .confirm = refresh});
}

FactionEquipControlDeck* UIInventoryEquipTab_Deck::control() const
{
    const UnitFaction* player = Account::i->faction();
    return player ? player->equip.currentDeck() : nullptr;
}

std::vector<UIInventoryEquipTab_Slot_Placeholder*> UIInventoryEquipTab_Deck::placeholders() const
{
    return object().GetAllBelow<UIInventoryEquipTab_Slot_Placeholder>();
}

void UIInventoryEquipTab_Deck::Refresh()
{
    for (auto* place : placeholders()) place->Refresh();
    if (!battleScoreLabel) return;
    const Deck* fighting = Account::i->currentScenarioDeck();
    // With a spacing of 6, a score of 950 becomes six spaces followed by "950". Without a scenario
    // deck the score is 0.
    const std::string text =
        std::string(battleScoreSpacing, ' ') + ToText(fighting ? DeckExtension::ToBattleScore(*fighting) : 0, "N0");
    auto* change = battleScoreLabel->object().Get<TweenScale>();
    // The comparison needs the old text, so it comes before the assignment. An empty label is
    // filled without the animation, as is one whose score stays the same.
    if (change && !battleScoreLabel->text.empty() && battleScoreLabel->text != text) change->PlayFromBeginning();
    battleScoreLabel->text = text;
}

// Sets the shaking of all slots, so a new item also stops the slots of the previous one. `nullptr`
// stops them all.
void UIInventoryEquipTab_Deck::SetItemBuffer(Item* item)
{
    itemBuffer = item;
    for (auto* place : placeholders()) place->SetShaking(item && place->category() == item->category());
}

// A single matching slot is used at once, whether or not it already holds an item.
void UIInventoryEquipTab_Deck::Wear(Item& item)
{
    auto places = placeholders();
    std::erase_if(places, [&](const auto* place) { return place->category() != item.category(); });
    if (places.size() == 1) {
        Equip(item, places.front()->index);
        return;
    }
    SetItemBuffer(&item);
    UIDefaultNotice::Play({"Common_TapPlace"});
}

void UIInventoryEquipTab_Deck::SetSelectionState(const Item* item)
{
    for (auto* place : placeholders())
        if (UIItemIcon* icon = place->icon()) icon->SetSelect(item && icon->SID == item->SID());
}

void UIInventoryEquipTab_Deck::OnClick_EmptySlot()
{
    // The handler gets no argument, so the slot is found through the button that was pressed.
    auto* place = Button::current ? Button::current->object().Get<UIInventoryEquipTab_Slot_Placeholder>() : nullptr;
    if (!place) return;
    if (itemBuffer) return EquipPickedItem(place->index);
    UIInventoryEquipTab_List& list = *tab()->list;
    // Must be read before ResetBuffer(), which may change `slotBuffer`. A second tap on slot 3
    // thus only undoes the first, while a tap on slot 4 after slot 3 moves the choice to slot 4.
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
    // If Equip() returns false, the item stays in the buffer and the player can tap another slot.
    if (Equip(*picked, slotIndex)) tab()->ResetBuffer();
}

bool UIInventoryEquipTab_Deck::Equip(Item& item, int slotIndex)
{
    if (item.category() != ItemExtension::ToItemSlotCategory(slotIndex)) {
        UIDefaultNotice::Play({Translation::Get("InventoryWindow_EquipTab_Notice_ITEM_CATEGORY_ERROR")});
        return false;
    }
    // A LockChange below the slot means that it is still locked. After the unlocking, Equip()
    // starts over with all its checks. The item is tested first, since it may be gone by the time
    // the player answers.
    for (const auto* place : placeholders())
        if (auto* closed = place->object().GetBelow<LockChange>(); closed && place->index == slotIndex) {
            closed->UnlockItem({this, [this, picked = Ref<Item>(&item), slotIndex] {
                                    if (picked) Equip(*picked, slotIndex);
                                }});
            return false;
        }
    // A result of true means that the request was sent. The slot shows the item once
    // FactionEquipItemDone arrives.
    Events::FactionEquipItemRequest.Ask(&control()->faction, control()->index, slotIndex, &item);
    tab()->SetSelectionState(nullptr);
    return true;
}
