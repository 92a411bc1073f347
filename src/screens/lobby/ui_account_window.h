// Who the player is and how far he has come: his level and what the next one brings, his power, what his side adds in
// battle, and how often he did what counts. Here he names himself and enters coupons.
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
    Ref<Label> accountID; // while the player has signed in
    Ref<Sprite> accountIcon;
    Ref<Label> level, experience;
    Ref<Slider> expBar;
    Ref<Label> nextLevel; // what it brings
    Ref<Label> battleScore, coreHealth, maxScenarioStage, goldFactor, chestChanceFactor, energyBase, energyRegeneration;
    Ref<Label> itemPurchaseCount, itemCraftCount, itemSalvageCount, unitSummonCount, unitCraftCount, unitSalvageCount;
    Ref<Label> renameButton; // says how long until the name may change again

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;
    void Refresh();
    void OnClick_ChangeNickname();
    void OnClick_Coupon();

    // --- only in development builds
    Ref<SceneObject> debugButtonContainer;
    int value = 1'000'000; // experience for a tap
    void OnClick_AddButton();
    void OnClick_StageButton();
    void OnClick_AddUnitButton();

private:
    void ShowLevel();
    void ShowPower();
    void ShowSide(); // what it has in battle
    void ShowNicknameCountdown(int seconds);
};

// The account's level, with its badge.
class UIAccountLevelCounter : public UIValueCounter {
    CLASS(UIAccountLevelCounter, UIValueCounter)
    FIELDS_OF(Super, icon)

    Ref<Sprite> icon;

    std::vector<std::string> refreshEventName() const override { return {Events::AccountLevelUp}; }
    std::string labelText() const override;

protected:
    void RefreshRoutine() override;
};

// Asks for a name. The first one is free, each further one costs a video.
class UICreateNicknamePopup : public UIPopup {
    CLASS(UICreateNicknamePopup, UIPopup)
    FIELDS_OF(Super, label, firstButton, button)
    HANDLERS(OnConfirm, VideoConfirm, Submit, Cancel)

    static constexpr const char* isFirstTag = "is_first"; // of the preference that says that there is a name

    Ref<TextInput> label;
    Ref<SceneObject> firstButton, button;
    std::string rankUserName; // by which the ranking knows the player already

    void OnStartSubRoutine() override;
    void OnConfirm();
    void VideoConfirm();
    void Submit(); // by the key: as if the button were tapped
    void CloseUI();
    void Cancel();
};

// A code that pays once.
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
