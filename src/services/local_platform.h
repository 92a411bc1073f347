// A game-services platform that needs no network: the player is whoever uses this machine, and his cloud is a folder of
// it, "Cloud" in the data folder or the one that $EMBERWALL_CLOUD names. Should that be a data folder, it is "Cloud" in
// that one. Games with other data folders may share it. Beside the copy of a save, SaveData.zip, stays the one before
// it, SaveData.before.zip.
#pragma once

#include "services/platform_manager.h"

#include <utility>

class LocalPlatform : public PlatformController {
    CLASS(LocalPlatform, PlatformController)

    // The name of a player whose save is here while nobody knows that he has signed in: the preferences are lost.
    static std::string ForgottenPlayer();

    Platform platform() const override { return Platform::GameServices; }
    void Initialize() override;
    void Login(Answer answer) override;
    void Logout() override;
    void ViewAchievement() override; // the city's own tasks
    void ViewLeaderboard() override; // and its ranking board, which the lobby opens:
    static inline Callback<void()> OpenBoard;
    std::optional<Copy> LastCopy() override;
    void CloudSave() override;
    void CloudLoad() override;

    // A save from the cloud takes the player's place at the start. The old one stays until the new one has brought the
    // player into the city, and comes back if it fails to do so several times. Both are told here: that it is about to
    // be read, and that he is there.
    static void CountLoadedSaveStart();
    static void DropReplacedSave();

    // What has become of the player's saves, as terms of a title and a text. Each waits over restarts until he has
    // heard it: then the preference of the text's name is removed.
    static constexpr std::pair<const char*, const char*> news[] = {
        {"Account_CloudLoad", "Account_CloudLoad_Lost"}, // the old one is back
        {"Account_CloudLoad", "Account_Notice_LOAD_SUCCESS"},
        {"Account_Login_Again_Title", "Account_Login_Again_Text"}, // beside what he has played as a guest
    };

private:
    static bool TakeOverLoadedSave();
};
