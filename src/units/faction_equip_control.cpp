/*
 * Manages the items that a faction wears, in decks of slots. The snapshot holds the truth: each
 * slot reads and writes its item's SID there, and caches only the pointer to the item. A request
 * event passes a validator and, for items, a condition, before its confirm handler changes a slot
 * or the current deck. Only the current deck's items affect the faction and its units, so a change
 * to another deck is recorded and reported without applying effects. Create() has to run before
 * decks are used, because it builds them from the snapshot.
 */
#include "events/events.h"
#include "items/item.h"
#include "units/unit_faction.h"
#include "units/unit_table.h"

// --- FactionEquipControlDeckSlot

const std::string& FactionEquipControlDeckSlot::SID() const
{
    return deck.faction.snapshot->equip[deck.index].slot[index];
}

void FactionEquipControlDeckSlot::SetSID(std::string SID)
{
    deck.faction.snapshot->equip[deck.index].slot[index] = std::move(SID);
    // Drops the cached item, so that the next value() looks up the new SID.
    _value = nullptr;
}

Item* FactionEquipControlDeckSlot::value() const
{
    // Looks the item up on first use, and again once the cached one is disposed.
    if ((!_value || _value->isDisposed()) && !SID().empty()) _value = Item::Find(SID());
    return _value;
}

// Empties the slot first and then fills it, and reports each step with its own event. With
// `nullptr`, it only empties the slot.
void FactionEquipControlDeckSlot::SetValue(Item* item, bool save)
{
    // Has to be read before SetSID, which clears both the SID and the cached pointer.
    Item* old = value();
    const bool isWorn = deck.faction.equip.currentDeck() == &deck;
    // Setting the same item again skips both TakeOff and PutOn, so its effects aren't applied
    // twice, but the equip event is still reported.
    if (old && old != item) {
        SetSID({});
        if (isWorn) deck.faction.equip.TakeOff(*old);
        Events::FactionUnequipItemDone.Report(&deck.faction, deck.index, index, old);
        if (save) deck.faction.SetDirty();
    }
    if (!item) return;
    // A deck holds an item only once. Moving an item from slot 2 to slot 0 empties slot 2 first,
    // which also takes off its effects. This has to come before SetSID: afterwards the search
    // would stop at slot 0, and slot 2 would keep the item.
    if (const int place = deck.GetSlotIndexOf(*item); place >= 0 && place != index)
        deck.GetSlot(place)->SetValue(nullptr, save);
    SetSID(item->SID());
    if (isWorn && old != item) deck.faction.equip.PutOn(*item);
    Events::FactionEquipItemDone.Report(&deck.faction, deck.index, index, item);
    if (save) deck.faction.SetDirty();
}

std::string FactionEquipControlDeckSlot::ToString() const
{
    return FormatText("[{0}] {1}", index, value() ? value()->SID() : "");
}

// --- FactionEquipControlDeck

FactionEquipControlDeck::FactionEquipControlDeck(UnitFaction& faction, int index) : faction(faction), index(index)
{
    const auto size = static_cast<int>(faction.snapshot->equip[index].slot.size());
    for (int slot = 0; slot < size; ++slot)
        slotList.push_back(std::make_unique<FactionEquipControlDeckSlot>(*this, slot));
    // Every deck listens to the same requests, and the validators pick out the deck that is meant.
    // The handlers are bound to this address, so a deck must not move; deckList therefore holds
    // pointers.
    faction.Listen(Events::FactionEquipItemRequest,
                   {.validator = Bind<&FactionEquipControlDeck::CheckEquippingDeck>(this),
                    .condition = Bind<&FactionEquipControlDeck::CheckEquippingItem>(this),
                    .confirm = Bind<&FactionEquipControlDeck::EquipRequestedItem>(this)});
    faction.Listen(Events::FactionUnequipItemRequest,
                   {.validator = Bind<&FactionEquipControlDeck::CheckUnequippingDeck>(this),
                    .condition = Bind<&FactionEquipControlDeck::CheckUnequippingItem>(this),
                    .confirm = Bind<&FactionEquipControlDeck::UnequipRequestedItem>(this)});
}

FactionEquipControlDeckSlot* FactionEquipControlDeck::GetSlot(int slotIndex) const
{
    // Accepts any index, including the -1 that GetSlotIndexOf returns for a missing item.
    return slotIndex >= 0 && slotIndex < std::ssize(slotList) ? slotList[slotIndex].get() : nullptr;
}

