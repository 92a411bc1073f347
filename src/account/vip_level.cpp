/*
 * Turns VIP experience into levels, and levels into rewards. Each VipLevel parses its reward texts
 * once, when it is created. GetVipExp() raises the account's level and reports Events::VipLevelUp,
 * on which the VipLevel of the new level gives its rewards through Progress().
 * VipLevelInitialize() gives only the buff rewards again, because they aren't saved.
 */
#include "account/vip_level.h"

#include "account/account.h"
#include "account/asset.h"
#include "common/translation.h"
#include "core/arithmetic.h"
#include "core/query_parameter.h"
#include "data/moved_rows.h"
#include "engine/log.h"
#include "events/events.h"
#include "ui/ui.h"
#include "ui/ui_notice.h"
#include "units/unit.h"

DEFINE_CLASS(VipLevelTable)

void VipLevelReference::SubInitializeData(const InstanceScheme&)
{
    // Model Patron at level 2 becomes "Patron_2".
    MID = FormatText("{0}_{1}", model, level);
}

VipLevelSnapshot::VipLevelSnapshot(const VipLevelReference& reference)
    : ModelSnapshot(reference), level(reference.level)
{
    model = reference.model;
}

VipReward::VipReward(const QueryData& text) : type(StringAndGenericTypeExchangeExtension::ToType<Type>(text.app))
{
    // Read only in the cases that need it, since storage rewards have no model.
    const auto model = [&] { return Parameter<std::string>(text, "model"); };
    const auto enlarge = [&](const Storage& enlarged) {
        storage = &enlarged;
        places = Parameter<int>(text, "amount");
    };
    switch (type) {
    case Type::AddAsset: content = {ChestContentType::Asset, model(), Parameter<int>(text, "amount")}; break;
    case Type::CreateUnit:
        // The content's value holds the stars here, and Give() passes it to Unit::Create().
        content = {ChestContentType::Unit, model(), Parameter<int>(text, "star")};
        level = Parameter<int>(text, "level");
        break;
    case Type::BonusInventorySize: enlarge(Storage::inventory); break;
    case Type::BonusBagSize: enlarge(Storage::bag); break;
    case Type::BonusRosterSize: enlarge(Storage::roster); break;
    case Type::None: break;
    }
}

void VipReward::Give() const
{
    if (storage) {
        storage->AddBonus(places);
    } else if (type == Type::AddAsset) {
        if (Asset* asset = AssetExtension::ToAssetEntity(content.model)) asset->Add(content.value);
    } else {
        // Only CreateUnit gets here, because ToRewards() drops None.
        const Unit* unit = Unit::Create(true, UnitFactionName::Player, content.model, content.value, level);
        if (unit && UI::i) UINotice::PlayQueued("UICreateUnitNotice", {unit->SID()});
    }
}

static std::vector<VipReward> ToRewards(const VipLevelReference& row, const std::vector<QueryData>& texts)
{
    std::vector<VipReward> rewards;
    // The try is inside the loop, so an unreadable reward is logged and the others of the row
    // still count.
    for (const QueryData& text : texts) try {
            if (VipReward reward(text); reward.type != VipReward::Type::None) rewards.push_back(std::move(reward));
        } catch (const std::exception& error) {
            Log::Error(FormatText("Invalid VIP Reward: {0} ({1}: {2})", text.app, row.MID, error.what()));
        }
    return rewards;
}

void VipLevel::OnCreate()
{
    instantReward = ToRewards(*reference, reference->instant_reward);
    buffReward = ToRewards(*reference, reference->buff_reward);
    // Each VipLevel listens to the same event, and the validator lets only the one at the
    // account's level confirm.
    Listen(Events::VipLevelUp,
           {.validator = Bind<&VipLevel::CheckProgressingVipLevel>(this), .confirm = Bind<&VipLevel::Progress>(this)});
    Trigger::Register(*this);
}

bool VipLevel::CheckProgressingVipLevel() const
{
    return level() == Account::i->vipLevel();
}

void VipLevel::Progress()
{
    // The old value of the saved flag decides, so the instant rewards and the notice come once.
    // The buff rewards below don't depend on it.
    if (!std::exchange(snapshot->is_complete, true)) {
        SetNew();
        GetInstantReward();
        if (UI::i) PlayNotice();
        VipLevelTable::i->RefreshNewMark();
    }
    GetBuffReward();
}

std::string VipLevel::GetTitle() const
{
    return Translation::Get(FormatText("Lantern_{0}", reference->model));
}

void VipLevel::PlayNotice() const
{
    UIDefaultNotice::Play(true, {Translation::Get("Lantern_Lit_FORMAT", GetTitle()), "Common", "UI_Lantern_On"});
}

void VipLevel::GetInstantReward() const
{
    for (const VipReward& reward : instantReward) reward.Give();
}

void VipLevel::GetBuffReward() const
{
    for (const VipReward& reward : buffReward) reward.Give();
}

Coroutine VipLevelTable::PolyfillSnapshotList()
{
    FollowMovedRows(*this);
    return ReservedDatabase::PolyfillSnapshotList();
}

VipLevelReference* VipLevelTable::GetReferenceToAllocate(const VipLevelSnapshot& snapshot) const
{
    // Matches by model alone, so a saved level still finds its row if the row's level number
    // changes.
    return FindReference([&](const VipLevelReference& row) { return row.model == snapshot.model; });
}

VipLevelReference* VipLevelTable::Find(int level)
{
    return i ? i->FindReference([level](const VipLevelReference& row) { return row.level == level; }) : nullptr;
}

// --- the account's VIP experience and level

void Account::GetVipExp(int amount)
{
    // Adds as double, because an int sum could overflow before Truncate() sees it.
    intData.Set(KEY_INT_VIP_EXP, Truncate<int>(static_cast<double>(vipExp()) + amount));
    const VipLevelReference* row = VipLevelTable::Find(vipLevel());
    // The threshold is in the row of the current level: with 300 at level 2, a total of exactly
    // 300 begins level 3.
    if (!row || vipExp() < row->require_exp) return;
    // Must be stored before the report, because the validators compare their level with it.
    intData.Set(KEY_INT_VIP_LEVEL, vipLevel() + 1);
    Events::VipLevelUp.Report();
}

Coroutine Account::VipLevelInitialize()
{
    i->intData.Set(KEY_INT_VIP_EXP, i->vipExp());
    i->intData.Set(KEY_INT_VIP_LEVEL, i->vipLevel());
    // Covers the lower levels, too: at level 3, the buff rewards of levels 1, 2 and 3 are given.
    if (VipLevelTable::i)
        for (const VipLevel* row : VipLevelTable::i->instanceList)
            if (row->level() <= i->vipLevel()) row->GetBuffReward();
    co_return;
}
