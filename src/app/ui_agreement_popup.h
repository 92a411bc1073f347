// Shows one agreement, by its tag: the terms Agreement_{tag}_Title and, as the path of its text for each
// language, Agreement_{tag}_TextAssetPath.
#pragma once

#include "engine/widgets/label.h"
#include "ui/ui_division.h"

class UIAgreementPopup : public UIPopup {
    CLASS(UIAgreementPopup, UIPopup)
    FIELDS_OF(Super, title, description, agreementButtonSet, confirmButtonSet)
    HANDLERS(OnClick_AgreeButton, OnClick_CloseButton)

    Ref<Label> title, description;
    Ref<SceneObject> agreementButtonSet; // to accept or decline
    Ref<SceneObject> confirmButtonSet;   // to have read it

    std::string agreementTag;
    bool requireAgreement = false;

    void Initialize(const std::string& tag, bool mustAgree);
    // Keeps the consent and goes on with the start.
    void OnClick_AgreeButton();
    // Keeps nothing. The title may be tapped again, which asks again.
    void OnClick_CloseButton();
};