int FactionEquipControlDeck::GetSlotIndexOf(const Item& item) const
{
    // Compares SIDs, so no item has to be looked up.
    for (const auto& slot : slotList)
        if (slot->SID() == item.SID()) return slot->index;
    return -1;
}

std::vector<Item*> FactionEquipControlDeck::items() const
{
    std::vector<Item*> items;
    // Empty slots are left out, so a position in the result isn't a slot index.
    for (const auto& slot : slotList)
        if (Item* item = slot->value()) items.push_back(item);
    return items;
}

bool FactionEquipControlDeck::ItemModelExists(const std::string& model) const
{
    return TableSearch::First(items(), [&](const Item& item) { return item.model() == model; });
}

void FactionEquipControlDeck::ApplyTo(UnitFaction& target) const
{
    // Doesn't ask whether this deck is the current one; that is up to the caller.
    for (const Item* item : items()) ItemExtension::ApplyTo(*item, target);
}
void FactionEquipControlDeck::RemoveFrom(UnitFaction& target) const
{
    for (const Item* item : items()) ItemExtension::RemoveFrom(*item, target);
}
void FactionEquipControlDeck::ApplyTo(Unit& target) const
{
    for (const Item* item : items()) ItemExtension::ApplyTo(*item, target);
}
void FactionEquipControlDeck::RemoveFrom(Unit& target) const
{
    for (const Item* item : items()) ItemExtension::RemoveFrom(*item, target);
}

std::string FactionEquipControlDeck::ToString() const
{
    std::vector<std::string> texts;
    for (const auto& slot : slotList) texts.push_back(slot->ToString());
    return StringArrayExchangeExtension::Join(texts, ", ");
}

bool FactionEquipControlDeck::CheckEquippingDeck()
{
    const TriggerBlackboard& blackboard = Trigger::i->blackboard;
    const UnitFaction* equipping = blackboard.itemEquippingFaction;
    return equipping && CheckFaction(*equipping) && CheckDeck(blackboard.itemEquippingFactionDeckIndex);
}
bool FactionEquipControlDeck::CheckEquippingItem()
{
    const TriggerBlackboard& blackboard = Trigger::i->blackboard;
    // Also proves that the slot exists, which EquipRequestedItem relies on when it uses the
    // pointer unchecked. An item that this deck already has is refused.
    return blackboard.equippingFactionItem && !ItemExists(*blackboard.equippingFactionItem) &&
           GetSlot(blackboard.itemEquippingFactionSlotIndex);
}
void FactionEquipControlDeck::EquipRequestedItem()
{
    const TriggerBlackboard& blackboard = Trigger::i->blackboard;
    GetSlot(blackboard.itemEquippingFactionSlotIndex)->SetValue(blackboard.equippingFactionItem);
}

bool FactionEquipControlDeck::CheckUnequippingDeck()
{
    const TriggerBlackboard& blackboard = Trigger::i->blackboard;
    const UnitFaction* unequipping = blackboard.itemUnequippingFaction;
    return unequipping && CheckFaction(*unequipping) && CheckDeck(blackboard.itemUnequippingFactionDeckIndex);
}
bool FactionEquipControlDeck::CheckUnequippingItem()
{
    const TriggerBlackboard& blackboard = Trigger::i->blackboard;
    return blackboard.unequippingFactionItem && ItemExists(*blackboard.unequippingFactionItem) &&
           GetSlot(blackboard.itemUnequippingFactionSlotIndex);
}
void FactionEquipControlDeck::UnequipRequestedItem()
{
    // CheckUnequippingItem has made sure of the slot.
    GetSlot(Trigger::i->blackboard.itemUnequippingFactionSlotIndex)->SetValue(nullptr);
}

// --- FactionEquipControl

void FactionEquipControl::Create()
{
    // One deck for each entry in the save.
    const auto count = static_cast<int>(faction.snapshot->equip.size());
    for (int index = 0; index < count; ++index)
        deckList.push_back(std::make_unique<FactionEquipControlDeck>(faction, index));
    if (!CheckDeck(currentDeckIndex())) faction.snapshot->deckIndex = 0; // the save is damaged
    faction.Listen(Events::FactionEquipDeckFocusRequest,
                   {.validator = Bind<&FactionEquipControl::CheckFocusingFactionEquipDeck>(this),
                    .confirm = Bind<&FactionEquipControl::UpdateFocusingFactionEquipDeck>(this)});
    faction.Listen(Events::FactionEquipDeckBlurRequest,
                   {.validator = Bind<&FactionEquipControl::CheckBlurringFactionEquipDeck>(this),
                    .confirm = Bind<&FactionEquipControl::UpdateBlurringFactionEquipDeck>(this)});
}

