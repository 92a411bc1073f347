// A chest in the player's bag. Its content is drawn when the chest is created.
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
    std::string prefab;  // template of the chest that drops on the battlefield
    std::string content; // model of the ChestContentTable rows that it draws from

    FIELDS(model, rarity, context, prefab, content)
    void SubInitializeData(const InstanceScheme& row) override;
};

class Chest : public DisposableInstance<ChestSnapshot, ChestReference, ChestTable> {
public:
    using SortMethod = ChestSortMethod;
    static constexpr const char* LOG_FORMAT_ENTITY_LIST = "<color=#FFFFFF>{0}</color> => content: {1}, amount: {2}";

    using DisposableInstance::DisposableInstance;

    // --- creation; each returns `nullptr` if there is no such chest
    static Chest* Create(const std::string& MID);
    static Chest* Purchase(const std::string& MID) { return Create(MID); }
    static Chest* Get(const std::string& MID, ChestContent content); // with this content instead of a drawn one
    // Drops a chest on the battlefield and puts it into the bag. If the bag is full, the player only sees the chest,
    // and the function returns `nullptr`.
    static Chest* Loot(ContextName context, Rarity rarity, Vector3 position);

    const ChestContent& content() const { return snapshot->content; }
    const IconData& icon() const { return reference->icon; }
    bool isPurchased() const { return snapshot->is_purchased; }
    Rarity rarity() const { return reference->rarity; }
    const std::string& contentGroup() const { return reference->content; }

    // Gives the player the content and disposes the chest. The caller checks whether there is room.
    void Open();

    void OnCreate() override;
    void OnDispose() override;
    std::string ToString() const override;

private:
    void Deliver();
};

class ChestTable : public DisposableDatabase<ChestTable, Chest, ChestSnapshot, ChestReference> {
    CLASS(ChestTable, Database)

    // Logs an error and returns `nullptr` if the chest no longer exists.
    static Chest* ToChestEntity(const std::string& chestSID) { return ToEntity(chestSID, "Chest Not Found: {0}"); }
    void RefreshNewMark() { newMark.Refresh(); }

private:
    NewMarkKeeper newMark{NewMarkKey::BagUpdated, [this] { return !instanceList.empty(); }, true};
};

// --- contents

// A possible content of chests. A chest draws one row of its group, then one entry of the row's `content`. An entry
// listed twice is twice as likely.
class ChestContentReference : public InstanceReference {
public:
    std::string model; // name of the group, which several rows share
    int idx = 0;
    int chance = 0; // weight among the rows of the group
    ChestContent::Type type = ChestContent::Type::Asset;
    std::vector<std::string> content;
    MinMaxInt amount;

    FIELDS(model, idx, chance, type, content)
    void SubInitializeData(const InstanceScheme& row) override;
    ChestContent Roll() const;
};

class ChestContentTable : public ReferenceDatabase<ChestContentTable, ChestContentReference> {
    CLASS(ChestContentTable, Database)
    // Draws a content from a group. Returns an asset without a model if no row of the group has a `chance` above 0.
    static ChestContent Roll(const std::string& group);
};
