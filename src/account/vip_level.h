// VIP levels, which the player knows as the lanterns of Lantern Street. Buying products in the shop gives the
// experience for them (Product::CompletePurchase). A level gives its instant rewards once. Its buff rewards last, but
// aren't saved: each start of the game gives them again.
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

// One reward of a VIP level: an asset, a hero, or more room in a storage.
struct VipReward {
    using Type = VipLevelRewardType;

    explicit VipReward(const QueryData& text); // throws an exception if the text can't be read
    void Give() const;

    Type type;
    ChestContent content;
    int level = 0;                    // of the hero
    const Storage* storage = nullptr; // `nullptr` for assets and heroes
    int places = 0;                   // extra room in `storage`
};

class VipLevelReference : public InstanceReference {
public:
    std::string model;
    int level = 0;
    int require_exp = 0; // total experience at which the next level begins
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
    // Returns whether the level was reached and the player hasn't looked at it since.
    bool hasNewMark() const { return snapshot->is_complete && isNew(); }
    void GetInstantReward() const; // gives the rewards that the player gets only once
    void GetBuffReward() const;    // gives the lasting rewards; called again at each start

    std::vector<VipReward> instantReward, buffReward;

private:
    bool CheckProgressingVipLevel() const;
    void Progress();
    void PlayNotice() const;
};

class VipLevelTable : public ReservedDatabase<VipLevelTable, VipLevel, VipLevelSnapshot, VipLevelReference> {
    CLASS(VipLevelTable, Database)
    static VipLevelReference* Find(int level); // `nullptr` if there is no such level

    void RefreshNewMark() { newMark.Refresh(); }

protected:
    Coroutine PolyfillSnapshotList() override;
    VipLevelReference* GetReferenceToAllocate(const VipLevelSnapshot& snapshot) const override;

private:
    NewMarkKeeper newMark{NewMarkKey::ShopUpdated,
                          [this] { return InstanceExists([](const VipLevel& level) { return level.hasNewMark(); }); }};
};
