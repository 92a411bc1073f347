// The storages that the player can enlarge: the bag for chests, the inventory for items, the roster for heroes, and the
// stock of stage tickets. Each has a table of levels, and every level holds more.
#pragma once

#include "core/storage_leveling.h"
#include "events/bus_event.h"
#include "units/level_tables.h"

#include <string>

class StorageLevelReference : public LevelReference {
public:
    struct Spec {
        int size = 0; // how much the storage holds at this level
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
    const char* name; // part of its translation keys, such as "Bag" in "Account_Bag_MaxLevelNotice"
    const BusEvent<StorageLevelingData>& levelUpRequest;
    const BusEvent<>& levelUpDone;
    const BusEvent<>* bonusChange;
    const char* levelKey;      // key of the level in Account::intData
    const char* bonusKey;      // key of bonus() in Account::intBlackboard; `nullptr` for stage tickets
    const char* counterFormat; // translation key of CounterLabel(); {0} is MAX if the storage is full, else NORMAL
    StorageLevelReference* (*Find)(int level);
    int (*Count)();

    static const Storage bag, inventory, roster, stageTicketMax;

    int level() const;
    bool isMaxLevel() const { return !Find(level() + 1); }
    int size() const { return Count(); } // how much the storage contains now
    int bonus() const;                   // extra room from VIP levels
    int limit() const;                   // how much the storage can contain, with bonus()
    std::string CounterLabel() const;    // such as "12/30"
    std::string CounterLabel(int current, int max) const;

    // Asks the player to confirm the next level, which costs a fee or a video. At the highest level, shows a notice
    // instead.
    void RequestLevelUp() const;
    static inline void (*AskPlayer)(const StorageLevelingData& data, const std::string& video) = [](auto&, auto&) {};
    // Returns whether there is a next level; otherwise shows a notice.
    bool RequireNextLevel() const;
    bool IsLevelUpConsumable() const; // there is a next level, and the player can pay for it
    void LevelUp() const;
    void SetLevel(int value) const;
    void AddBonus(int amount) const;
};
