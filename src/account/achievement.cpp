/*
 * Carries an achievement from its event to its last reward, with all progress kept in the
 * snapshot. OnCreate() builds the condition and the rewards from the table row and listens for
 * events. The condition's event leads through CheckValidity() to Complete(); after that,
 * GetReward() and RewardProgress() take turns until no reward is left. Once the instances exist,
 * PostprocessInstanceList() restores interrupted dialogs, catches up on past victories and repeats
 * unlocks.
 */
#include "account/achievement.h"

#include "common/translation.h"
#include "core/type_parsing.h"
#include "data/moved_rows.h"
#include "engine/game_time.h"
#include "events/events.h"
#include "stages/context.h"
#include "ui/ui_notice.h"

#include <algorithm>

DEFINE_CLASS(AchievementTable)

void AchievementReference::SubInitializeData(const InstanceScheme& row)
{
    icon = {row["icon_atlas"], row["icon_sprite"]};
    translation = {row["key_title"], row["key_description"]};
    repeatType = row["repeat_type"];
    // Group and place are part of the MID, so it changes when a row moves: FirstWin in group 2 at
    // place 3 gives FirstWin_2_3. GetReferenceToAllocate() therefore compares only the model.
    MID = FormatText("{0}_{1}_{2}", model, group_idx, sub_idx);
}

AchievementSnapshot::AchievementSnapshot(const AchievementReference& reference)
    : InstanceSnapshot(reference), model(reference.model), group_idx(reference.group_idx),
      reward_state(reference.reward.size()), reward_index(reference.reward.empty() ? -1 : 0)
{}

// Returns the number of the local day of a time stamp, which is in milliseconds since 1970.
static std::int64_t DayOf(double timestamp)
{
    const auto sinceEpoch = static_cast<std::int64_t>(timestamp) * (WallClock::ticksPerSecond / 1000);
    // The conversion to local time comes before the division, so the day number changes at local
    // midnight and not at midnight UTC.
    return WallClock::ToLocal(WallClock::ticksAt1970 + sinceEpoch) / (86400 * WallClock::ticksPerSecond);
}

void Achievement::OnCreate()
{
    if (snapshot->reward_state.size() != reference->reward.size()) { // an update has changed the rewards
        // With two rewards given and a third one added, the flags go from {true, true} to {true,
        // true, false}. The index is already 2, so the new reward is next.
        snapshot->reward_state.resize(reference->reward.size());
        SetDirty();
    }
    condition = std::make_unique<Condition>(*this, reference->condition);
    for (std::size_t i = 0; i < reference->reward.size(); ++i)
        reward.push_back(std::make_unique<Reward>(*this, static_cast<int>(i), reference->reward[i]));
    if (!condition->eventName.empty())
        Listen(condition->eventName,
               {.validator = Bind<&Achievement::CheckValidity>(this), .confirm = Bind<&Achievement::Complete>(this)});
    Listen(Events::GetReward,
           {.validator = Events::GetReward.IsAbout(this), .confirm = Bind<&Achievement::GetReward>(this)});
    Listen(Events::RewardProgress,
           {.validator = Events::RewardProgress.IsAbout(this), .confirm = Bind<&Achievement::RewardProgress>(this)});
    Listen(Events::DateChange, {.validator = Bind<&Achievement::CheckIsDailyAchievement>(this),
                                .confirm = Bind<&Achievement::Reset>(this)});
    Trigger::Register(*this);
    // A creation time in the future would keep the day comparison below false, and a daily
    // achievement would miss its reset.
    if (snapshot->timestamp_created > Get::timestamp()) { // the clock was ahead when the state was created
        snapshot->timestamp_created = Get::timestamp();
        SetDirty();
    }
    // A new day may have begun while the game was closed.
    if (CheckIsDailyAchievement() && DayOf(snapshot->timestamp_created) < DayOf(Get::timestamp())) Reset();
    CheckInfiniteAchievementReset();
}

bool Achievement::isRewarded() const
{
    // This is also true for an empty list, so an achievement without rewards is never due.
    return std::ranges::all_of(snapshot->reward_state, std::identity());
}

bool Achievement::isDue() const
{
    return !reference->system && isComplete() && !isRewarded();
}

std::string Achievement::GetDescription() const
{
    return Translation::Get(reference->translation.description, reference->description_format_value);
}

bool Achievement::isOffered() const
{
    const Context* mode = ContextExtension::ToContext(condition->mode);
    return !reference->system && (!mode || mode->isEnable());
}

bool Achievement::CheckValidity() const
{
    return isAvailable() && !isComplete() && condition->CheckValidity();
}

// An achievement that repeats isn't completed for a past victory: it waits for the next one.
void Achievement::CatchUp()
{
    const bool isNight = reference->condition.app == EnumName(AchievementConditionType::StageClear);
    if (reference->repeatType != RepeatType::Oneshot || !isNight || !isAvailable() || isComplete() || !condition->count)
        return;
    // For stage 3 at Normal, a best result of stage 5 at Normal gives 5 of 3, which is enough.
    const auto progress = condition->count();
    if (progress.current < progress.target) return;
    if (reference->system) return Complete();
    snapshot->is_complete = true; // no notice: the player finds it in the window
    SetDirty();
}

