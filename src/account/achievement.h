// A quest, or a step of the tutorial: one condition, heard on the bus, and rewards that are given in order. Quests
// stand in their window, where the player collects; system rows are never shown and give at once.
//
//   <Item><model>FirstWin</model>… <condition>StageClear?context=Scenario&amp;quality=Normal&amp;stage=1</condition>
//   <reward>AddAsset?model=Currency_001&amp;amount=500, UnlockMenuData?model=Shop</reward> …</Item>
//
// All rows listen from the start. The group and the place in it only say what the window shows after what.
#pragma once

#include "account/achievement_snapshot.h"
#include "account/chest_content.h"
#include "core/query_data.h"
#include "core/stage_enums.h"
#include "data/icon_data.h"
#include "data/tables.h"
#include "data/translation_data.h"
#include "events/trigger.h"
#include "units/new_mark_keeper.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

class Achievement;
class AchievementTable;

ENUM(AchievementRepeatType, Oneshot, Daily, Infinite)
// What a row can wait for. Each kind takes the parameters that stand here:
//   ContextEnter?context=Scenario · StageEnter?context=Scenario&stage=3
//   StageClear and StageEnterAfterScenarioClear?context=Scenario&quality=Normal&stage=3
//   BagSizeOnStageEnter and BagSizeOnChestLoot?context=Scenario&bagSize=10
//   RankedUnitActivate, -Enter, -Fade and -Dissolve?context=Scenario&stage=3&faction=Bot&rank=Boss
//   AssetAmount and AssetTotalAmount?model=Currency_001&amount=500 · ItemCraftCount and all other counts?amount=5
//   ApplyCoupon?key=CODE · NpcEnter?unitModel=Bram · WindowOpen?name=UIMapWindow · MapSpotFocus · CreateUnitList
ENUM(AchievementConditionType, ContextEnter, StageEnter, StageClear, BagSizeOnStageEnter, BagSizeOnChestLoot,
     RankedUnitActivate, RankedUnitEnter, RankedUnitFade, RankedUnitDissolve, CreateUnitList, AssetAmount,
     AssetTotalAmount, ApplyCoupon, MapSpotFocus, NpcEnter, StageEnterAfterScenarioClear, ItemPurchaseCount,
     ItemCraftCount, ItemSalvageCount, UnitSummonCount, UnitCraftCount, UnitSalvageCount, WindowOpen)
// What it can give or do; PlatformAchievement does nothing:
//   AddAsset?model=Currency_001&amount=500 · CreateItem?model=Sword_Rare · CreateUnit?model=Dagna&star=2
//   UnlockMenuData?model=Shop · UnlockSpotData?model=Scenario_Normal_5 · UnlockUnitRecipe?model=Lume
//   UnlockItemRecipe?rarity=Rare · UnlockAllRecipe · UnlockAutoSkillCast · UnlockBattleSpeed · SetTutorialComplete
//   OpenDialog?model=UIDialogCutscene_001 · CreateNickname · LoadStage?context=Scenario&quality=Normal&index=5
//   SetFadingUnitState?figureStateID=Surrender
ENUM(AchievementRewardType, None, OpenDialog, AddAsset, CreateItem, CreateUnit, LoadStage, SetFadingUnitState,
     CreateNickname, PlatformAchievement, UnlockMenuData, UnlockSpotData, SetTutorialComplete, UnlockItemRecipe,
     UnlockUnitRecipe, UnlockAllRecipe, UnlockAutoSkillCast, UnlockBattleSpeed)

class AchievementReference : public InstanceReference {
public:
    std::string model;
    int group_idx = 0, sub_idx = 0; // its chain, and the place in it
    IconData icon;
    TranslationData translation;
    float description_format_value = 0; // fills the description
    QueryData condition;                // its kind and parameters
    std::vector<QueryData> reward;      // in the order in which they are given
    bool system = false;
    AchievementRepeatType repeatType = AchievementRepeatType::Oneshot;

    FIELDS(model, group_idx, sub_idx, description_format_value, condition, reward, system)
    void SubInitializeData(const InstanceScheme& row) override;
};

// What an achievement waits for.
class AchievementCondition {
public:
    struct Progress {
        std::int64_t current = 0, target = 1;
    };

