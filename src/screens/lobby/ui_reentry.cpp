/*
 * Lets the player start the scenario again in exchange for a bonus. Opening the confirmation works
 * out the bonus from the stages reached and those already paid, and keeps it in `reward`. Agreeing
 * records the stages as paid, sets the scenario back to index 0 and requests the lobby with that
 * same reward. The notice shows the reward that a context holds, while the button and the counter
 * depend on the context's current stage.
 */
#include "screens/lobby/ui_reentry.h"

#include "account/account.h"
#include "common/battle_settings.h"
#include "common/translation.h"
#include "core/strings.h"
#include "engine/widgets/arrange.h"
#include "events/events.h"
#include "stages/context.h"
#include "stages/stage.h"
#include "stages/stage_bonuses.h"
#include "ui/ui.h"
#include "ui/ui_mask.h"

#include <algorithm>

DEFINE_CLASS(UIReentryConfirm)
DEFINE_CLASS(UIReentryRewardNotice)
DEFINE_CLASS(UIContextChangeButton)
DEFINE_CLASS(UIContextProgressCounter)

static constexpr int stagesOfQuality = ContextStageControl::stagesOfQuality;

// Returns the key in Account::intData for the highest stage of this difficulty that has already paid its bonus.
static std::string PaidKey(StageQuality quality)
{
    return FormatText("REENTRY_PAID_{0}", quality);
}

// Returns the highest stage that the player has ever reached in a difficulty.
static int StagesReached(const Context& scenario, StageQuality quality)
{
    const ContextStageControl& stage = scenario.stageControl;
    // Pairs compare the difficulty first and the index second, so a low stage of a higher
    // difficulty beats a high stage of a lower one. If the result is stage 12, its own difficulty
    // returns 12, lower ones count as complete and higher ones return 0.
    const auto [last, idx] = std::max(std::pair(stage.currentStageQuality(), stage.currentStageIdx()),
                                      std::pair(stage.maxStageQuality(), stage.maxStageIdx()));
    return quality < last ? stagesOfQuality : quality == last ? idx : 0;
}

// Returns the bonus for starting again. Each stage that the player has reached pays only once, so starting again more
// often doesn't pay more.
static std::vector<AssetReward> FindReward(const Context& scenario)
{
    std::vector<AssetReward> sum;
    for (const ReentryBonusReference* row : ReentryBonusTable::i->referenceList()) {
        // progress.from counts from 1 across all difficulties in a row. If a difficulty had 50
        // stages, 53 would give quality 52 / 50 = 1 and stage 52 % 50 + 1 = 3. Subtracting 1 first
        // keeps stage 50 in quality 0.
        const auto quality = static_cast<StageQuality>((row->progress.from - 1) / stagesOfQuality);
        const int first = (row->progress.from - 1) % stagesOfQuality + 1;
        const int paid = Account::i ? Account::i->intData.Get(PaidKey(quality)) : 0;
        // With 10 stages paid and 14 reached, only the rows that begin at stages 11 to 14 add to
        // the bonus.
        if (row->context != scenario.stageModel() || first <= paid || first > StagesReached(scenario, quality))
            continue;
        for (const AssetReward& reward : row->reward) {
            // Amounts of the same model are merged into one entry. A reward without a valid model
            // never enters the list.
            const auto known = std::ranges::find(sum, reward.model, &AssetReward::model);
            if (known != sum.end())
                known->amount += reward.amount;
            else if (StringValidationExtension::IsValid(reward.model))
                sum.push_back(reward);
        }
    }
    return sum;
}

void UIReentryConfirm::OnEnableSubRoutine()
{
    isClicked = false;
    const Context* scenario = ContextExtension::ToContext(ContextName::Scenario);
    // The question names the difficulty, because the map behind it may show another one.
    if (question && scenario)
        question->text = Translation::Get(
            "Reentry_Question",
            Translation::Get(FormatText("MapWindow_Difficulty_{0}", scenario->stageControl.currentStageQuality())));
    // Kept until OnClick_YES, so the player receives exactly the amounts shown here.
    reward = scenario ? FindReward(*scenario) : std::vector<AssetReward>();
    AssetCounterUI::ShowAmounts(rewardUI, reward);
    if (nothingNew) nothingNew->SetActive(reward.empty());
}

void UIReentryConfirm::OnClick_YES()
{
    Context* scenario = ContextExtension::ToContext(ContextName::Scenario);
    Context* lobby = ContextExtension::ToContext(ContextName::Lobby);
    // The exchange sets the flag and returns its old value in one step, so a second tap stops here
    // and can't request the reward again. Opening the window resets the flag.
    if (std::exchange(isClicked, true) || !scenario || !lobby) return;
    // These marks have to be written before the stage is set back below, because StagesReached
    // also looks at the current stage. They cover every difficulty, since the bonus may combine
    // rows from several.
    if (!reward.empty() && Account::i)
        for (const StageQuality quality : {StageQuality::Normal, StageQuality::Nightmare, StageQuality::Hell})
            Account::i->intData.Set(PaidKey(quality), StagesReached(*scenario, quality));
    Trigger::i->blackboard.exitingContext = scenario;
    scenario->stageControl.SetCurrentStage(scenario->stageControl.currentStageQuality(), 0);
    Events::ContextEnterRequest.Ask(lobby, 0, StageQuality::Normal, reward);
    OnClick_NO();
}

void UIReentryConfirm::OnClick_NO()
{
    if (reentryConfirmUIData) reentryConfirmUIData->Close();
}

void UIReentryRewardNotice::Initialize(const Message& message)
{
    const Context* context = message.empty() ? nullptr : ContextTable::i->FindBySID(message.front());
    // The first entry of the message is the SID of the context. The notice ends at once if the
    // message is empty, the context is unknown or there is no reward to show.
    if (!context || context->reentryReward().isEmpty()) return EndPlay();
    AssetCounterUI::ShowAmounts(rewardUI, context->reentryReward());
}

void UIContextChangeButton::OnEnableSubRoutine()
{
    const Context* context = ContextExtension::ToContext(contextName);
    object().SetActive(context && !Stage::isFighting() &&
                       context->stageControl.currentStageIdx() >= BattleSettings::i->minReentryStageIndex);
    // Showing or hiding the button changes the space it takes, so the table or grid around it is
    // arranged again.
    if (auto* table = object().GetAbove<TableLayout>()) table->Reposition();
    if (auto* grid = object().GetAbove<Grid>()) grid->Reposition();
}

void UIContextChangeButton::OnClick()
{
    if (!UIMask::isRunning) UI::OpenUI("Confirms", "UIReentryConfirm");
}

void UIContextProgressCounter::Initialize(const std::string& identifier)
{
    const Context* context = ContextTable::i->FindBySID(identifier);
    auto* label = object().Get<Label>();
    if (!context || !label) return;
    const std::string number = ToText(context->stageControl.currentStageIdx(), "N0");
    // The format is optional: with "x {0}" the index 12 becomes "x 12", and without a valid format
    // the label shows just 12.
    label->text = StringValidationExtension::IsValid(format) ? FormatText(format, number) : number;
}
