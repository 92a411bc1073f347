#include "account/vip_level.h"

#include "account/account.h"
#include "account/asset.h"
#include "core/query_parameter.h"
#include "data/events.h"
#include "data/moved_rows.h"
#include "platform/log.h"
#include "ui/ui.h"
#include "ui/ui_notice.h"
#include "units/unit.h"

DEFINE_CLASS(VipLevelTable)

void VipLevelReference::SubInitializeData(const VipLevelScheme& scheme)
{
    model = scheme.model;
    level = scheme.level;
    require_exp = scheme.require_exp;
    for (const std::string& text : scheme.instant_reward)
        instant_reward.push_back(QueryDataExtension::ToQueryData(text, "None"));
    for (const std::string& text : scheme.buff_reward)
        buff_reward.push_back(QueryDataExtension::ToQueryData(text, "None"));
}

VipLevelSnapshot::VipLevelSnapshot(const VipLevelReference& reference)
    : ModelSnapshot(reference), level(reference.level)
{
    model = reference.model;
}

static VipLevel::Reward ToReward(const QueryData& text)
{
    using Type = VipLevelRewardType;
    const auto addTo = [&](const Storage& storage) -> VipLevel::Reward {
        return [&storage, amount = Parameter<int>(text, "amount")] { storage.AddBonus(amount); };
    };
    switch (StringAndGenericTypeExchangeExtension::ToType<Type>(text.app)) {
    case Type::AddAsset:
        return [model = Parameter<std::string>(text, "model"), amount = Parameter<int>(text, "amount")] {
            if (Asset* asset = AssetExtension::ToAssetEntity(model)) asset->Add(amount);
        };
    case Type::CreateUnit:
        return [model = Parameter<std::string>(text, "model"), star = Parameter<int>(text, "star"),
                level = Parameter<int>(text, "level")] {
            const Unit* unit = Unit::Create(true, UnitFactionName::Player, model, star, level);
            if (unit && UI::i) UINotice::PlayQueued("UICreateUnitNotice", {unit->SID()});
        };
    case Type::BonusInventorySize: return addTo(Storage::inventory);
    case Type::BonusBagSize: return addTo(Storage::bag);
    case Type::BonusRosterSize: return addTo(Storage::roster);
    case Type::None: break;
    }
    return {};
}

static std::vector<VipLevel::Reward> ToRewards(const VipLevelReference& row, const std::vector<QueryData>& texts)
{
    std::vector<VipLevel::Reward> rewards;
    for (const QueryData& text : texts) try {
            if (VipLevel::Reward reward = ToReward(text)) rewards.push_back(std::move(reward));
        } catch (const std::exception& error) {
            Log::Error(FormatText("Invalid VIP Reward: {0} ({1}: {2})", text.app, row.MID, error.what()));
        }
    return rewards;
}

void VipLevel::OnCreate()
{
    instantReward = ToRewards(*reference, reference->instant_reward);
    buffReward = ToRewards(*reference, reference->buff_reward);
    Listen(Events::VipLevelUp,
           {.validator = Bind<&VipLevel::CheckProgressingVipLevel>(this), .confirm = Bind<&VipLevel::Progress>(this)});
    Trigger::i->Register(*this);
}

bool VipLevel::CheckProgressingVipLevel() const
{
    return level() == Account::i->vipLevel();
}

void VipLevel::Progress()
{
    if (!std::exchange(snapshot->is_complete, true)) {
        SetDirty();
        for (const Reward& reward : instantReward) reward();
    }
    GetBuffReward();
}

void VipLevel::GetBuffReward() const
{
    for (const Reward& reward : buffReward) reward();
}

Routine VipLevelTable::PolyfillSnapshotList()
{
    FollowMovedRows(*this);
    return ReservedDatabase::PolyfillSnapshotList();
}

VipLevelReference* VipLevelTable::GetReferenceToAllocate(const VipLevelSnapshot& snapshot) const
{
    return FindReference([&](const VipLevelReference& row) { return row.model == snapshot.model; });
}

// --- the account's part

void Account::GetVipExp(int amount)
{
    intData.Set(KEY_INT_VIP_EXP, vipExp() + amount);
    const VipLevelReference* row =
        VipLevelTable::i->FindReference([this](const VipLevelReference& row) { return row.level == vipLevel(); });
    if (!row || vipExp() < row->require_exp) return;
    intData.Set(KEY_INT_VIP_LEVEL, vipLevel() + 1);
    Events::VipLevelUp.Tell();
}

Routine Account::VipLevelInitialize()
{
    i->intData.Set(KEY_INT_VIP_EXP, i->vipExp());
    i->intData.Set(KEY_INT_VIP_LEVEL, i->vipLevel());
    if (VipLevelTable::i)
        for (const VipLevel* row : VipLevelTable::i->instanceList)
            if (row->level() <= i->vipLevel()) row->GetBuffReward();
    co_return;
}
