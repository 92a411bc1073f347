// A line-up: units in numbered slots, for one side, one game mode and one kind of unit. The player's decks are
// saved; those of foes and guests are made for one wave and go with it.
//
//   deck.slot[2]                       the unit at the third post, or none
//   for (Unit* unit : deck.slot.units()) …
//
// Screens ask by "DeckIncludeUnitRequest" and "DeckExcludeUnitRequest".
#pragma once

#include "data/tables.h"
#include "data/trigger.h"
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
    int idx = 0, count = 0; // count: of its slots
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
    // In the order of their slots: all units, those that pass, and the first of them.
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
    // What stands in the slots, none in an empty one.
    std::vector<Unit*> GetList(const std::predicate<const Unit*> auto& condition) const
    {
        std::vector<Unit*> found = GetList();
        std::erase_if(found, [&](const Unit* unit) { return !condition(unit); });
        return found;
    }
    std::vector<Unit*> GetList() const;
    bool Contains(const Unit& unit) const { return IndexOf(unit) >= 0; }
    int IndexOf(const Unit& unit) const; // -1 when it isn't here

    // Whoever stands there leaves, and the unit leaves its old slot. Without `save` the deck is saved with its next
    // change.
    void ActivateUnit(int index, Unit* unit, bool save);
    void DeactivateUnit(int index, bool save); // empties the slot
    // One or the other: none empties the slot.
    void SetSlotUnit(int index, Unit* unit);
    bool Remove(const Unit& unit);
    void RemoveAll(const std::predicate<const Unit&> auto& condition)
    {
        for (const Unit* unit : FindAll(condition)) Remove(*unit);
    }
    std::string ToString() const;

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
    // For one wave of a stage, with so many slots.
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
    // None when there is no such deck.
    static Deck* ToDeck(ContextName context, UnitFactionName faction, UnitCategoryName category, int idx);
    static Deck* ToDeckEntity(const std::string& deckSID); // none, with a line in the log, when it is gone
    static float ToBattleScore(const Deck& deck);          // of all its units
    // Ask for a unit to take a place, and to leave it. An empty place is left by nobody.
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
