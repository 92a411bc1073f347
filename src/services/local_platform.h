// A game-services platform without a network. The player is the user of this computer, and the cloud is a folder
// (cloud_folder.h).
#pragma once

#include "services/cloud_folder.h"
#include "services/platform_manager.h"

#include <string>
#include <utility>
#include <vector>

class LocalPlatform : public PlatformController {
    CLASS(LocalPlatform, PlatformController)

    // If the preferences were lost and this computer's user has a save, returns their name, because they were probably
    // signed in. Otherwise returns an empty text.
    static std::string ForgottenPlayer();
    // Returns the players with other names than this computer's user whose saves are in this data folder. Ask whether
    // one of them is about to sign in: the folder may come from another computer, or the user may have been renamed.
    static std::vector<std::string> OtherPlayers();
    // The player as whom the next Login() signs in. If it is empty, Login() takes the name of this computer's user.
    static inline std::string chosenPlayer;

    Platform platform() const override { return Platform::GameServices; }
    void Initialize() override;
    void Login(Answer answer) override;
    void Logout() override;
    void ViewAchievement() override; // opens the game's own achievements
    void ViewLeaderboard() override; // calls OpenBoard, which opens the game's own ranking board
    static inline Callback<void()> OpenBoard;
    std::optional<Copy> LastCopy() override;
    void CloudSave() override;
    void CloudLoad() override;

    // Messages about the player's saves, each with the terms of its title and its text. To show one, set a preference
    // whose name is the term of the text. APP shows the message in the lobby and then removes the preference.
    static constexpr std::pair<const char*, const char*> messages[] = {
        {"Account_CloudLoad", "Account_CloudLoad_Lost"}, // the copy can't be used, and the player's save has stayed
        {"Account_CloudLoad", "Account_Notice_LOAD_SUCCESS"},
        {"Account_Login_Again_Title", "Account_Login_Again_Text"}, // the player has signed in; their guest save is kept
    };

private:
    std::string described; // path of the copy that LastCopy() has described; the next CloudLoad() loads it

    Coroutine WriteCopy(CloudFolder cloud, std::string save);
    // If a save was loaded from the cloud, replaces the player's save with it and returns true.
    static bool TakeOverLoadedSave();
};
