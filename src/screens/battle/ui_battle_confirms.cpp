/*
 * Handles the answers to two questions in battle. In both popups, YES does its work and then calls
 * OnClick_NO(), which does nothing but close the popup, so closing has one path.
 */
#include "screens/battle/ui_battle_confirms.h"

#include "account/account.h"
#include "common/translation.h"
#include "events/events.h"
#include "stages/context.h"
#include "stages/stage.h"

DEFINE_CLASS(UIRepeatStageConfirm)
DEFINE_CLASS(UITownPortalConfirm)

void UIRepeatStageConfirm::OnStartSubRoutine()
{
    if (descriptionLabel)
        descriptionLabel->text =
            Translation::Get(Account::i->isAutoRepeatStage ? "RepeatStageConfirm_Stop" : "RepeatStageConfirm_Start");
}

void UIRepeatStageConfirm::OnClick_YES()
{
    // The new state is the opposite of the current one, matching the text chosen in
    // OnStartSubRoutine(). A repeat is requested only when switching on.
    const bool isOn = !Account::i->isAutoRepeatStage;
    Account::i->SetAutoRepeatStage(isOn);
    if (isOn) Events::RepeatStageRequest.Ask();
    OnClick_NO();
}

void UIRepeatStageConfirm::OnClick_NO()
{
    if (repeatStageConfirmUIData) repeatStageConfirmUIData->Close();
}

void UITownPortalConfirm::OnClick_YES()
{
    // The exchange lets only the first click through until the popup is enabled again, so a double
    // click can't ask for the lobby twice.
    if (std::exchange(isClicked, true) || !Stage::current()) return;
    Account::i->SetAutoRepeatStage(false);
    const Context* context = Stage::current()->context;
    // Without a context, the lobby is entered with index 1.
    Events::ContextEnterRequest.Ask(ContextExtension::ToContext(ContextName::Lobby),
                                    context ? context->stageControl.currentStageIdx() : 1, StageQuality::Normal, {});
    OnClick_NO();
}

void UITownPortalConfirm::OnClick_NO()
{
    if (townPortalConfirmUIData) townPortalConfirmUIData->Close();
}
