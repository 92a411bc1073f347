/*
 * Fills the defeat notice and turns its button names into ways out of the lost battle. Initialize
 * looks up the stage one index lower and keeps it in fallbackStage, where a later click finds it.
 * Paying and travelling are left to the base class.
 */
#include "stages/hud/ui_defeat_notice.h"

#include "account/account.h"
#include "common/translation.h"
#include "core/format.h"
#include "data/events.h"
#include "stages/advice.h"
#include "stages/stage.h"
#include "ui/ui.h"

#include <algorithm>

DEFINE_CLASS(UIDefeatNotice)

void UIDefeatNotice::Initialize(Stage& ended, const std::string& title)
{
    const StageReference& lost = *ended.reference;
    // Same context and quality, one index lower: a loss at 5 offers 4. At 1 the max holds the
    // index at 1, so the lost stage itself matches.
    fallbackStage = StageTable::i->FindReference([&](const StageReference& row) {
        return row.context == lost.context && row.quality == lost.quality && row.idx == std::max(lost.idx - 1, 1);
    });
    if (fallbackStageButtonLabel && fallbackStage)
        fallbackStageButtonLabel->text =
            FormatText(Translation::Get("GameResultNotice_FallbackStage_FORMAT"), fallbackStage->idx);
    retryStageFeeUI.Initialize(&lost);
    fallbackStageFeeUI.Initialize(fallbackStage);
    if (adviceLabel) adviceLabel->text = Advice::Find().text;
    Advice::isDue = true;
    UIBattleReport::Initialize(ended, title);
}

// With no matching row fallbackStage is null, and a tap on "Fallback" does nothing.
void UIDefeatNotice::OnClickRoutine(const std::string& actionName)
{
    if (actionName == "TownPortal")
        ReturnToLobby(std::max(stage->reference->idx - 1, 1));
    else if (actionName == "Retry")
        PayAndEnter(*stage->reference);
    else if (actionName == "Fallback" && fallbackStage)
        PayAndEnter(*fallbackStage);
}

void UIDefeatNotice::OnEndPlay()
{
    UI::DisposeUI(className);
    Events::DefeatNoticeExit.Tell(stage);
}
