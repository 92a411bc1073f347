// Whose save files are in use. Account derives from it.
#pragma once

#include <string>

class AccountIdentity {
public:
    // The folder of the player's save files: the identity of the signed-in player, else "Default".
    static inline std::string ID = "Default";
    // The player that the game-services platform knows; empty when nobody has signed in.
    static inline std::string localUserID;

    // A save file belongs to somebody else: from now on nothing is written or loaded, and the game ends.
    static void OnSaveFileError();
    // How it ends: APP tells the player first.
    static void (*End)();
};
