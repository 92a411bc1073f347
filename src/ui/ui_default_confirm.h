// The question that most features ask: a title, a text, yes and no.
//
//   UIDefaultConfirm::Ask(title, description, Bind<&UIShop::Buy>(this));
#pragma once

#include "engine/callback.h"
#include "engine/widgets/label.h"
#include "ui/ui_division.h"

class UIDefaultConfirm : public UIConfirm {
    CLASS(UIDefaultConfirm, UIConfirm)
    FIELDS_OF(Super, title, description)
    HANDLERS(OnClick_YES, OnClick_NO)

    Ref<Label> title, description;
    Callback<void()> callback;
    bool isClicked = false;

    // `whenAgreed` may be empty: then it is a message, with nothing to agree to.
    static void Ask(const std::string& title, const std::string& description, Callback<void()> whenAgreed);
    // For what starts the game anew: whoever is in a battle is asked first, since he would lose it.
    static void AskInBattle(const std::string& title, Callback<void()> goOn);
    void Initialize(const std::string& titleText, const std::string& descriptionText, Callback<void()> whenAgreed);
    void OnClick_YES();
    void OnClick_NO();
};
