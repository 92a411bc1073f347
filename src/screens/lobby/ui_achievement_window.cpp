/*
 * Shows one row for each group of achievements: the step that the player has reached. Rebuild
 * creates the rows, and later events only refresh them. A row's button asks for the reward through
 * Events::GetReward, and the same event refreshes the rows. Once all rewards of a step are
 * collected, its row turns itself into the group's next step. The rows are thus replaced only by
 * Rebuild, at the start and after a reset.
 */
#include "screens/lobby/ui_achievement_window.h"

#include "account/achievement.h"
#include "common/app_preferences.h"
#include "common/translation.h"
#include "core/format.h"
#include "engine/widgets/scroll_view.h"
#include "events/events.h"
#include "screens/parts/content_icon.h"
#include "ui/ui.h"

#include <algorithm>
#include <tuple>

DEFINE_CLASS(UIAchievementWindow)
DEFINE_CLASS(UIAchievementDetail)

void UIAchievementWindow::OnStartSubRoutine()
{
    // Closing a window also refreshes the rows: a tap on a reward can open another window, and what the player does
    // there may complete an achievement.
    for (const char* change :
         {Events::GetReward.name, Events::RewardProgress.name, Events::DateChange.name, Events::WindowClose.name})
        Listen(change, {.confirm = refreshing.scheduler()});
    Rebuild();
    // Needs the rows from Rebuild. It runs only at the start, so a later refresh doesn't scroll
    // the list away from what the player is reading.
    ShowReward();
}

void UIAchievementWindow::OnEnableSubRoutine()
{
    if (debugButtonContainer) debugButtonContainer->SetActive(AppPreferences::debugMode());
}

void UIAchievementWindow::OnClick_ResetAchievementButton()
{
    const QueryClauseData ofNights{"context", "Scenario"};
    for (Achievement* task : AchievementTable::i->instanceList)
        if (!task->reference->system && std::ranges::count(task->reference->condition.clauseData, ofNights))
            task->Reset();
    // A reset can bring back earlier steps, while a refreshed row only moves forward, so the rows
    // are made anew.
    Rebuild();
}

void UIAchievementWindow::Rebuild()
{
    for (const auto& row : list)
        if (row) Destroy(row->object());
    list.clear();
    auto steps = AchievementTable::i->FindInstances([](const Achievement& each) { return each.isOffered(); });
    // Puts the steps of a group next to each other and in order, which the loop below relies on.
    std::ranges::stable_sort(steps, {},
                             [](const Achievement* each) { return std::tuple(each->group_idx(), each->sub_idx()); });
    for (std::size_t i = 0; i < steps.size(); ++i) {
        // Picks the first step of the group with rewards left, or the last step if there is none.
        // If steps 1 and 2 of 4 are rewarded, both are skipped, step 3 gets the row, and the inner
        // loop passes over step 4.
        const bool isLast = i + 1 == steps.size() || steps[i + 1]->group_idx() != steps[i]->group_idx();
        if (steps[i]->isRewarded() && !isLast) continue;
        AddRow(*steps[i]);
        while (i + 1 < steps.size() && steps[i + 1]->group_idx() == steps[i]->group_idx()) ++i;
    }
    UI::ResetGrid(grid, false);
}

// Scrolls down until the first reward that can be collected is visible. The red dot promises one, but the list is
// longer than the window.
void UIAchievementWindow::ShowReward()
{
    const auto due = std::ranges::find_if(list, [](const auto& row) { return row->achievement->isDue(); });
    if (due == list.end()) return;
    const SceneObject& row = (*due)->object();
    auto* view = row.GetAbove<ScrollView>();
    if (!view) return;
    // How far the row's centre lies below the view's centre; y grows upwards.
    const float distance = view->object().WorldPosition().y - row.WorldPosition().y;
    // The greatest distance at which the whole row still fits into the view. With a view of 600
    // and a row of 100, that is 250: a row 700 below the centre scrolls by 450, and a row 200
    // below doesn't scroll.
    const float visible = (view->object().size.y - row.size.y) / 2;
    view->Scroll({0, std::max(distance - visible, 0.0f)});
}

void UIAchievementWindow::AddRow(const Achievement& achievement)
{
    auto* row = grid ? UI::AddInstance<UIAchievementDetail>(grid->object()) : nullptr;
    if (!row) return;
    list.emplace_back(row);
    // Padded to three digits, because as plain text "10" would come before "2", while "010" comes
    // after "002".
    row->object().name = ToText(list.size(), "D3"); // the grid sorts by name
    row->Initialize(achievement.SID());
}