// Without a unit table the result is empty, and PutOn and TakeOff then change only the faction.
static std::vector<Unit*> UnitsOf(const UnitFaction& faction)
{
    const auto isOfSide = [&](const Unit& unit) { return unit.attribute.faction() == faction.name(); };
    return UnitTable::i ? UnitTable::i->FindInstances(isOfSide) : std::vector<Unit*>();
}

void FactionEquipControl::PutOn(const Item& item) const
{
    ItemExtension::ApplyTo(item, faction);
    // Reaches only the units that are in the table at this moment.
    for (Unit* unit : UnitsOf(faction)) ItemExtension::ApplyTo(item, *unit);
}

void FactionEquipControl::TakeOff(const Item& item) const
{
    // Mirrors PutOn: the effects have to leave the same two places, the faction and its units.
    ItemExtension::RemoveFrom(item, faction);
    for (Unit* unit : UnitsOf(faction)) ItemExtension::RemoveFrom(item, *unit);
}

int FactionEquipControl::currentDeckIndex() const
{
    return faction.snapshot->deckIndex;
}

void FactionEquipControl::SetCurrentDeckIndex(int value, bool save)
{
    // Without this check, choosing the current deck again would take its items off and on and
    // report a change.
    if (value == currentDeckIndex() || !CheckDeck(value)) return;
    // currentDeck() depends on the saved index, so the old items have to come off before the index
    // changes, and the new ones go on after it. Going from deck 0 to 2 takes off the items of deck
    // 0, reports the blur of 0, stores 2, puts on the items of deck 2 and reports the focus of 2.
    for (const Item* item : currentDeck()->items()) TakeOff(*item);
    Events::FactionEquipDeckBlurDone.Report(&faction, currentDeckIndex());

    faction.snapshot->deckIndex = value;
    for (const Item* item : currentDeck()->items()) PutOn(*item);
    Events::FactionEquipDeckFocusDone.Report(&faction, value);
    if (save) faction.SetDirty();
}

FactionEquipControlDeck* FactionEquipControl::GetDeck(int deckIndex) const
{
    return deckIndex >= 0 && deckIndex < std::ssize(deckList) ? deckList[deckIndex].get() : nullptr;
}

bool FactionEquipControl::ItemExists(const Item& item) const
{
    return TableSearch::First(deckList, [&](const FactionEquipControlDeck& deck) { return deck.ItemExists(item); });
}

void FactionEquipControl::Unequip(const Item& item)
{
    // Several decks can hold the same item, so all are searched. Where it's missing, GetSlot(-1)
    // returns `nullptr` and the deck is skipped.
    for (const auto& deck : deckList)
        if (auto* slot = deck->GetSlot(deck->GetSlotIndexOf(item))) slot->SetValue(nullptr);
}

// Deck 0 with the item a1 in slot 0 and an empty slot 1 gives "[Deck:0] => [0] a1, [1] ".
std::string FactionEquipControl::ToString() const
{
    std::vector<std::string> texts;
    for (const auto& deck : deckList) texts.push_back(FormatText("[Deck:{0}] => {1}", deck->index, deck->ToString()));
    return StringArrayExchangeExtension::Join(texts, ", ");
}

bool FactionEquipControl::CheckFocusingFactionEquipDeck()
{
    const int index = Trigger::i->blackboard.focusingFactionDeckIndex;
    // Refuses the current deck, which needs no change.
    return CheckDeck(index) && index != currentDeckIndex();
}
void FactionEquipControl::UpdateFocusingFactionEquipDeck()
{
    SetCurrentDeckIndex(Trigger::i->blackboard.focusingFactionDeckIndex);
}

// Returns whether the player can leave the requested deck: it must be the current one. Deck 0 can't be left, because it
// is the deck that becomes current instead.
bool FactionEquipControl::CheckBlurringFactionEquipDeck()
{
    const int index = Trigger::i->blackboard.blurringFactionDeckIndex;
    return CheckDeck(index) && index == currentDeckIndex() && index != 0;
}
void FactionEquipControl::UpdateBlurringFactionEquipDeck()
{
    // Leaving a deck is a switch to deck 0, so it reports both a blur and a focus.
    SetCurrentDeckIndex(0);
}
