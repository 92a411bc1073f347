// What the player can do with their account in the settings: sign in and out, and save to or load from the cloud. All
// of these except signing out show a notice about the result. After signing in, signing out or loading, the game
// restarts, because it only decides at the start which save to use.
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

// If the cloud already has a copy, first shows its progress and that of this device, and asks whether to replace it.
class CloudSaveAction : public UIAction {
    CLASS(CloudSaveAction, UIAction)
    void Execute() override;
};

// Asks for confirmation first: the player loses all progress made since the copy was saved.
class CloudLoadAction : public UIAction {
    CLASS(CloudLoadAction, UIAction)
    void Execute() override;
};
