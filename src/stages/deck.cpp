/*
 * Keeps a deck's units in two parallel lists: the SIDs in the snapshot, which are saved, and the
 * `Ref`s in the slot control, which point at the units themselves. DeckTable adds a snapshot for a
 * definition without one; OnCreate() then turns the SIDs into units. Changes arrive as requests on
 * the bus: the validators check the shared blackboard, the confirm steps call SetSlotUnit(), and
 * that goes through DeactivateUnit() and ActivateUnit(). These two also keep the units' `deckList`
 * in step, so change slots through them.
 */
#include "stages/deck.h"

#include "events/events.h"
#include "units/unit.h"
#include "units/unit_extension.h"
#include "units/unit_recipes.h"
#include "units/unit_table.h"

#include <algorithm>

DEFINE_CLASS(DeckTable)

static constexpr const char* emptySlot = "None";

void DeckReference::SubInitializeData(const InstanceScheme& row)
{
    // These column names differ from the fields, so they are read by hand. `MID` needs the three
    // fields from FIELDS to be filled already.
    count = row["slot_count"];
    initialState = row["initial_state"];
    MID = GetID(context, category, idx);
}

std::string DeckReference::GetID(ContextName context, UnitCategoryName category, int idx)
{
    return FormatText("{0}_{1}_{2}", context, category, idx);
}

static std::shared_ptr<DeckSnapshot> MakeSnapshot(const DeckReference& reference, UnitFactionName faction)
{
    auto snapshot = std::make_shared<DeckSnapshot>(reference);
    snapshot->faction = faction;
    snapshot->context = reference.context;
    snapshot->category = reference.category;
    snapshot->idx = reference.idx;
    snapshot->slot.assign(reference.count, emptySlot);
    snapshot->is_enable = reference.initialState;
    return snapshot;
}

// --- the deck

Deck& Deck::CreateForWave(ContextName context, UnitFactionName faction)
{
    // All phase decks of a context share one definition, which only sets the number of slots.
    static std::array<DeckReference, EnumList<ContextName>().size()> references;
    // The array is static because the decks keep a pointer to their definition. `initialState`
    // stays false here, so a phase deck starts disabled.
    DeckReference& reference = references[static_cast<int>(context)];
    reference.context = context;
    reference.count = slotsOfWave;
    return CreateInstance<Deck>(&reference, MakeSnapshot(reference, faction));
}

Deck::Deck(DeckReference* reference, std::shared_ptr<DeckSnapshot> snapshot)
    : DisposableInstance(reference, std::move(snapshot)), slot(*this)
{}

void Deck::OnCreate()
{
    Listen(Events::DeckEnableRequest,
           {.validator = Events::DeckEnableRequest.IsAbout(this), .confirm = {this, [this] { SetEnable(true); }}});
    Listen(Events::DeckDisableRequest,
           {.validator = Events::DeckDisableRequest.IsAbout(this), .confirm = {this, [this] { SetEnable(false); }}});
    Listen(Events::DeckIncludeUnitRequest, {.validator = {this, [this] { return slot.CheckUnitIncludable(); }},
                                            .confirm = {this, [this] { slot.SetRequestedUnit(); }}});
    Listen(Events::DeckExcludeUnitRequest, {.validator = {this, [this] { return slot.CheckUnitExcludable(); }},
                                            .confirm = {this, [this] { slot.UnsetRequestedUnit(); }}});
    // A disabled deck can't be chosen.
    Listen(Events::DeckFocusDone,
           {.validator = Events::DeckFocusDone.IsAbout(this), .condition = {this, [this] { return isEnable(); }}});
    // Fills the slots before registering, so the deck isn't yet registered while its saved units
    // are reported.
    slot.Initialize();
    Trigger::Register(*this);
}

void Deck::OnDispose()
{
    // Units use the deck's address as a key in `deckList`, so it has to be taken out before the
    // deck is gone.
    for (Unit* unit : slot.units()) unit->deckList.Remove(this);
    Trigger::Unregister(*this);
}