    std::string eventName;               // on which it looks; empty when the row can't be read
    std::function<bool()> CheckValidity; // whether it is met now
    std::function<Progress()> count;     // none where it is met at once or not at all
    // The mode whose stages it asks for, if it does.
    ContextName mode = ContextName::None;

    AchievementCondition(const Achievement& achievement, const QueryData& text);

    float GetProgressValue() const; // 1 for what is done
    std::string GetProgressText() const;

private:
    void Read(const QueryData& text);
    void SetStep(std::string event, std::function<bool()> check);
    void SetCount(std::string event, std::int64_t target, std::function<std::int64_t()> current);
    Progress GetProgress() const;

    const Achievement& achievement;
};

// What an achievement gives or does.
class AchievementReward {
public:
    // What the player gets, for a picture of it; none for what is no thing.
    std::optional<ChestContent> content;
    // Opens a menu, recipes or a comfort for good; again, it changes nothing. None for the others.
    std::function<void()> Open;

    AchievementReward(Achievement& achievement, int index, const QueryData& text);

    bool isComplete() const; // it has been given, or is being given
    void Execute();

private:
    void Read(const QueryData& text);
    bool isUnderway() const; // it has begun, and waits for its event

    Achievement& achievement;
    const int index;
    std::function<void()> OnExecute;
    // Whether it is over as soon as it is done. Others wait for an event, on which the achievement goes on.
    bool autoProgress = true;
};

class Achievement : public ReservedInstance<AchievementSnapshot, AchievementReference, AchievementTable>,
                    public ITriggerEventListener {
public:
    using Condition = AchievementCondition;
    using Reward = AchievementReward;
    using RepeatType = AchievementRepeatType;

    static constexpr const char *LOG_FORMAT_INVALID_CONDITION_NAME = "Invalid Achievement Condition Name: {0}",
                                *LOG_FORMAT_INVALID_ACTION_NAME = "Invalid Achievement Action Name: {0}";

    using ReservedInstance::ReservedInstance;
    void OnCreate() override;

    std::unique_ptr<Condition> condition;
    std::vector<std::unique_ptr<Reward>> reward; // in the order in which they are given

    const std::string& model() const { return reference->model; }
    int group_idx() const { return reference->group_idx; }
    int sub_idx() const { return reference->sub_idx; }
    bool isAvailable() const { return snapshot->is_available; }
    bool isComplete() const { return snapshot->is_complete; }  // the condition has been met
    int rewardIndex() const { return snapshot->reward_index; } // the next one to give
    bool isRewarded() const;                                   // all have been given
    std::string GetDescription() const;                        // translated
    bool isOffered() const; // the window shows it: no system row, and in no mode that hasn't opened yet

    // Begins anew.
    void Reset();
    // Counts a night that the player had held before this row was there.
    void CatchUp();
    // A story in which the game was ended is told again, once its condition is met again.
    void TakeUpStory();
    // Gives the reward that is due. The window asks for it by "GetReward" with itself as progressingAchievement.
    void GetReward();
    // The reward in progress has come to its end: on to the next one.
    void RewardProgress();

private:
    bool CheckValidity() const;
    void Complete();
    bool CheckProgressingAchievement() const;
    bool CheckIsDailyAchievement() const { return reference->repeatType == RepeatType::Daily; }
    void CheckInfiniteAchievementReset();
};

class AchievementTable
    : public ReservedDatabase<AchievementTable, Achievement, AchievementSnapshot, AchievementReference> {
    CLASS(AchievementTable, Database)

    // Whether there is something to collect.
    NewMarkKeeper newMark{NewMarkKey::AchievementUpdated, [this] {
                              return InstanceExists([](const Achievement& achievement) {
                                  return !achievement.reference->system && achievement.isComplete() &&
                                         !achievement.isRewarded();
                              });
                          }};
    void RefreshNewMark() { newMark.Refresh(); }

    // The stage whose victory opens the menu of this name, 0 for none.
    static int FindOpeningStage(const std::string& menuName);

    bool usePostprocessInstanceList() const override { return true; }

protected:
    Coroutine PolyfillSnapshotList() override;
    Coroutine PostprocessInstanceList() override;
    AchievementReference* GetReferenceToAllocate(const AchievementSnapshot& snapshot) const override;
};

namespace AccountExtension {
// The next step of its chain; none after the last.
Achievement* FindNextAchievement(const Achievement& achievement);
}
