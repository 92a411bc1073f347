// The stores that the player enlarges: the bag for chests, the inventory for items, the roster for heroes, and the
// purse for stage tickets. Each has a table of levels, of which every one holds more.
#pragma once

#include "core/storage_leveling.h"
#include "events/bus_event.h"
#include "units/level_tables.h"

#include <string>

class StorageLevelReference : public LevelReference {
public:
    struct Spec {
        int size = 0; // how much fits in
    };
    Spec spec;
};

#define STORE_LEVEL_TABLE(Store, column)                                                                               \
    class Store##Reference : public StorageLevelReference {                                                            \
    public:                                                                                                            \
        void SubInitializeData(const InstanceScheme& row) override                                                     \
        {                                                                                                              \
            LevelReference::SubInitializeData(row);                                                                    \
            spec = {row[#column]};                                                                                     \
        }                                                                                                              \
    };                                                                                                                 \
    class Store##Table : public LevelTable<Store##Table, Store##Reference> {                                           \
        CLASS(Store##Table, Database)                                                                                  \
    };

STORE_LEVEL_TABLE(RosterLevel, spec_roster_size)
STORE_LEVEL_TABLE(InventoryLevel, spec_inventory_size)
STORE_LEVEL_TABLE(BagLevel, spec_bag_size)
STORE_LEVEL_TABLE(StageTicketMaxLevel, spec_stage_ticket_max_size)

struct Storage {
    const char* name; // in its terms: "Bag"
    const BusEvent<StorageLevelingData>& levelUpRequest;
    const BusEvent<>& levelUpDone;
    const BusEvent<>* bonusChange;
    const char* levelKey;      // of the account's data
    const char* bonusKey;      // of the places that the VIP level adds; none for the purse
    const char* counterFormat; // the term of its label
    StorageLevelReference* (*Find)(int level);
    int (*Count)();

    static const Storage bag, inventory, roster, stageTicketMax;

    int level() const;
    bool isMaxLevel() const { return !Find(level() + 1); }
    int size() const { return Count(); } // what is in it
    int bonus() const;
    int limit() const;                // what it holds at most
    std::string CounterLabel() const; // "12/30"
    std::string CounterLabel(int current, int max) const;

    // Asks the player whether it shall grow, for a fee or for a video, which its makers know by this name.
    void RequestLevelUp() const;
    static inline void (*AskPlayer)(const StorageLevelingData& data, const std::string& video) = [](auto&, auto&) {};
    // False, with a notice, at the highest level.
    bool RequireNextLevel() const;
    bool IsLevelUpConsumable() const; // there is a next level and the player can pay for it; without a notice
    void LevelUp() const;
    void SetLevel(int value) const;
    void AddBonus(int amount) const;
};
