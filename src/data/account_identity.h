// Identifies the player whose save files are in use. Account derives from it.
#pragma once

#include <string>

class AccountIdentity {
public:
    // The name of the folder with the save files: that of the signed-in player, or "Default".
    static inline std::string ID = "Default";
    // The player who is signed in to the game services. Empty if nobody is.
    static inline std::string localUserID;

    // Called if a save file belongs to another player. Stops loading and saving, then ends the game.
    static void OnSaveFileError();
    // Ends the game. APP replaces this to show a message first.
    static void (*End)();
};