void Achievement::RepeatInterruptedDialog()
{
    const int index = rewardIndex();
    if (!reference->system || !isComplete() || index >= std::ssize(reward) || !reward[index]->hasStarted() ||
        reference->reward[index].app != EnumName(AchievementRewardType::OpenDialog))
        return;
    // The index stays, so earlier rewards aren't given again. With AddAsset and then OpenDialog,
    // the flags go from {true, true} to {true, false} and the index remains 1.
    snapshot->is_complete = snapshot->reward_state[index] = false;
    SetDirty();
}

void Achievement::Complete()
{
    // Has to be set before GetReward(): that call can run as far as Reset() for an infinite
    // achievement, and setting the flag afterwards would mark the fresh snapshot as complete.
    snapshot->is_complete = true;
    SetDirty();
    if (reference->system) {
        GetReward();
        return;
    }
    UINotice::Play("UIAchievementNotice",
                   {Translation::Get("Achievement_Notice_ACHIEVEMENT_ACHIEVED_FORMAT", GetDescription()), "Common",
                    "Icon_Menu_Quest"});
    database()->RefreshNewMark();
}

// Gives the next reward. Most rewards end immediately and call RewardProgress(), which calls this function again. So a
// single call may give all rewards, and then reset an achievement that repeats.
void Achievement::GetReward()
{
    const int index = rewardIndex();
    if (index >= 0 && index < static_cast<int>(reward.size())) {
        // Marked before Execute(), because an immediate reward moves the index on and starts the
        // next reward before Execute() returns.
        snapshot->reward_state[index] = true;
        SetDirty();
        reward[index]->Execute();
        return;
    }
    CheckInfiniteAchievementReset();
    database()->RefreshNewMark();
}

void Achievement::RewardProgress()
{
    if (rewardIndex() < static_cast<int>(reward.size())) {
        ++snapshot->reward_index;
        SetDirty();
    }
    GetReward();
}

void Achievement::CheckInfiniteAchievementReset()
{
    if (reference->repeatType == RepeatType::Infinite) Reset();
}

void Achievement::Reset()
{
    const std::string SID = snapshot->SID(); // keep the record's name, even if the row has moved to another group
    *snapshot = AchievementSnapshot(*reference);
    snapshot->_SID = SID;
    SetDirty();
    database()->RefreshNewMark();
}

Coroutine AchievementTable::PolyfillSnapshotList()
{
    FollowMovedRows(*this);
    return ReservedDatabase::PolyfillSnapshotList();
}

// Repeats the unlocks of completed achievements: a damaged save may have lost some, and an update may have added
// others.
Coroutine AchievementTable::PostprocessInstanceList()
{
    for (Achievement* achievement : instanceList) {
        // Goes before CatchUp(): a one-time StageClear achievement whose dialog was interrupted is
        // then incomplete again, so CatchUp() can complete it and restart the dialog at once.
        achievement->RepeatInterruptedDialog();
        achievement->CatchUp();
    }
    // A separate loop, so that it also covers what CatchUp() has just completed. A system
    // achievement repeats all its unlocks, even those still waiting behind a dialog; a task
    // repeats only those already collected.
    for (const Achievement* achievement : instanceList)
        for (const auto& reward : achievement->reward)
            if (reward->Unlock && achievement->isComplete() && (achievement->reference->system || reward->hasStarted()))
                reward->Unlock();
    co_return;
}

AchievementReference* AchievementTable::GetReferenceToAllocate(const AchievementSnapshot& snapshot) const
{
    return FindReference([&](const AchievementReference& row) { return row.model == snapshot.model; });
}

int AchievementTable::FindOpeningStage(const std::string& menuName)
{
    if (!i) return 0;
    const QueryData opening{"UnlockMenuData", {{"model", menuName}}};
    // If FirstWin has stage=1 in its condition and unlocks Shop, the result for Shop is 1. An
    // achievement without a stage parameter is passed over.
    for (const Achievement* achievement : i->instanceList)
        if (std::ranges::count(achievement->reference->reward, opening))
            for (const QueryClauseData& clause : achievement->reference->condition.clauseData)
                if (clause.key == "stage") return StringAndGenericTypeExchangeExtension::ToType<int>(clause.value);
    return 0;
}

Achievement* AccountExtension::FindNextAchievement(const Achievement& achievement)
{
    Achievement* next = nullptr;
    // The list needs no order and the places may have gaps: after place 2 of 1, 2 and 5 comes 5.
    for (Achievement* other : AchievementTable::i->instanceList)
        if (other->group_idx() == achievement.group_idx() && other->sub_idx() > achievement.sub_idx() &&
            (!next || other->sub_idx() < next->sub_idx()))
            next = other;
    return next;
}