void Deck::SetEnable(bool value)
{
    // Setting the same value reports nothing and saves nothing. Otherwise the blackboard's two
    // entries are cleared before the Done event is reported.
    if (isEnable() == value) return;
    snapshot->is_enable = value;
    Trigger::i->blackboard.enablingDeck = Trigger::i->blackboard.disablingDeck = nullptr;
    (value ? Events::DeckEnableDone : Events::DeckDisableDone).Report(this);
    SetDirty();
}

std::string Deck::ToString() const
{
    return FormatText(LOG_FORMAT_ENTITY_LIST, SID(), faction(), category(), slot.ToString());
}

// --- slots

DeckSlotControl::DeckSlotControl(Deck& deck) : deck(deck) {}

void DeckSlotControl::Initialize()
{
    // Follows a changed slot count: with 5 saved slots and a count of 7, two "None" are added;
    // with a count of 3, the last two are dropped.
    deck.snapshot->slot.resize(deck.reference->count, emptySlot);
    InitializeList();
    // InitializeList() has already set the units, so this pass does the rest: `deckList` and the
    // report. If a SID was saved in two slots, the later slot keeps the unit. A SID without a unit
    // is skipped and stays saved.
    for (int i = 0; i < Count(); ++i) ActivateUnit(i, list[i], false);
}

Unit* DeckSlotControl::GetSlotUnit(int index) const
{
    const std::vector<std::string>& saved = deck.snapshot->slot;
    const bool isTaken = index >= 0 && index < std::ssize(saved) && saved[index] != emptySlot;
    return isTaken && UnitTable::i ? UnitTable::i->FindBySID(saved[index]) : nullptr;
}

void DeckSlotControl::UpdateList(int index)
{
    if (index >= 0 && index < Count()) list[index] = GetSlotUnit(index);
}

void DeckSlotControl::InitializeList()
{
    list.assign(deck.snapshot->slot.size(), nullptr);
    for (int i = 0; i < Count(); ++i) UpdateList(i);
}

Unit* DeckSlotControl::operator[](int index) const
{
    Unit* unit = index >= 0 && index < Count() ? list[index].Get() : nullptr;
    return unit && !unit->isDisposed() ? unit : nullptr;
}

std::vector<Unit*> DeckSlotControl::GetList() const
{
    std::vector<Unit*> places;
    for (int i = 0; i < Count(); ++i) places.push_back((*this)[i]);
    return places;
}

int DeckSlotControl::IndexOf(const Unit& unit) const
{
    const auto found = std::ranges::find(list, &unit, &Ref<Unit>::Get);
    return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}

void DeckSlotControl::ActivateUnit(int index, Unit* unit, bool save)
{
    if (!unit || index < 0 || index >= Count()) return;
    // Example: a unit in slot 1 goes to slot 4. Slot 4's old unit leaves first, then slot 1 is
    // emptied, then slot 4 is written. The emptying has to come first, because it removes this
    // deck from the unit's `deckList`, which would wipe the new entry. A unit new to the deck
    // gives -1, which DeactivateUnit() ignores.
    if (list[index] != unit) DeactivateUnit(index, false);
    if (const int old = IndexOf(*unit); old != index) DeactivateUnit(old, false);
    deck.snapshot->slot[index] = unit->SID();
    list[index] = unit;
    unit->deckList[&deck] = index;
    Events::DeckIncludeUnitDone.Report(&deck, unit, index);
    if (save) deck.SetDirty();
}

void DeckSlotControl::DeactivateUnit(int index, bool save)
{
    if (index < 0 || index >= Count()) return;
    // Copies the `Ref`, since the list's entry is cleared before the unit is reported. An empty
    // slot reports nothing.
    const Ref<Unit> unit = list[index];
    deck.snapshot->slot[index] = emptySlot;
    list[index] = nullptr;
    if (unit) {
        unit->deckList.Remove(&deck);
        Events::DeckExcludeUnitDone.Report(&deck, unit, index);
    }
    if (save) deck.SetDirty();
}

