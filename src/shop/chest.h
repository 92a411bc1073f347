// A chest in the player's bag. What is in it was drawn when it was made.
//
//   Chest::Loot(ContextName::Scenario, Rarity::Rare, unit.position());     // dropped on the battlefield
//   if (Chest* chest = Chest::Create("Chest_Scenario_Rare")) chest->Open();
#pragma once

#include "core/item_enums.h"
#include "core/ranges.h"
#include "core/stage_enums.h"
#include "core/unit_enums.h"
#include "data/icon_data.h"
#include "data/tables.h"
#include "engine/geometry.h"
#include "events/trigger.h"
#include "shop/chest_snapshot.h"
#include "units/new_mark_keeper.h"

#include <vector>

class ChestTable;

class ChestReference : public InstanceReference {
public:
    std::string model;
    Rarity rarity = Rarity::None;
    ContextName context = ContextName::None; // the game mode in which it drops
    IconData icon;
    std::string prefab;  // what springs up where it drops
    std::string content; // the group of rows that it draws from

    FIELDS(model, rarity, context, prefab, content)
    void SubInitializeData(const InstanceScheme& row) override;
};

class Chest : public DisposableInstance<ChestSnapshot, ChestReference, ChestTable> {
public:
    using SortMethod = ChestSortMethod;
    static constexpr const char* LOG_FORMAT_ENTITY_LIST = "<color=#FFFFFF>{0}</color> => content: {1}, amount: {2}";

    using DisposableInstance::DisposableInstance;

    // --- new ones, each none when there is no such chest
    static Chest* Create(const std::string& MID);
    static Chest* Purchase(const std::string& MID) { return Create(MID); }
    static Chest* Get(const std::string& MID, ChestContent content); // with something certain in it
    // Springs up there. With a full bag the player gets none.
    static Chest* Loot(ContextName context, Rarity rarity, Vector3 position);

    const ChestContent& content() const { return snapshot->content; }
    const IconData& icon() const { return reference->icon; }
    bool isPurchased() const { return snapshot->is_purchased; }
    Rarity rarity() const { return reference->rarity; }
    const std::string& contentGroup() const { return reference->content; }

    // Gives the player what is in it, and is gone. Whether there is room for that, the caller asks.
    void Open();

    void OnCreate() override;
    void OnDispose() override;
    std::string ToString() const override;

private:
    void Deliver();
};

class ChestTable : public DisposableDatabase<ChestTable, Chest, ChestSnapshot, ChestReference> {
    CLASS(ChestTable, Database)

    // None, with a line in the log, when it is gone.
    static Chest* ToChestEntity(const std::string& chestSID) { return ToEntity(chestSID, "Chest Not Found: {0}"); }
    void RefreshNewMark() { newMark.Refresh(); }

private:
    NewMarkKeeper newMark{NewMarkKey::BagUpdated, [this] { return !instanceList.empty(); }};
};

// --- what can be in them

// One row of a group. An entry that it names twice is twice as likely.
class ChestContentReference : public InstanceReference {
public:
    std::string model; // of the group
    int idx = 0;
    int chance = 0; // hundredths of a weight among its group
    ChestContent::Type type = ChestContent::Type::Asset;
    std::vector<std::string> content;
    MinMaxInt amount;

    FIELDS(model, idx, chance, type, content)
    void SubInitializeData(const InstanceScheme& row) override;
    ChestContent Roll() const;
};

class ChestContentTable : public ReferenceDatabase<ChestContentTable, ChestContentReference> {
    CLASS(ChestContentTable, Database)
    // Draws from a group, by the chances of its rows. Nothing is in it when none can fall.
    static ChestContent Roll(const std::string& group);
};
