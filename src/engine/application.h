// The process of the game: its data folder, how it ends or restarts, and settings of the device.
#pragma once

#include <string>

class Application {
public:
    // Returns the folder for saves and preferences, and creates it on the first call. It is $EMBERWALL_DATA if that is
    // set, otherwise $XDG_DATA_HOME/emberwall or ~/.local/share/emberwall.
    static const std::string& DataFolder();
    static void SetDataFolder(const std::string& folder);
    static bool isDataFolderWritable();
    // Reserves the data folder for this process until it ends. Returns false if another game has already reserved it.
    static bool ReserveDataFolder();
    // Returns a text that identifies the data folder. A copy of the folder has another one, and so has the same folder
    // if it is carried to another computer.
    static std::string DataFolderID();
    // Returns the path from the root folder on, without needless slashes. A relative path counts from the folder in
    // which the game was started.
    static std::string FullPath(const std::string& path);

    // Ends the game after the current frame. Cancels an earlier call of Restart().
    static void Quit(int exitCode = 0);
    static bool isQuitting();
    // Ends the game after the current frame, like Quit(), then starts it again.
    static void Restart();
    static bool isRestarting();
    // Notifies all behaviours of the quit and saves. Returns the exit code for main(), which calls this at its end.
    // After Restart() it only returns if the new process can't be started.
    static int End();

    static inline int frameRate = 60; // frames per second; 0 or less means the refresh rate of the display
    // Whether the game continues while its window has no focus. Otherwise it pauses.
    static inline bool runsInBackground = false;
    static void KeepScreenAwake(bool awake);

    // Opens a page in the player's browser, or a file in the program for its type. The game can't find out whether such
    // a program exists. Does nothing if the game has no visible window, as in tests.
    static void OpenUrl(const std::string& url);
};
