// What the player can do with their account in the settings: sign in and out, and save to or load from the cloud. All
// of these except signing out show a notice about the result. After signing in, signing out or loading, the game
// restarts, because it only decides at the start which save to use.
#pragma once

#include "ui/ui_action.h"

#include <string>

struct CloudAccount {
    static void Login();
    static void Logout();
    static void CloudSave();
    static void CloudLoad();

    static inline bool InProcess = false; // a request waits for its answer; until then, a mask covers the screen
    // The term of the text that says why the game restarts, for the scene "Reboot". Empty if the player has asked for
    // the restart itself.
    static inline std::string restartReason;
    // Returns a text that says where the copies of the player's save are.
    static std::string DescribeCloud();
};

class AccountLoginAction : public UIAction {
    CLASS(AccountLoginAction, UIAction)
    void Execute() override { CloudAccount::Login(); }
};

// Signs the player out after asking for confirmation.
class AccountLogoutAction : public UIAction {
    CLASS(AccountLogoutAction, UIAction)
    void Execute() override;
};

// Saves a copy to the cloud. If there already is one, first compares its progress with that of this device, and asks
// whether to save another.
class CloudSaveAction : public UIAction {
    CLASS(CloudSaveAction, UIAction)
    void Execute() override;
};

// Loads the copy from the cloud. Asks for confirmation first, because the player loses all progress made since the copy
// was saved.
class CloudLoadAction : public UIAction {
    CLASS(CloudLoadAction, UIAction)
    void Execute() override;
};
