// Shows an agreement. Two translated terms belong to its tag: Agreement_{tag}_Title is the title, and
// Agreement_{tag}_TextAssetPath the path of the file with the text.
#pragma once

#include "engine/widgets/label.h"
#include "ui/ui_division.h"

class UIAgreementPopup : public UIPopup {
    CLASS(UIAgreementPopup, UIPopup)
    FIELDS_OF(Super, title, description, agreementButtonSet, confirmButtonSet)
    HANDLERS(OnClick_AgreeButton, OnClick_CloseButton)

    Ref<Label> title, description;
    Ref<SceneObject> agreementButtonSet; // "accept" and "decline"
    Ref<SceneObject> confirmButtonSet;   // "OK", for an agreement that is only read

    std::string agreementTag;
    bool requireAgreement = false;

    void Initialize(const std::string& tag, bool mustAgree);
    // Saves the consent and continues the start.
    void OnClick_AgreeButton();
    // Closes the popup. If consent was required, the next tap on the title asks again.
    void OnClick_CloseButton();
};
