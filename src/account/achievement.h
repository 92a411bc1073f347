// An achievement: a task for the player, or a hidden step of the tutorial ("system"). It has one condition, which is
// checked when a certain event is reported, and rewards that are given one after the other. The player collects the
// rewards of a task in the achievement window. A system achievement gives its rewards immediately.
//
//   <Item><model>FirstWin</model>… <condition>StageClear?context=Scenario&amp;quality=Normal&amp;stage=1</condition>
//   <reward>AddAsset?model=Currency_001&amp;amount=500, UnlockMenuData?model=Shop</reward> …</Item>
//
// The player can complete all achievements from the start. An achievement's group and its place in that group only
// decide when the window shows it.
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
// The conditions, with their parameters:
//   ContextEnter?context=Scenario · StageEnter?context=Scenario&stage=3
//   StageClear and StageEnterAfterScenarioClear?context=Scenario&quality=Normal&stage=3
//   BagSizeOnStageEnter and BagSizeOnChestLoot?context=Scenario&bagSize=10
//   RankedUnitActivate, -Enter, -Fade and -Dissolve?context=Scenario&stage=3&faction=Bot&rank=Boss
//   AssetAmount and AssetTotalAmount?model=Currency_001&amount=500 · ItemCraftCount and all other counts?amount=5
//   ApplyCoupon?key=CODE · NpcEnter?unitModel=Bram · WindowOpen?name=UIMapWindow · MapSpotFocus · CreateUnitList
// Counts and total amounts begin with the account and never start over. So a daily task can't ask for "three today".
ENUM(AchievementConditionType, ContextEnter, StageEnter, StageClear, BagSizeOnStageEnter, BagSizeOnChestLoot,
     RankedUnitActivate, RankedUnitEnter, RankedUnitFade, RankedUnitDissolve, CreateUnitList, AssetAmount,
     AssetTotalAmount, ApplyCoupon, MapSpotFocus, NpcEnter, StageEnterAfterScenarioClear, ItemPurchaseCount,
     ItemCraftCount, ItemSalvageCount, UnitSummonCount, UnitCraftCount, UnitSalvageCount, WindowOpen)
// The rewards, with their parameters. PlatformAchievement does nothing.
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
    int group_idx = 0, sub_idx = 0; // the group, and the place in it
    IconData icon;
    TranslationData translation;
    float description_format_value = 0; // the number that the description shows
    QueryData condition;                // kind and parameters
    // In the order in which they are given. Saves know a reward only by its index, so add new ones at the end. Then
    // players who have already collected the others get the new one, too.
    std::vector<QueryData> reward;
    bool system = false;
    AchievementRepeatType repeatType = AchievementRepeatType::Oneshot;

    FIELDS(model, group_idx, sub_idx, description_format_value, condition, reward, system)
    void SubInitializeData(const InstanceScheme& row) override;
};

// The condition of an achievement, ready to be checked.
class AchievementCondition {
public:
    struct Progress {
        std::int64_t current = 0, target = 1;
    };

    std::string eventName;               // event on which the condition is checked; empty if the row can't be read
    std::function<bool()> CheckValidity; // returns whether the condition is met now
    std::function<Progress()> count;     // for the progress bar; empty if the condition has only one step
    // The mode of the stage to win, for StageClear; otherwise None.
    ContextName mode = ContextName::None;

    AchievementCondition(const Achievement& achievement, const QueryData& text);

    float GetProgressValue() const; // from 0 to 1; can exceed 1 for StageClear
    std::string GetProgressText() const;

private:
    void Read(const QueryData& text);
    void SetStep(std::string event, std::function<bool()> check);
    void SetCount(std::string event, std::int64_t target, std::function<std::int64_t()> current);
    Progress GetProgress() const;

    const Achievement& achievement;
};

// One reward of an achievement: it gives something or does something.
class AchievementReward {
public:
    // What the player gets, for the reward's icon. `nullopt` if the reward does something instead.
    std::optional<ChestContent> content;
    // Unlocks menus, recipes or features for good; empty for other rewards. Running it again does no harm.
    std::function<void()> Unlock;

    AchievementReward(Achievement& achievement, int index, const QueryData& text);

    bool hasStarted() const;
    void Execute();

private:
    void Read(const QueryData& text);
    bool isUnderway() const; // the reward has started, and its event hasn't come yet

    Achievement& achievement;
    const int index;
    std::function<void()> OnExecute;
    // True if the reward ends as soon as Execute() has run. Otherwise it ends with an event: a dialog, for example,
    // ends when the player has read it.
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
    bool isComplete() const { return snapshot->is_complete; } // the condition was met
    // Returns the index of the current reward: the one that has started but not ended, or else the next one. After the
    // last reward, returns the number of rewards. Returns -1 if the achievement has no rewards.
    int rewardIndex() const { return snapshot->reward_index; }
    bool isRewarded() const;            // all rewards have started
    bool isDue() const;                 // the player can collect a reward
    std::string GetDescription() const; // translated
    // Returns whether the achievement window may show this achievement. System achievements stay hidden, and so do
    // those of a mode that isn't open yet.
    bool isOffered() const;

    void Reset();
    // Completes the achievement if it asks the player to win a stage that they have already won. An update can add
    // such an achievement.
    void CatchUp();
    // If the game was closed during the dialog of a system achievement, makes the achievement incomplete again. When
    // its condition is next met, the dialog starts again.
    void RepeatInterruptedDialog();
    // Gives the next reward. The window requests it by reporting "GetReward".
    void GetReward();
    // Marks the current reward as ended, and gives the next one.
    void RewardProgress();

private:
    bool CheckValidity() const;
    void Complete();
    bool CheckIsDailyAchievement() const { return reference->repeatType == RepeatType::Daily; }
    void CheckInfiniteAchievementReset();
};

class AchievementTable
    : public ReservedDatabase<AchievementTable, Achievement, AchievementSnapshot, AchievementReference> {
    CLASS(AchievementTable, Database)

    // Shows a badge while the player can collect a reward.
    NewMarkKeeper newMark{NewMarkKey::AchievementUpdated,
                          [this] { return InstanceExists([](const Achievement& each) { return each.isDue(); }); }};
    void RefreshNewMark() { newMark.Refresh(); }

    // Returns the number of the stage that the player must win to unlock the menu, or 0 if there is none.
    static int FindOpeningStage(const std::string& menuName);

    bool usePostprocessInstanceList() const override { return true; }

protected:
    Coroutine PolyfillSnapshotList() override;
    Coroutine PostprocessInstanceList() override;
    AchievementReference* GetReferenceToAllocate(const AchievementSnapshot& snapshot) const override;
};

namespace AccountExtension {
// Returns the next achievement of the same group, or `nullptr` after the last.
Achievement* FindNextAchievement(const Achievement& achievement);
}
