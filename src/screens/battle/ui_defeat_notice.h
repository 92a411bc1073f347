// Defeat: what would help most, and the ways to try again.
#pragma once

#include "screens/battle/stage_widgets.h"
#include "screens/battle/ui_battle_report.h"

#include <string>

class UIDefeatNotice : public UIBattleReport {
    CLASS(UIDefeatNotice, UIBattleReport)
    FIELDS_OF(Super, fallbackStageButtonLabel, adviceLabel, retryStageFeeUI, fallbackStageFeeUI, picture)

    Ref<Label> fallbackStageButtonLabel;
    Ref<Label> adviceLabel; // what would help most
    UIStageEntryFee retryStageFeeUI, fallbackStageFeeUI;
    Ref<Sprite> picture; // of what went out: the wall's fire, or in a siege the torches

    void Initialize(Stage& ended, const std::string& title) override;

protected:
    void OnClickRoutine(const std::string& actionName) override;
    void OnEndPlay() override;
    bool ShowFees() override;

private:
    const StageReference* fallbackStage = nullptr; // the one before
    int fallbackIndex = 1;
};
