// A deck: units in numbered slots, for one faction, one context and one unit category. The player's decks are saved;
// those of enemies and guests are created for one phase and disposed when the player leaves the stage.
//
//   deck.slot[2]                       the unit in the third slot, or nullptr
//   for (Unit* unit : deck.slot.units()) …
//
// Screens change a deck by requests on the event bus: DeckExtension::RequestInclude() and RequestExclude().
#pragma once

#include "data/tables.h"
#include "events/trigger.h"
#include "stages/deck_snapshot.h"

#include <concepts>
#include <functional>

class Deck;
class DeckTable;
class Unit;

class DeckReference : public InstanceReference {
public:
    ContextName context = ContextName::None;
    UnitCategoryName category = UnitCategoryName::None;
    int idx = 0, count = 0; // `count`: number of slots
    bool initialState = false;

    FIELDS(context, category, idx)
    static std::string GetID(ContextName context, UnitCategoryName category, int idx);
    void SubInitializeData(const InstanceScheme& row) override;
};

class DeckSlotControl : public Object {
public:
    explicit DeckSlotControl(Deck& deck);

    Unit* operator[](int index) const;
    int Count() const { return static_cast<int>(list.size()); }
    // Return the units in slot order, without empty slots: all, those matching `condition`, or the first match.
    std::vector<Unit*> units() const { return GetList(std::identity()); }
    std::vector<Unit*> FindAll(const std::predicate<const Unit&> auto& condition) const
    {
        return GetList([&](const Unit* unit) { return unit && condition(*unit); });
    }
    Unit* Find(const std::predicate<const Unit&> auto& condition) const
    {
        const std::vector<Unit*> found = FindAll(condition);
        return found.empty() ? nullptr : found.front();
    }
    bool Exists(const std::predicate<const Unit&> auto& condition) const { return Find(condition); }
    // Return the units in slot order, with `nullptr` for empty slots. `condition` has to accept `nullptr`, too.
    std::vector<Unit*> GetList(const std::predicate<const Unit*> auto& condition) const
    {
        std::vector<Unit*> found = GetList();
        std::erase_if(found, [&](const Unit* unit) { return !condition(unit); });
        return found;
    }
    std::vector<Unit*> GetList() const;
    bool Contains(const Unit& unit) const { return IndexOf(unit) >= 0; }
    int IndexOf(const Unit& unit) const; // -1 if the unit isn't in this deck

    // Puts a unit into a slot. Removes the slot's old unit from the deck and empties the new unit's old slot. Without
    // `save`, the deck is saved with its next change.
    void ActivateUnit(int index, Unit* unit, bool save);
    void DeactivateUnit(int index, bool save); // empties the slot
    // Empties a slot, puts `unit` into it unless that is `nullptr`, and saves the deck. Unlike ActivateUnit(), it
    // reports "DeckExcludeUnitDone" even if the slot contained the same unit before.
    void SetSlotUnit(int index, Unit* unit);
    bool Remove(const Unit& unit);
    void RemoveAll(const std::predicate<const Unit&> auto& condition)
    {
        for (const Unit* unit : FindAll(condition)) Remove(*unit);
    }
    std::string ToString() const;

    // --- the units behind the saved SIDs
    Unit* GetSlotUnit(int index) const; // `nullptr` if the slot is empty, or if its unit no longer exists
    void UpdateList(int index);         // looks up the unit of one slot again, without reporting a change
    void InitializeList();              // looks up the units of all slots again

private:
    friend class Deck;
    void Initialize();
    bool CheckUnitIncludable() const;
    void SetRequestedUnit();
    bool CheckUnitExcludable() const;
    void UnsetRequestedUnit();

    Deck& deck;
    std::vector<Ref<Unit>> list;
};

class Deck : public DisposableInstance<DeckSnapshot, DeckReference, DeckTable>, public ITriggerEventListener {
public:
    static constexpr const char* LOG_FORMAT_ENTITY_LIST =
        "<color=#FFFFFF>{0}</color> => faction:{1} category:{2}\n<color=#586e75>{3}</color>";

    static constexpr int slotsOfWave = 15;
    // Creates a deck with `slotsOfWave` slots for one phase of a stage.
    static Deck& CreateForWave(ContextName context, UnitFactionName faction);

    Deck(DeckReference* reference, std::shared_ptr<DeckSnapshot> snapshot);

    DeckSlotControl slot;

    UnitFactionName faction() const { return snapshot->faction; }
    ContextName context() const { return snapshot->context; }
    UnitCategoryName category() const { return snapshot->category; }
    int idx() const { return reference->idx; }
    bool isEnable() const { return snapshot->is_enable; }
    bool isEmpty() const { return slot.units().empty(); }
    bool isWritable() const override { return faction() == UnitFactionName::Player; }
    void SetEnable(bool value);

    void OnCreate() override;
    void OnDispose() override;
    std::string ToString() const override;
};

struct DeckExtension {
    // Returns `nullptr` if there is no such deck.
    static Deck* ToDeck(ContextName context, UnitFactionName faction, UnitCategoryName category, int idx);
    static Deck* ToDeckEntity(const std::string& deckSID); // logs and returns `nullptr` if the deck is gone
    static float ToBattleScore(const Deck& deck);          // sum over the deck's units
    // Request that a unit enters a slot, or that a slot's unit leaves it. RequestExclude ignores empty slots.
    static void RequestInclude(Deck* deck, int slotIndex, Unit& unit);
    static void RequestExclude(Deck& deck, int slotIndex);
};

class DeckTable : public DisposableDatabase<DeckTable, Deck, DeckSnapshot, DeckReference> {
    CLASS(DeckTable, Database)

    int allocationOrder() const override { return 3; } // after items and units
    bool usePolyfillSnapshotList() const override { return true; }

protected:
    DeckReference* GetReferenceToAllocate(const DeckSnapshot& snapshot) const override;

private:
    void Polyfill(std::size_t place) override;
};
