// The account's window: name, level, battle power, bonuses in battle, and counts of what the player has done. From
// here, the player changes their name and enters coupons.
#pragma once

#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "engine/widgets/sprite.h"
#include "engine/widgets/text_input.h"
#include "events/events.h"
#include "screens/parts/account_counters.h"
#include "ui/ui_division.h"

class UIAccountWindow : public UIWindow {
    CLASS(UIAccountWindow, UIWindow)
    FIELDS_OF(Super, nickname, accountID, accountIcon, level, expBar, experience, nextLevel, battleScore, coreHealth,
              maxScenarioStage, goldFactor, chestChanceFactor, energyBase, energyRegeneration, itemPurchaseCount,
              itemCraftCount, itemSalvageCount, unitSummonCount, unitCraftCount, unitSalvageCount, renameButton,
              debugButtonContainer, value)
    HANDLERS(OnClick_ChangeNickname, OnClick_Coupon, OnClick_AddButton, OnClick_StageButton, OnClick_AddUnitButton)

    Ref<Label> nickname;
    Ref<Label> accountID; // hidden while the player isn't signed in
    Ref<Sprite> accountIcon;
    Ref<Label> level, experience;
    Ref<Slider> expBar;
    Ref<Label> nextLevel; // what the next level adds
    Ref<Label> battleScore, coreHealth, maxScenarioStage, goldFactor, chestChanceFactor, energyBase, energyRegeneration;
    Ref<Label> itemPurchaseCount, itemCraftCount, itemSalvageCount, unitSummonCount, unitCraftCount, unitSalvageCount;
    Ref<Label> renameButton; // the button's text, or the time until the player may change their name again

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;
    void Refresh();
    void OnClick_ChangeNickname();
    void OnClick_Coupon();

    // --- only in development builds
    Ref<SceneObject> debugButtonContainer;
    int value = 1'000'000; // experience that OnClick_AddButton adds
    void OnClick_AddButton();
    void OnClick_StageButton();
    void OnClick_AddUnitButton();

private:
    void ShowLevel();
    void ShowPower();
    void ShowFaction(); // shows the bonuses for battles
    void ShowNicknameCountdown(int seconds);
};

// Shows the account's level on a badge.
class UIAccountLevelCounter : public UIValueCounter {
    CLASS(UIAccountLevelCounter, UIValueCounter)
    FIELDS_OF(Super, icon)

    Ref<Sprite> icon;

    std::vector<std::string> refreshEventName() const override { return {Events::AccountLevelUp}; }
    std::string labelText() const override;

protected:
    void RefreshRoutine() override;
};

// Asks for the player's name. The first name is free, and so is the one after a name that the ranking has refused. For
// any other name, the player watches a video.
class UICreateNicknamePopup : public UIPopup {
    CLASS(UICreateNicknamePopup, UIPopup)
    FIELDS_OF(Super, label, firstButton, button, length)
    HANDLERS(OnConfirm, VideoConfirm, Submit, Cancel)

    Ref<TextInput> label;
    Ref<Label> length;                    // shows how many characters the name has, and how many it may have
    Ref<SceneObject> firstButton, button; // buttons that confirm a free name, and a name that costs a video
    std::string rankUserName;             // the player's name in the ranking, suggested if the input is empty

    void OnStartSubRoutine() override;
    void OnUpdate() override;
    void OnConfirm();
    void VideoConfirm();
    void Submit(); // called by the Enter key; taps the visible button
    void Cancel();

private:
    void ShowLength();

    double suggestedAt = -1; // when `rankUserName` was put into the input; in real seconds
};

// Asks for a coupon code.
class UICouponPopup : public UIPopup {
    CLASS(UICouponPopup, UIPopup)
    FIELDS_OF(Super, label)
    HANDLERS(OnConfirm, CloseUI)

    Ref<TextInput> label;

    void OnStartSubRoutine() override;
    void OnConfirm();
    void ClearInput() { label->SetValue(""); }
    void CloseUI();
};
