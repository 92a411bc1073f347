// The window of the settings. Most of its switches and buttons are separate behaviours that the template
// UISettingsWindow.xml combines. This file has only the version number and the account's panel.
#pragma once

#include "engine/widgets/label.h"
#include "events/trigger.h"
#include "ui/ui_division.h"

class UISettingsWindow : public UIWindow {
    CLASS(UISettingsWindow, UIWindow)
    FIELDS_OF(Super, versionLabel, accountPanel)

    Ref<Label> versionLabel;
    Ref<SceneObject> accountPanel; // the page for login and cloud saves; closed whenever the window opens

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;

private:
    void Translate();
};

// Shows who is signed in, or offers to sign in.
class UISettingWindow_AccountPanel : public Behaviour, public ITriggerEventListener {
    CLASS(UISettingWindow_AccountPanel, Behaviour)
    FIELDS_OF(Super, onLoginUI, onLogoutUI, label_ID, label_UserName, label_Cloud)

    Ref<SceneObject> onLoginUI, onLogoutUI; // shown while signed in, and while signed out
    Ref<Label> label_ID, label_UserName;
    Ref<Label> label_Cloud; // says where the copies of the player's save are

    void OnStart() override;
    void OnDestroy() override;

private:
    void UpdateUI(bool isLoggedIn);
    void OnLogin() { UpdateUI(true); }
    void OnLogout() { UpdateUI(false); }
    void Translate();

    bool onLogin = false; // whether the panel shows a signed-in player
};
