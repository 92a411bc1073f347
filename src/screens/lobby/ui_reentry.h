// Beginning the scenario anew for a bonus: the button that offers it, the question, and the notice of what was paid.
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

    Ref<UIData> reentryConfirmUIData; // this confirm
    Ref<Label> question;              // names the difficulty
    std::vector<AssetCounterUI> rewardUI;
    Ref<SceneObject> nothingNew; // stands there instead of a reward

    void OnEnableSubRoutine() override;
    // The scenario goes back to its first stage, and the player to the lobby, where the bonus is paid.
    void OnClick_YES();
    void OnClick_NO();

private:
    std::vector<AssetReward> reward;
    bool isClicked = false;
};

// Its message is the SID of the game mode that owes the bonus.
class UIReentryRewardNotice : public UINoticeOf<UIReentryRewardNotice> {
    CLASS(UIReentryRewardNotice, UINotice)
    FIELDS_OF(Super, rewardUI)

    std::vector<AssetCounterUI> rewardUI;

protected:
    void Initialize(const Message& message) override;
};

// Shows once the player has come far enough.
class UIContextChangeButton : public UIInstance {
    CLASS(UIContextChangeButton, UIInstance)
    FIELDS_OF(Super, contextName)
    HANDLERS(OnClick)

    ContextName contextName = ContextName::Scenario;

    void Initialize(const std::string&) override {}
    void OnEnableSubRoutine() override;
    void OnClick() override;
};

// How far the player is in a game mode, in the label beside it.
class UIContextProgressCounter : public UIInstance {
    CLASS(UIContextProgressCounter, UIInstance)
    FIELDS_OF(Super, SID, format)

    std::string SID, format; // format: a text with one place; without it the number alone

    void OnEnableSubRoutine() override { Initialize(SID); }
    void Initialize(const std::string& identifier) override;
};
