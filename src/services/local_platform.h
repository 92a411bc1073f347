// A game-services platform without a network. The player is the user of this computer, and the cloud is a folder on it:
// "Cloud" in the data folder, or the folder that $EMBERWALL_CLOUD names (if that is a data folder, "Cloud" in it).
// Games with different data folders may share the cloud. It holds the last copy of each player's save, SaveData.zip,
// and the one before, SaveData.before.zip.
#pragma once

#include "services/platform_manager.h"

#include <utility>

class LocalPlatform : public PlatformController {
    CLASS(LocalPlatform, PlatformController)

    // If the preferences were lost, returns the name of the signed-in player whose save is still here. Otherwise
    // returns an empty text.
    static std::string ForgottenPlayer();

    Platform platform() const override { return Platform::GameServices; }
    void Initialize() override;
    void Login(Answer answer) override;
    void Logout() override;
    void ViewAchievement() override; // opens the game's own achievements
    void ViewLeaderboard() override; // opens the game's own ranking board:
    static inline Callback<void()> OpenBoard;
    std::optional<Copy> LastCopy() override;
    void CloudSave() override;
    void CloudLoad() override;

    // --- saves loaded from the cloud. At the next start such a save replaces the player's own. The former save is kept
    // until the new one has reached the lobby, and comes back if several starts in a row don't get there.
    static void CountLoadedSaveStart(); // call it before the account loads
    static void DropReplacedSave();     // deletes the former save; call it in the lobby
    // Returns whether the player's save was moved aside and the disk refuses to move it back. The game must then end
    // before the account loads: it would begin a new save.
    static bool isSaveAside();

    // Titles and texts of the messages about the player's saves. A message is due while there is a preference with its
    // text's name. APP shows it in the lobby and then removes the preference.
    static constexpr std::pair<const char*, const char*> messages[] = {
        {"Account_CloudLoad", "Account_CloudLoad_Lost"}, // the former save is back
        {"Account_CloudLoad", "Account_Notice_LOAD_SUCCESS"},
        {"Account_Login_Again_Title", "Account_Login_Again_Text"}, // the guest's save is kept beside the player's own
    };

private:
    // Finishes a load from the cloud, or undoes it. Returns whether the player's save is now the one from the cloud.
    static bool TakeOverLoadedSave();
};
