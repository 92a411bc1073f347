/*
 * Creates chests, drops them on the battlefield and hands out their content. Create and Loot draw
 * the content through ChestContentTable::Roll, while Get takes it from the caller; in each case
 * Make stores it in the snapshot, so opening a chest involves no more chance. Open passes the
 * content to the player through Deliver, reports it with the help of the trigger blackboard, and
 * disposes the chest.
 */
#include "shop/chest.h"

#include "account/account.h"
#include "account/asset.h"
#include "common/object_pool.h"
#include "common/translation.h"
#include "core/dice.h"
#include "core/env.h"
#include "events/events.h"
#include "items/item.h"
#include "stages/stage.h"
#include "ui/ui_notice.h"
#include "units/unit.h"

DEFINE_CLASS(ChestTable)
DEFINE_CLASS(ChestContentTable)

void ChestReference::SubInitializeData(const InstanceScheme& row)
{
    icon = {row["icon_atlas"], row["icon_sprite"]};
}

ChestSnapshot::ChestSnapshot(const ChestReference& reference, ChestContent content, bool isPurchased)
    : InstanceSnapshot(reference), model(reference.model), guid(Get::GUID()), is_purchased(isPurchased),
      content(std::move(content))
{}

// --- creation

static Chest& Make(ChestReference& row, ChestContent content)
{
    return CreateInstance<Chest>(&row, std::make_shared<ChestSnapshot>(row, std::move(content)));
}

Chest* Chest::Create(const std::string& MID)
{
    ChestReference* row = ChestTable::Find(MID);
    return row ? &Make(*row, ChestContentTable::Roll(row->content)) : nullptr;
}

Chest* Chest::Get(const std::string& MID, ChestContent content)
{
    ChestReference* row = ChestTable::Find(MID);
    return row ? &Make(*row, std::move(content)) : nullptr;
}

Chest* Chest::Loot(ContextName context, Rarity rarity, Vector3 position)
{
    ChestReference* row = ChestTable::i->FindReference(
        [&](const ChestReference& each) { return each.rarity == rarity && each.context == context; });
    // Without a row for this rarity and game mode, nothing appears on the battlefield either.
    if (!row) return nullptr;
    Chest* chest = nullptr;
    // With a full bag no chest is created and `chest` stays null. A running stage then counts the
    // loss, and only the count's step from 0 to 1 shows the notice.
    if (Account::i->bagSize() < Account::i->bagSizeLimit()) {
        chest = &Make(*row, ChestContentTable::Roll(row->content));
        Events::ChestLoot.Report(chest);
    } else if (Stage* stage = Stage::current(); stage && stage->lostChests++ == 0) { // one notice per battle
        UIDefaultNotice::Play({Translation::Get("Account_Bag_ExceedNotice")});
    }
    // Runs in both cases, so the player also sees a chest that was lost.
    ObjectPool::Spawn(row->prefab, position, Quaternion{});
    return chest;
}

// --- opening

void Chest::OnCreate()
{
    Events::ChestCreate.Report(this);
    // A chest that comes or goes can change whether the bag is empty, which decides the mark.
    if (ChestTable::i) ChestTable::i->RefreshNewMark();
}

void Chest::OnDispose()
{
    Events::ChestDestroy.Report(this);
    if (ChestTable::i) ChestTable::i->RefreshNewMark();
}

void Chest::Open()
{
    // Keeps a second call from giving the content again.
    if (isDisposed()) return;
    // The order matters: Deliver fills the blackboard that handlers of ChestOpen can read, and the
    // chest is disposed only after they have run.
    Deliver();
    Events::ChestOpen.Report(this);
    Dispose();
}

void Chest::Deliver()
{
    TriggerBlackboard& blackboard = Trigger::i->blackboard;
    const auto& [type, model, value] = content();
    blackboard.chestContainingItem = nullptr; // the blackboard may still hold the last chest's content
    blackboard.chestContainingUnit = nullptr;
    blackboard.chestContainingAsset = nullptr;
    if (type == ChestContent::Type::Item) {
        blackboard.chestContainingItem = Item::Create(model);
    } else if (type == ChestContent::Type::Unit) {
        // Here `value` is the number of stars; for an asset it is the amount, and an item ignores
        // it.
        blackboard.chestContainingUnit = Unit::Create(true, UnitFactionName::Player, model, value, 1);
    } else if (Asset* asset = AssetExtension::ToAssetEntity(model)) {
        asset->Add(value);
        blackboard.chestContainingAsset = asset;
    }
}

std::string Chest::ToString() const
{
    return FormatText(LOG_FORMAT_ENTITY_LIST, SID(), content().model, content().value);
}

// --- contents

void ChestContentReference::SubInitializeData(const InstanceScheme& row)
{
    amount = {row["data_0"], row["data_1"]};
    // Rows of a group share their model, so idx tells them apart: "Gold" with idx 2 becomes
    // "Gold_2".
    MID = FormatText("{0}_{1}", model, idx);
}

ChestContent ChestContentReference::Roll() const
{
    return {type, Dice<std::string>(content).Throw(), amount.value()};
}

ChestContent ChestContentTable::Roll(const std::string& group)
{
    // Weights count only within the group: rows with 30 and 10 are drawn in 3 of 4 and 1 of 4
    // cases.
    OrderedMap<const ChestContentReference*, int> chances;
    for (const ChestContentReference* row : i->referenceList())
        if (row->model == group) chances[row] = row->chance;
    const ChestContentReference* drawn = Dice(chances).Throw();
    return drawn ? drawn->Roll() : ChestContent{};
}
