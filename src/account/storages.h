// The stores that the player enlarges: the bag for chests, the inventory for items, the roster for heroes, and the
// purse for stage tickets. Each has a table of levels, of which every one holds more.
#pragma once

#include "data/bus_event.h"
#include "units/level_tables.h"

#include <string>

struct Storage {
    const char* name; // in its terms: "Bag"
    const BusEvent<StorageLevelingData>& levelUpRequest;
    const BusEvent<>& levelUpDone;
    const BusEvent<>* bonusChange;
    const char* levelKey;      // of the account's data
    const char* bonusKey;      // of the places that the VIP level adds; none for the purse
    const char* counterFormat; // the term of its label
    StoreLevelReference* (*Find)(int level);
    int (*Count)();

    static const Storage bag, inventory, roster, stageTicketMax;

    int level() const;
    bool isMax() const { return !Find(level() + 1); }
    int size() const { return Count(); } // what is in it
    int bonus() const;
    int limit() const;                // what it holds at most
    std::string CounterLabel() const; // "12/30"
    std::string CounterLabel(int current, int max) const;

    // Opens the confirm that asks the player. What it is to show stands in the blackboard's storageLevelingData.
    void RequestLevelUp() const;
    // False, with a notice, at the highest level.
    bool CanLevelUp() const;
    void LevelUp() const;
    void AddBonus(int amount) const;
};
