// The levels of the best customers. Each pays some rewards once, when it is reached, and gives others for good: those
// are not saved, so every start gives them again.
//
//   <Item><model>Patron</model><level>2</level><require_exp>300</require_exp>
//       <instant_reward>AddAsset?model=Currency_002&amp;amount=50</instant_reward>
//       <buff_reward>BonusBagSize?amount=5, BonusRosterSize?amount=5</buff_reward></Item>
#pragma once

#include "account/vip_level_snapshot.h"
#include "core/query_data.h"
#include "data/tables.h"
#include "data/trigger.h"

#include <functional>
#include <vector>

class VipLevelTable;

ENUM(VipLevelRewardType, None, AddAsset, CreateUnit, BonusInventorySize, BonusBagSize, BonusRosterSize)

class VipLevelScheme : public InstanceScheme {
public:
    std::string model;
    int level = 0, require_exp = 0;
    std::vector<std::string> instant_reward, buff_reward;

    FIELDS(model, level, require_exp, instant_reward, buff_reward)

protected:
    std::string GetMID() const override { return FormatText("{0}_{1}", model, level); }
};

class VipLevelReference : public InstanceReference {
public:
    std::string model;
    int level = 0;
    int require_exp = 0; // all that was ever earned, from which on the level is left
    std::vector<QueryData> instant_reward, buff_reward;

    void SubInitializeData(const VipLevelScheme& scheme);
};

class VipLevel : public ReservedInstance<VipLevelSnapshot, VipLevelReference, VipLevelTable>,
                 public ITriggerEventListener {
public:
    using Reward = std::function<void()>;

    using ReservedInstance::ReservedInstance;
    void OnCreate() override;

    int level() const { return reference->level; }
    void GetBuffReward() const;

private:
    bool CheckProgressingVipLevel() const;
    void Progress();

    std::vector<Reward> instantReward, buffReward;
};

class VipLevelTable
    : public ReservedDatabase<VipLevelTable, VipLevel, VipLevelSnapshot, VipLevelScheme, VipLevelReference> {
    CLASS(VipLevelTable, Database)

protected:
    Routine PolyfillSnapshotList() override;
    VipLevelReference* GetReferenceToAllocate(const VipLevelSnapshot& snapshot) const override;
};