void UIAchievementWindow::Refresh()
{
    for (const auto& row : list) row->Refresh();
}

// --- the row of an achievement

void UIAchievementDetail::Initialize(const std::string& identifier)
{
    // Also called when the row moves on to its next step, so everything that belongs to the old
    // step has to be replaced here.
    SID = identifier;
    achievement = AchievementTable::i->FindBySID(SID);
    if (!achievement) return;
    title->text = Translation::Get(achievement->reference->translation.title);
    description->text = achievement->GetDescription();
    icon->Show(achievement->reference->icon.atlasName, achievement->reference->icon.spriteName);
    ShowRewards();
    ShowProgress();
}

void UIAchievementDetail::ShowRewards()
{
    for (const auto& shown : iconList)
        if (shown) Destroy(*shown);
    iconList.clear();
    iconIndexList.clear();
    // Rewards without content or without an icon take no slot, so slots and rewards can differ. If
    // the second of three rewards has no content, slots 0 and 1 show rewards 0 and 2, and
    // iconIndexList holds 0 and 2 for ShowProgress.
    for (int i = 0; i < static_cast<int>(achievement->reward.size()); ++i) {
        const auto& content = achievement->reward[i]->content;
        if (!content || iconList.size() == rewardIconList.size()) continue;
        SceneObject* shown = AddContentIcon(*rewardIconList[iconList.size()].frame, *content);
        if (!shown) continue;
        ContentExplanation::AddTo(*shown, *content);
        iconList.emplace_back(shown);
        iconIndexList.push_back(i);
    }
    for (std::size_t slot = 0; slot < rewardIconList.size(); ++slot)
        rewardIconList[slot].frame->SetActive(slot < iconList.size());
    if (iconList.empty()) return;

    // Widens the title and the description up to the leftmost icon.
    constexpr float gap = 22;
    // The slots run from right to left, so the last one used is the leftmost.
    const SceneObject& nearest = *rewardIconList[iconList.size() - 1].frame;
    for (SceneObject* line : {&title->object(), &description->object()}) {
        // Positions are centres, so the left edge is kept while the width changes, and repeated
        // calls don't shift the text. A line at 0 with width 200 begins at -100. If the icon's
        // left edge is at 220, the text ends at 198, which gives width 298 and position 49.
        const float begin = line->position.x - line->size.x / 2;
        line->size.x = nearest.position.x - nearest.size.x / 2 - gap - begin;
        line->position.x = begin + line->size.x / 2;
    }
}

void UIAchievementDetail::ShowProgress()
{
    progressBar->SetValue(achievement->condition->GetProgressValue());
    progressText->text = achievement->condition->GetProgressText();
    for (std::size_t slot = 0; slot < iconIndexList.size(); ++slot)
        rewardIconList[slot].achieveMarker->SetActive(achievement->reward[iconIndexList[slot]]->hasStarted());
    // With two rewards, the button shows at index 0 and 1 and disappears at 2, when both are
    // collected.
    const bool isDue =
        achievement->isComplete() && achievement->rewardIndex() < static_cast<int>(achievement->reward.size());
    rewardButton->object().SetActive(isDue);
    progressText->object().SetActive(!isDue); // long numbers would show on both sides of the button
}

void UIAchievementDetail::Refresh()
{
    // During the effect, another refresh would start a second change.
    if (!achievement || isChanging) return;
    ShowProgress();
    if (!achievement->isComplete() || !achievement->isRewarded()) return;
    Achievement* next = AccountExtension::FindNextAchievement(*achievement);
    // If the next step isn't offered yet, the finished one stays, and a later refresh tries again.
    if (next && next->isOffered()) StartCoroutine(ChangeRoutine(next));
}

Coroutine UIAchievementDetail::ChangeRoutine(Ref<Achievement> next)
{
    isChanging = true;
    if (changeEffect) changeEffect->PlayForward();
    co_await Seconds(0.5f);
    // Cleared before Initialize, so the row accepts refreshes again even if the next step no
    // longer exists.
    isChanging = false;
    if (next) Initialize(next->SID());
    if (changeEffect) changeEffect->PlayBackward();
}

void UIAchievementDetail::GetReward()
{
    // Hidden at once, so a double tap can't ask twice. ShowProgress brings the button back if
    // another reward is due.
    rewardButton->object().SetActive(false);
    Events::GetReward.Ask(achievement);
}
