// What a battle asks before it repeats itself or is left.
#pragma once

#include "engine/widgets/label.h"
#include "ui/ui_data.h"
#include "ui/ui_division.h"

// Switches the automatic repetition of a stage on or off.
class UIRepeatStageConfirm : public UIConfirm {
    CLASS(UIRepeatStageConfirm, UIConfirm)
    FIELDS_OF(Super, repeatStageConfirmUIData, descriptionLabel)
    HANDLERS(OnClick_YES, OnClick_NO)

    Ref<UIData> repeatStageConfirmUIData; // this popup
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

    Ref<UIData> townPortalConfirmUIData; // this popup

    void OnEnableSubRoutine() override { isClicked = false; }
    void OnClick_YES();
    void OnClick_NO();

private:
    bool isClicked = false;
};
