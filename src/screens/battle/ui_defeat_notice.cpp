/*
 * Prepares the notice after a lost battle and carries out the player's choice between retrying,
 * falling back and returning to the lobby. Initialize() settles fallbackStage and fallbackIndex
 * before it hands over to the base class, and ShowFees() and OnClickRoutine() work with those two
 * values later.
 */
#include "screens/battle/ui_defeat_notice.h"

#include "common/translation.h"
#include "events/events.h"
#include "stages/advice.h"
#include "stages/stage.h"
#include "ui/ui.h"

#include <algorithm>

DEFINE_CLASS(UIDefeatNotice)

void UIDefeatNotice::Initialize(Stage& ended, const std::string& title)
{
    const StageReference& lost = *ended.reference;
    // The index stops at 1. After a defeat in stage 5 the fallback is stage 4, but after stage 1
    // it is stage 1 again, which is how the last line of this method recognizes the first stage.
    fallbackIndex = std::max(ended.idx - 1, 1);
    fallbackStage = StageExtension::ToStageModel(lost.context, lost.quality, fallbackIndex);
    if (fallbackStageButtonLabel)
        fallbackStageButtonLabel->text = Translation::Get(lost.isSiege() ? "GameResultNotice_FallbackSiege_FORMAT"
                                                                         : "GameResultNotice_FallbackStage_FORMAT",
                                                          fallbackIndex);
    if (picture) picture->sprite = lost.isSiege() ? "Defeat_Sign_Siege" : "Defeat_Sign";
    UIBattleReport::Initialize(ended, title);
    ShowAdvice();
    if (fallbackIndex == ended.idx) RemoveButton("Fallback"); // this is the first stage
}

void UIDefeatNotice::OnStartSubRoutine()
{
    Super::OnStartSubRoutine();
    // The player can open the bag from here, and may have followed the advice.
    Listen(Events::WindowClose, {.confirm = Bind<&UIDefeatNotice::ShowAdvice>(this)});
}

void UIDefeatNotice::ShowAdvice()
{
    if (adviceLabel) adviceLabel->text = Advice::Due().text;
}

bool UIDefeatNotice::ShowFees()
{
    // Both fees are initialized before the results are combined. If both calls stood in one
    // condition, a retry that can't be paid would leave the other fee without its stage.
    const bool canRetry = retryStageFeeUI.Initialize(stage->reference);
    return fallbackStageFeeUI.Initialize(fallbackStage) && canRetry;
}

void UIDefeatNotice::OnClickRoutine(const std::string& actionName)
{
    if (actionName == "TownPortal")
        ReturnToLobby(fallbackIndex);
    else if (actionName == "Retry")
        PayAndEnter(*stage->reference, stage->idx);
    else if (actionName == "Fallback" && fallbackStage)
        PayAndEnter(*fallbackStage, fallbackIndex);
}

void UIDefeatNotice::OnEndPlay()
{
    UI::DisposeUI(className);
    Events::DefeatNoticeExit.Report(stage);
}
