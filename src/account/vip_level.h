// The levels of the best customers, in the city the lanterns of its shopping street. Each pays some rewards once, when
// it is reached, and gives others for good: those are not saved, so every start gives them again. What the shop sells
// for diamonds brings experience (Product::CompletePurchase).
//
//   <Item><model>Patron</model><level>2</level><require_exp>300</require_exp>
//       <instant_reward>AddAsset?model=Currency_002&amp;amount=50</instant_reward>
//       <buff_reward>BonusBagSize?amount=5, BonusRosterSize?amount=5</buff_reward></Item>
#pragma once

#include "account/chest_content.h"
#include "account/vip_level_snapshot.h"
#include "core/query_data.h"
#include "data/tables.h"
#include "events/trigger.h"
#include "units/new_mark_keeper.h"

#include <vector>

class VipLevelTable;
struct Storage;

ENUM(VipLevelRewardType, None, AddAsset, CreateUnit, BonusInventorySize, BonusBagSize, BonusRosterSize)

// Something to have, or more room in a storage.
struct VipReward {
    using Type = VipLevelRewardType;

    explicit VipReward(const QueryData& text); // throws what is wrong with it
    void Give() const;

    Type type;
    ChestContent content;
    int level = 0;                    // of a hero
    const Storage* storage = nullptr; // none for something to have
    int places = 0;
};

class VipLevelReference : public InstanceReference {
public:
    std::string model;
    int level = 0;
    int require_exp = 0; // all that was ever earned, from which on the level is left
    std::vector<QueryData> instant_reward, buff_reward;

    FIELDS(model, level, require_exp, instant_reward, buff_reward)
    void SubInitializeData(const InstanceScheme& row) override;
};

class VipLevel : public ReservedInstance<VipLevelSnapshot, VipLevelReference, VipLevelTable>,
                 public ITriggerEventListener {
public:
    using ReservedInstance::ReservedInstance;
    void OnCreate() override;

    int level() const { return reference->level; }
    std::string GetTitle() const; // translated
    // Its rewards have been paid, but the player hasn't seen it since.
    bool hasNewMark() const { return snapshot->is_complete && isNew(); }
    void GetInstantReward() const; // what comes once
    void GetBuffReward() const;    // what is given anew at each start

    std::vector<VipReward> instantReward, buffReward;

private:
    bool CheckProgressingVipLevel() const;
    void Progress();
    void PlayNotice() const;
};

class VipLevelTable : public ReservedDatabase<VipLevelTable, VipLevel, VipLevelSnapshot, VipLevelReference> {
    CLASS(VipLevelTable, Database)
    static VipLevelReference* Find(int level); // none when there is no such level

    void RefreshNewMark() { newMark.Refresh(); }

protected:
    Coroutine PolyfillSnapshotList() override;
    VipLevelReference* GetReferenceToAllocate(const VipLevelSnapshot& snapshot) const override;

private:
    NewMarkKeeper newMark{NewMarkKey::ShopUpdated,
                          [this] { return InstanceExists([](const VipLevel& level) { return level.hasNewMark(); }); }};
};
