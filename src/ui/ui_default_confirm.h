// A question with a title, a text and the answers "yes" and "no".
#pragma once

#include "engine/callback.h"
#include "engine/widgets/label.h"
#include "ui/ui_division.h"

class UIDefaultConfirm : public UIConfirm {
    CLASS(UIDefaultConfirm, UIConfirm)
    FIELDS_OF(Super, title, description, okLabel)
    HANDLERS(OnClick_YES, OnClick_NO)

    Ref<Label> title, description, okLabel;
    Callback<void()> callback;
    bool isClicked = false;

    // Opens the question. If `whenAgreed` is empty, it's only a message, with a single button that says `okTerm`.
    static void Ask(const std::string& title, const std::string& description, Callback<void()> whenAgreed,
                    const std::string& okTerm = "Common_OK");
    // Calls `goOn`, which restarts the game. During a battle the player is asked first, because the restart ends it.
    static void AskInBattle(const std::string& title, Callback<void()> goOn);
    void Initialize(const std::string& titleText, const std::string& descriptionText, Callback<void()> whenAgreed);
    void OnClick_YES();
    void OnClick_NO();
};
