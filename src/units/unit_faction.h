// The three sides of a battle. Each has energy, from which all its units pay, factors for the account's
// rewards, and decks of equipment: what the current one holds, all its units wear.
//
//   UnitFaction* player = UnitFactionTable::Find(UnitFactionName::Player);
//   player->sharedEnergy -= cost;
//   player->equip.currentDeck()->ItemExists(item)
#pragma once

#include "core/modifiable_value.h"
#include "events/trigger.h"
#include "units/unit_attributes.h"
#include "units/unit_faction_snapshot.h"

#include <memory>

class Item;
class Unit;
class UnitFaction;
class FactionEquipControlDeck;

class FactionEquipControlDeckSlot {
public:
    FactionEquipControlDeckSlot(FactionEquipControlDeck& deck, int index) : deck(deck), index(index) {}

    FactionEquipControlDeck& deck;
    const int index;

    const std::string& SID() const; // of its item, as it is saved
    Item* value() const;            // none in an empty slot, and when the item is gone
    // The item leaves its old slot of the deck. None empties this one. Without `save` it is saved with the side's next
    // change.
    void SetValue(Item* item, bool save = true);
    std::string ToString() const;

private:
    void SetSID(std::string SID);
    mutable Ref<Item> _value; // found by its SID, which it had when it was found
};

class FactionEquipControlDeck : public Object {
public:
    FactionEquipControlDeck(UnitFaction& faction, int index);

    UnitFaction& faction;
    const int index;
    std::vector<std::unique_ptr<FactionEquipControlDeckSlot>> slotList;

    // None when there is no such slot.
    FactionEquipControlDeckSlot* GetSlot(int slotIndex) const;
    int GetSlotIndexOf(const Item& item) const; // -1 when it isn't there
    bool ItemExists(const Item& item) const { return GetSlotIndexOf(item) >= 0; }
    bool ItemModelExists(const std::string& model) const;
    bool CheckFaction(const UnitFaction& owner) const { return &owner == &faction; }
    bool CheckDeck(int deckIndex) const { return deckIndex == index; }
    std::vector<Item*> items() const; // of the slots that have one

    // Puts on, or takes off, the effects of all its items: those for the side itself, or those for one unit.
    void ApplyTo(UnitFaction& target) const;
    void RemoveFrom(UnitFaction& target) const;
    void ApplyTo(Unit& target) const;
    void RemoveFrom(Unit& target) const;
    std::string ToString() const;

private:
    bool CheckEquippingDeck();
    bool CheckEquippingItem();
    void EquipRequestedItem();
    bool CheckUnequippingDeck();
    bool CheckUnequippingItem();
    void UnequipRequestedItem();
};

// The side and all its units have the effects of the current deck. When an event tells of a change, they have it
// already.
class FactionEquipControl : public Object {
public:
    explicit FactionEquipControl(UnitFaction& faction) : faction(faction) {}

    UnitFaction& faction;
    std::vector<std::unique_ptr<FactionEquipControlDeck>> deckList;

    int currentDeckIndex() const;
    void SetCurrentDeckIndex(int value, bool save = true);
    FactionEquipControlDeck* currentDeck() const { return GetDeck(currentDeckIndex()); }
    // None when there is no such deck.
    FactionEquipControlDeck* GetDeck(int deckIndex) const;
    bool CheckDeck(int deckIndex) const { return GetDeck(deckIndex); }
    bool ItemExists(const Item& item) const; // in any deck
    void Unequip(const Item& item);          // in all decks
    // Takes off what the unit wears, which is the current deck.
    void RemoveFrom(Unit& unit) const
    {
        if (const auto* deck = currentDeck()) deck->RemoveFrom(unit);
    }
    std::string ToString() const;

private:
    friend class FactionEquipControlDeckSlot;
    friend class UnitFaction;
    // Makes the decks and adds all registrations to the side's.
    void Create();
    // For the side and all its units.
    void PutOn(const Item& item) const;
    void TakeOff(const Item& item) const;

    bool CheckFocusingFactionEquipDeck();
    void UpdateFocusingFactionEquipDeck();
    bool CheckBlurringFactionEquipDeck();
    void UpdateBlurringFactionEquipDeck();
};

class UnitFactionReference : public UnitAttributeReference<UnitFactionName> {};
class UnitFactionTable;

class UnitFaction : public UnitAttribute<UnitFactionReference, UnitFactionTable, UnitFactionSnapshot>,
                    public ITriggerEventListener {
public:
    UnitFaction(UnitFactionReference* reference, std::shared_ptr<UnitFactionSnapshot> snapshot);
    void OnCreate() override;

    FactionEquipControl equip;

    float sharedEnergy = 0; // of the moment; whoever pays takes it from here
    ModifiableFloat sharedEnergyMax;
    // Per second of battle.
    float sharedEnergyRestorationCalculatedValue() const
    {
        return sharedEnergyRestorationBonus.value() * sharedEnergyRestorationFactor.value();
    }
    ModifiableFloat sharedEnergyRestorationBonus, sharedEnergyRestorationFactor{1};

    ModifiableFloat goldRewardFactor{1}, chestChance{1};
    ModifiableFloat isAutoCaster;

private:
    void UpdateSharedEnergy();
    void OnStageEnter();
    void UpdateSharedEnergyBaseValue();
};

class UnitFactionTable : public UnitAttributeTable<UnitFactionTable, UnitFaction> {
    CLASS(UnitFactionTable, Database)
    // Puts on what the current equipment decks hold.
    bool usePostprocessInstanceList() const override { return true; }
    Coroutine PostprocessInstanceList() override;
};
