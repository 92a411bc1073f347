// Signing in and out, and the copy of the save in the cloud, as the player asks for them. Each tells him how it went. A
// change of the player and a loaded save start the game anew, for whose save is in use is settled at the start.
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

// Asks first, and says that the progress stays.
class AccountLogoutAction : public UIAction {
    CLASS(AccountLogoutAction, UIAction)
    void Execute() override;
};

// Asks first when the cloud has a copy already: this device may know less of the player.
class CloudSaveAction : public UIAction {
    CLASS(CloudSaveAction, UIAction)
    void Execute() override;
};

// Asks first: what was played since the copy was made is lost.
class CloudLoadAction : public UIAction {
    CLASS(CloudLoadAction, UIAction)
    void Execute() override;
};
