/*
 * Opens a question or a message and handles the answer. Ask hands the callback to Initialize,
 * which keeps it and shows the matching buttons; OnClick_YES closes the screen and then runs it.
 */
#include "ui/ui_default_confirm.h"

#include "common/clock.h"
#include "common/translation.h"
#include "ui/ui.h"

DEFINE_CLASS(UIDefaultConfirm)

void UIDefaultConfirm::Ask(const std::string& title, const std::string& description, Callback<void()> whenAgreed,
                           const std::string& okTerm)
{
    auto* confirm = UI::Open<UIDefaultConfirm>("Confirms");
    if (!confirm) return;
    confirm->Initialize(title, description, std::move(whenAgreed));
    if (confirm->okLabel) confirm->okLabel->term = okTerm;
}

void UIDefaultConfirm::AskInBattle(const std::string& title, Callback<void()> goOn)
{
    if (CLOCK::IsStageInPlay())
        Ask(title, Translation::Get("Battle_RestartQuestion"), std::move(goOn));
    else if (goOn)
        goOn();
}

void UIDefaultConfirm::Initialize(const std::string& titleText, const std::string& descriptionText,
                                  Callback<void()> whenAgreed)
{
    title->text = titleText;
    description->text = descriptionText;
    callback = std::move(whenAgreed);
    // Yes and No show if there is a callback, otherwise OK does. The test reads the member,
    // because the parameter has been moved from.
    for (const auto& [button, isShown] : {std::pair{"Yes", bool(callback)}, {"No", bool(callback)}, {"OK", !callback}})
        if (SceneObject* found = object().Child(button)) found->SetActive(isShown);
}

void UIDefaultConfirm::OnClick_YES()
{
    // Another click before the screen is gone would run the callback twice.
    if (isClicked) return;
    isClicked = true;
    UI::CloseUI(className); // close first, because the callback may open the next question
    if (callback) callback();
}

void UIDefaultConfirm::OnClick_NO()
{
    UI::CloseUI(className);
}
