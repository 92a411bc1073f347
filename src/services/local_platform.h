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

    // If the preferences were lost, returns the name of the player who was signed in and whose save still exists.
    // Otherwise returns an empty text.
    static std::string ForgottenPlayer();
    // Returns the players whose saves are in this data folder, although nobody on this computer may have their user
    // name: the folder has come from elsewhere, or the user was renamed. Ask whether one of them is about to sign in.
    static std::vector<std::string> PlayersWithoutUser();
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

    // --- saves loaded from the cloud. At the next start, such a save replaces the player's own. The former save is
    // kept until the game has reached the lobby with the new one. If several starts in a row fail, the former save
    // is restored.
    static void CountLoadedSaveStart(); // call it at each start, before the account loads
    static void DropReplacedSave();     // deletes the former save; call it in the lobby
    // Returns whether the player's save was moved aside and the disk refuses to move it back. Then end the game
    // before the account loads. Otherwise the account would begin a new save.
    static bool isSaveAside();

    // Messages about the player's saves, each with the terms of its title and its text. To show one, set a preference
    // whose name is the term of the text. APP shows the message in the lobby and then removes the preference.
    static constexpr std::pair<const char*, const char*> messages[] = {
        {"Account_CloudLoad", "Account_CloudLoad_Lost"}, // the former save is in use again
        {"Account_CloudLoad", "Account_Notice_LOAD_SUCCESS"},
        {"Account_Login_Again_Title", "Account_Login_Again_Text"}, // the player has signed in; their guest save is kept
    };

private:
    std::string described; // path of the copy that LastCopy() has described; the next CloudLoad() loads it

    Coroutine WriteCopy(CloudFolder cloud, std::string save);
    // If a save was loaded from the cloud, replaces the player's save with it and returns true. If too many starts with
    // such a save have failed, restores the former save.
    static bool TakeOverLoadedSave();
};
