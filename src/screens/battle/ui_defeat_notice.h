// The notice after a defeat. It gives the player advice, and offers the same stage, the one before it and the lobby.
#pragma once

#include "screens/battle/stage_widgets.h"
#include "screens/battle/ui_battle_report.h"

#include <string>

class UIDefeatNotice : public UIBattleReport {
    CLASS(UIDefeatNotice, UIBattleReport)
    FIELDS_OF(Super, fallbackStageButtonLabel, adviceLabel, retryStageFeeUI, fallbackStageFeeUI, picture)

    Ref<Label> fallbackStageButtonLabel;
    Ref<Label> adviceLabel;
    UIStageEntryFee retryStageFeeUI, fallbackStageFeeUI;
    Ref<Sprite> picture; // the extinguished hearth or, after a siege, the heroes' torches

    void Initialize(Stage& ended, const std::string& title) override;

protected:
    void OnStartSubRoutine() override;
    void OnClickRoutine(const std::string& actionName) override;
    void OnEndPlay() override;
    bool ShowFees() override;

private:
    void ShowAdvice();

    const StageReference* fallbackStage = nullptr; // the stage before the lost one
    int fallbackIndex = 1;
};
