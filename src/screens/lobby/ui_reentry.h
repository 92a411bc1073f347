// Lets the player start the current difficulty of the scenario again from its first stage, for a bonus. This file has
// the button, the question, and the notice that shows the bonus.
#pragma once

#include "engine/widgets/label.h"
#include "screens/parts/asset_counter_ui.h"
#include "stages/stage_bonuses.h"
#include "ui/ui_data.h"
#include "ui/ui_division.h"
#include "ui/ui_notice.h"

class UIReentryConfirm : public UIConfirm {
    CLASS(UIReentryConfirm, UIConfirm)
    FIELDS_OF(Super, reentryConfirmUIData, question, rewardUI, nothingNew)
    HANDLERS(OnClick_YES, OnClick_NO)

    Ref<UIData> reentryConfirmUIData; // closes this dialog
    Ref<Label> question;              // names the difficulty that starts again
    std::vector<AssetCounterUI> rewardUI;
    Ref<SceneObject> nothingNew; // shown if there is no bonus this time

    void OnEnableSubRoutine() override;
    // Returns to the first stage of the current difficulty and enters the lobby again, which pays the bonus.
    void OnClick_YES();
    void OnClick_NO();

private:
    std::vector<AssetReward> reward;
    bool isClicked = false;
};

// Shows the bonus for starting again. The notice's message is the SID of the Context that pays the bonus.
class UIReentryRewardNotice : public UINoticeOf<UIReentryRewardNotice> {
    CLASS(UIReentryRewardNotice, UINotice)
    FIELDS_OF(Super, rewardUI)

    std::vector<AssetCounterUI> rewardUI;

protected:
    void Initialize(const Message& message) override;
};

// The button that opens UIReentryConfirm. Hidden in a battle, which the player would lose, and while the player's
// current stage is below BattleSettings::minReentryStageIndex.
class UIContextChangeButton : public UIInstance {
    CLASS(UIContextChangeButton, UIInstance)
    FIELDS_OF(Super, contextName)

    ContextName contextName = ContextName::Scenario;

    void Initialize(const std::string&) override {}
    void OnEnableSubRoutine() override;
    void OnClick() override;
};

// Shows the number of the player's current stage in the label on the same object.
class UIContextProgressCounter : public UIInstance {
    CLASS(UIContextProgressCounter, UIInstance)
    FIELDS_OF(Super, SID, format)

    std::string SID;    // of the Context
    std::string format; // such as "Night {0}"; if empty, the label shows only the number

    void OnEnableSubRoutine() override { Initialize(SID); }
    void Initialize(const std::string& identifier) override;
};
