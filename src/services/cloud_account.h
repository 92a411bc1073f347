// What the player can do with their account in the settings: sign in and out, and save to or load from the cloud. Each
// shows a notice about the result, except signing out. Signing in, signing out and loading restart the game, because it
// chooses the save to use only at the start.
#pragma once

#include "ui/ui_action.h"

struct CloudAccount {
    static void Login();
    static void Logout();
    static void CloudSave();
    static void CloudLoad();

    static inline bool InProcess = false; // a request waits for its answer, behind a mask
};

class AccountLoginAction : public UIAction {
    CLASS(AccountLoginAction, UIAction)
    void Execute() override { CloudAccount::Login(); }
};

// Asks for confirmation first.
class AccountLogoutAction : public UIAction {
    CLASS(AccountLogoutAction, UIAction)
    void Execute() override;
};

// If there is a copy in the cloud, first compares it with this device's progress and asks whether to replace it.
class CloudSaveAction : public UIAction {
    CLASS(CloudSaveAction, UIAction)
    void Execute() override;
};

// Asks for confirmation first: whatever was played since the copy was saved will be lost.
class CloudLoadAction : public UIAction {
    CLASS(CloudLoadAction, UIAction)
    void Execute() override;
};
