// The questions that a battle asks before it repeats itself, and before the player leaves it.
#pragma once

#include "engine/widgets/label.h"
#include "ui/ui_data.h"
#include "ui/ui_division.h"

// Switches automatic repetition of the stage on or off.
class UIRepeatStageConfirm : public UIConfirm {
    CLASS(UIRepeatStageConfirm, UIConfirm)
    FIELDS_OF(Super, repeatStageConfirmUIData, descriptionLabel)
    HANDLERS(OnClick_YES, OnClick_NO)

    Ref<UIData> repeatStageConfirmUIData; // closes this popup
    Ref<Label> descriptionLabel;

    void OnStartSubRoutine() override;
    void OnClick_YES();
    void OnClick_NO();
};

// Leaves the battle for the lobby.
class UITownPortalConfirm : public UIConfirm {
    CLASS(UITownPortalConfirm, UIConfirm)
    FIELDS_OF(Super, townPortalConfirmUIData)
    HANDLERS(OnClick_YES, OnClick_NO)

    Ref<UIData> townPortalConfirmUIData; // closes this popup

    void OnEnableSubRoutine() override { isClicked = false; }
    void OnClick_YES();
    void OnClick_NO();

private:
    bool isClicked = false;
};