void DeckSlotControl::SetSlotUnit(int index, Unit* unit)
{
    // With a new unit, saving waits for ActivateUnit(), so that the deck isn't marked halfway
    // through a swap; with `nullptr`, ActivateUnit() returns at once and this call saves.
    DeactivateUnit(index, !unit);
    ActivateUnit(index, unit, true);
    if (UnitRecipeTable::i) UnitRecipeTable::i->RefreshNewMark(); // heroes in a deck can't be used up
}

bool DeckSlotControl::Remove(const Unit& unit)
{
    const int index = IndexOf(unit);
    if (index >= 0) SetSlotUnit(index, nullptr);
    return index >= 0;
}

bool DeckSlotControl::CheckUnitIncludable() const
{
    const TriggerBlackboard& blackboard = Trigger::i->blackboard;
    return blackboard.unitIncludingDeck.Get() == &deck && blackboard.deckIncludedUnit &&
           blackboard.deckIncludedUnit->level() >= 1;
}

void DeckSlotControl::SetRequestedUnit()
{
    const TriggerBlackboard& blackboard = Trigger::i->blackboard;
    // Held in a local, so that a change of the blackboard during the events reported on the way
    // can't swap the unit.
    const Ref<Unit> unit = blackboard.deckIncludedUnit;
    SetSlotUnit(blackboard.unitIncludingDeckSlotIndex, unit);
}

bool DeckSlotControl::CheckUnitExcludable() const
{
    const TriggerBlackboard& blackboard = Trigger::i->blackboard;
    return blackboard.unitExcludingDeck.Get() == &deck && blackboard.deckExcludedUnit &&
           Contains(*blackboard.deckExcludedUnit);
}

void DeckSlotControl::UnsetRequestedUnit()
{
    SetSlotUnit(Trigger::i->blackboard.unitExcludingDeckSlotIndex, nullptr);
}

std::string DeckSlotControl::ToString() const
{
    std::string text;
    const std::vector<std::string>& saved = deck.snapshot->slot;
    for (std::size_t i = 0; i < saved.size(); ++i) text += FormatText("{0}[{1}] {2}", i ? ", " : "", i, saved[i]);
    return text;
}

// --- DeckExtension and DeckTable

Deck* DeckExtension::ToDeck(ContextName context, UnitFactionName faction, UnitCategoryName category, int idx)
{
    if (!DeckTable::i) return nullptr;
    return DeckTable::i->FindInstance([&](const Deck& deck) {
        return deck.faction() == faction && deck.context() == context && deck.category() == category &&
               deck.idx() == idx;
    });
}

Deck* DeckExtension::ToDeckEntity(const std::string& deckSID)
{
    return DeckTable::ToEntity(deckSID, "Deck Not Found: {0}");
}

float DeckExtension::ToBattleScore(const Deck& deck)
{
    float sum = 0;
    for (const Unit* unit : deck.slot.units()) sum += UnitExtension::ToBattleScore(*unit);
    return sum;
}

void DeckExtension::RequestInclude(Deck* deck, int slotIndex, Unit& unit)
{
    if (deck) Events::DeckIncludeUnitRequest.Ask(deck, &unit, slotIndex);
}

void DeckExtension::RequestExclude(Deck& deck, int slotIndex)
{
    // Reads the unit from the slot itself, so the request's unit and index agree;
    // UnsetRequestedUnit() goes by the index alone.
    Unit* unit = deck.slot[slotIndex];
    if (!unit) return;
    Events::DeckExcludeUnitRequest.Ask(&deck, unit, slotIndex);
}

DeckReference* DeckTable::GetReferenceToAllocate(const DeckSnapshot& snapshot) const
{
    return FindReference([&](const DeckReference& reference) {
        return reference.context == snapshot.context && reference.category == snapshot.category &&
               reference.idx == snapshot.idx;
    });
}

void DeckTable::Polyfill(std::size_t place)
{
    const DeckReference& reference = *referenceList()[place];
    // A definition with no saved deck, as for a new player or a newly added row, gets an empty
    // deck of the player.
    if (!SnapshotExists([&](const DeckSnapshot& snapshot) { return snapshot.MID == reference.MID; }))
        snapshotList.push_back(MakeSnapshot(reference, UnitFactionName::Player));
}
