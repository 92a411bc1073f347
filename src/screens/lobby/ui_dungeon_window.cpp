/*
 * Builds a row for each context whose first stage is a siege, and shows the chosen siege in one
 * panel that all rows share. The rows take the next and the last siege from the window's static
 * methods, so a row describes the same siege that a tap on it opens. Enter() passes the tap up to
 * the window's Show(), which stores the nest and the siege. ShowEarlier() and ShowLater() step
 * from these stored values and do nothing before the first Show().
 */
#include "screens/lobby/ui_dungeon_window.h"

#include "account/achievement.h"
#include "common/translation.h"
#include "core/format.h"
#include "core/query_parameter.h"
#include "screens/parts/follow_assets.h"
#include "stages/context.h"
#include "stages/stage_table.h"
#include "ui/ui.h"
#include "units/unit_table.h"

#include <algorithm>
#include <limits>

DEFINE_CLASS(UIDungeonDetail)
DEFINE_CLASS(UIDungeonWindow)

static const StageReference* FindSiege(const Context& nest, int siege)
{
    return StageTable::Find(nest.stageModel(), StageQuality::Normal, siege);
}

// --- the window

std::vector<Context*> UIDungeonWindow::Nests()
{
    return ContextTable::i->FindInstances([](const Context& mode) {
        const StageReference* first = FindSiege(mode, mode.stageControl.minStageIdx());
        return first && first->isSiege();
    });
}

int UIDungeonWindow::LastSiege(const Context& nest)
{
    // Relies on Find() to answer an index beyond the end with the nest's last stage.
    return FindSiege(nest, std::numeric_limits<int>::max())->idx;
}

int UIDungeonWindow::NextSiege(const Context& nest)
{
    // With 4 of 10 sieges won, this gives 5. With all 10 won, it gives min(11, 10) = 10.
    return std::min(nest.stageControl.maxStageIdx() + 1, LastSiege(nest));
}

void UIDungeonWindow::OnStartSubRoutine()
{
    if (stageInfo) FollowAssets(*this, Bind<&UIMapWindow_StageInfo::ShowTickets>(stageInfo.Get()));
    for (Context* each : Nests()) {
        auto* row = grid ? UI::AddInstance<UIDungeonDetail>(grid->object()) : nullptr;
        if (!row) return;
        // The zeros in front make the order of the names match the order of the numbers: "009"
        // comes before "010", but "9" would come after "10".
        row->object().name = ToText(static_cast<int>(each->model()), "D3"); // the grid sorts by name
        row->Initialize(each->SID());
        if (each->isNew()) each->MarkAsRead();
    }
    // Runs once after the loop, when the new rows have been marked as read.
    ContextTable::i->RefreshNewMark();
    UI::ResetGrid(grid, true);
}

void UIDungeonWindow::Show(const Context& chosen, int siege)
{
    const StageReference* stage = FindSiege(chosen, siege);
    // Leaves before anything is stored, so a siege that doesn't exist keeps the panel and its two
    // buttons as they were.
    if (!stage || !stageInfo) return;
    nest = &chosen;
    shownSiege = siege;
    stageInfo->Refresh(*stage);
    stageInfo->object().SetActive(true);
    if (earlier) earlier->SetActive(siege > chosen.stageControl.minStageIdx());
    // Hides the button at the first siege that isn't won yet, so the player can't step past it.
    if (later) later->SetActive(siege < NextSiege(chosen));
}

void UIDungeonWindow::ShowEarlier()
{
    if (nest) Show(*nest, shownSiege - 1);
}

void UIDungeonWindow::ShowLater()
{
    if (nest) Show(*nest, shownSiege + 1);
}

// --- the row of a nest

// Returns the scenario's stage with the same difficulty as the siege, or `nullptr` if there is none. If several stages
// have that difficulty, returns the last one.
static const StageReference* FindEqualNight(const StageReference& siege)
{
    const StageReference* equal = nullptr;
    for (const StageReference* night : StageTable::i->referenceList())
        if (night->context == ContextName::Scenario && night->difficulty == siege.difficulty) equal = night;
    return equal;
}

// Returns the stage that the player has to win to unlock the nest, or `nullptr` if no stage unlocks it.
static const StageReference* FindOpeningNight(const Context& nest)
{
    // The achievement that unlocks the nest has exactly this entry among its rewards: the nest's
    // first stage in normal quality. The condition of that achievement then names the stage to
    // win.
    const QueryData opening{"UnlockSpotData", {{"model", FormatText("{0}_{1}_1", nest.model(), StageQuality::Normal)}}};
    const Achievement* task = AchievementTable::i->FindInstance(
        [&](const Achievement& each) { return std::ranges::count(each.reference->reward, opening) > 0; });
    if (!task) return nullptr;
    const QueryData& condition = task->reference->condition;
    return StageTable::Find(Parameter<ContextName>(condition, "context"), Parameter<StageQuality>(condition, "quality"),
                            Parameter<int>(condition, "stage"));
}

void UIDungeonDetail::Initialize(const std::string& identifier)
{
    nest = ContextTable::i->FindBySID(identifier);
    if (!nest) return;
    const StageReference& siege = *FindSiege(*nest, UIDungeonWindow::NextSiege(*nest));
    const UnitReference* core = UnitTable::Find(siege.enemy.core);
    if (core && core->figure()) picture->sprite = core->figure()->icon.small;
    title->text = siege.GetLocationName();
    const StageReference* equal = FindEqualNight(siege);
    const char* comparison = siege.HasEnemy(UnitRankName::Champion) ? "Nest_Harder" : "Nest_Strength";
    strength->text = equal ? Translation::Get(comparison, equal->GetNameInSentence()) : "";
    const int burnt = nest->stageControl.maxStageIdx(), all = UIDungeonWindow::LastSiege(*nest);
    // The casts come before the division, because whole numbers would give 0 until the last siege:
    // 3 of 10 has to give 0.3.
    progressBar->SetValue(static_cast<float>(burnt) / static_cast<float>(all));
    progressText->text = Translation::Get("Nest_Progress", burnt, all);
    UIMapWindow_StageInfo::ShowRewards(siege, rewardViewList);
    whenFound->SetActive(nest->isEnable());
    whenHidden->SetActive(!nest->isEnable());
    const StageReference* night = nest->isEnable() ? nullptr : FindOpeningNight(*nest);
    if (night) hint->text = Translation::Get("Nest_Locked", night->GetNameInSentence());
}

void UIDungeonDetail::Enter()
{
    if (auto* window = object().GetAbove<UIDungeonWindow>(); window && nest)
        window->Show(*nest, UIDungeonWindow::NextSiege(*nest));
}
