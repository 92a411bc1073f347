// The three factions of a battle. A faction has energy that all its units share, factors for the player's rewards, and
// equipment decks. Its lifeforms wear the items of the current deck.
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

    const std::string& SID() const; // SID of the item in the slot; empty if there is none
    Item* value() const;            // `nullptr` if the slot is empty or its item no longer exists
    // Puts an item into the slot and removes it from its old slot in this deck. `nullptr` empties the slot. Without
    // `save`, this change is only saved when the faction is saved the next time.
    void SetValue(Item* item, bool save = true);
    std::string ToString() const;

private:
    void SetSID(std::string SID);
    mutable Ref<Item> _value; // cached by value()
};

class FactionEquipControlDeck : public Object {
public:
    FactionEquipControlDeck(UnitFaction& faction, int index);

    UnitFaction& faction;
    const int index;
    std::vector<std::unique_ptr<FactionEquipControlDeckSlot>> slotList;

    FactionEquipControlDeckSlot* GetSlot(int slotIndex) const; // `nullptr` if there is no such slot
    int GetSlotIndexOf(const Item& item) const;                // -1 if the item isn't in this deck
    bool ItemExists(const Item& item) const { return GetSlotIndexOf(item) >= 0; }
    bool ItemModelExists(const std::string& model) const;
    bool CheckFaction(const UnitFaction& owner) const { return &owner == &faction; }
    bool CheckDeck(int deckIndex) const { return deckIndex == index; }
    std::vector<Item*> items() const; // leaves out empty slots

    // Add or remove the effects that the deck's items have on the faction itself, or on one of its units.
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

// The equipment decks of a faction. The effects of the current deck are always applied to the faction and its units.
// When an event reports a change, the effects have already been updated.
class FactionEquipControl : public Object {
public:
    explicit FactionEquipControl(UnitFaction& faction) : faction(faction) {}

    UnitFaction& faction;
    std::vector<std::unique_ptr<FactionEquipControlDeck>> deckList;

    int currentDeckIndex() const;
    void SetCurrentDeckIndex(int value, bool save = true);
    FactionEquipControlDeck* currentDeck() const { return GetDeck(currentDeckIndex()); }
    FactionEquipControlDeck* GetDeck(int deckIndex) const; // `nullptr` if there is no such deck
    bool CheckDeck(int deckIndex) const { return GetDeck(deckIndex); }
    bool ItemExists(const Item& item) const; // the item is in at least one deck
    void Unequip(const Item& item);          // removes the item from all decks
    // Removes the effects of the current deck from a unit.
    void RemoveFrom(Unit& unit) const
    {
        if (const auto* deck = currentDeck()) deck->RemoveFrom(unit);
    }
    std::string ToString() const;

private:
    friend class FactionEquipControlDeckSlot;
    friend class UnitFaction;
    // Creates the decks and listens to requests about them.
    void Create();
    // Add or remove the effects of an item on the faction and all its units.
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

    float sharedEnergy = 0; // the energy left; abilities subtract their cost from it
    ModifiableFloat sharedEnergyMax;
    // Returns how much energy the faction gains per second of battle.
    float sharedEnergyRestorationCalculatedValue() const
    {
        return sharedEnergyRestorationBonus.value() * sharedEnergyRestorationFactor.value();
    }
    ModifiableFloat sharedEnergyRestorationBonus, sharedEnergyRestorationFactor{1};

    ModifiableFloat goldRewardFactor{1}, chestChance{1};
    ModifiableFloat isAutoCaster; // no rule reads it; see Unit::hasAutoCastEquip

private:
    void UpdateSharedEnergy();
    void OnStageEnter();
    void UpdateSharedEnergyBaseValue();
};

class UnitFactionTable : public UnitAttributeTable<UnitFactionTable, UnitFaction> {
    CLASS(UnitFactionTable, Database)
    // Applies the effects of the current equipment decks once all tables have loaded.
    bool usePostprocessInstanceList() const override { return true; }
    Coroutine PostprocessInstanceList() override;
};
