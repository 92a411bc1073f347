// The questions whether to repeat the stage automatically, and whether to leave the battle.
#pragma once

#include "engine/widgets/label.h"
#include "ui/ui_data.h"
#include "ui/ui_division.h"

// Asks whether to switch automatic repetition of the stage on or, if it is on, off.
class UIRepeatStageConfirm : public UIConfirm {
    CLASS(UIRepeatStageConfirm, UIConfirm)
    FIELDS_OF(Super, repeatStageConfirmUIData, descriptionLabel)
    HANDLERS(OnClick_YES, OnClick_NO)

    Ref<UIData> repeatStageConfirmUIData; // OnClick_NO() closes this popup with it
    Ref<Label> descriptionLabel;

    void OnStartSubRoutine() override;
    void OnClick_YES();
    void OnClick_NO();
};

// Asks whether to leave the battle and return to the lobby.
class UITownPortalConfirm : public UIConfirm {
    CLASS(UITownPortalConfirm, UIConfirm)
    FIELDS_OF(Super, townPortalConfirmUIData)
    HANDLERS(OnClick_YES, OnClick_NO)

    Ref<UIData> townPortalConfirmUIData; // OnClick_NO() closes this popup with it

    void OnEnableSubRoutine() override { isClicked = false; }
    void OnClick_YES();
    void OnClick_NO();

private:
    bool isClicked = false;
};
