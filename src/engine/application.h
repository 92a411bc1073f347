// The process: its folders, its end and its restart, and what the device is asked for.
#pragma once

#include <string>

class Application {
public:
    // The player's data folder: $EMBERWALL_DATA, else the desktop's convention ($XDG_DATA_HOME/emberwall).
    // It exists once it has been asked for.
    static const std::string& DataFolder();
    static void SetDataFolder(std::string folder);
    static bool isDataFolderWritable();

    // Ends after the running frame, once all behaviours have heard of it. Takes back a restart.
    static void Quit(int exitCode = 0);
    static bool isQuitting();
    // Starts the process anew after it has ended as with Quit.
    static void Restart();
    static bool isRestarting();
    // What `main` does last, when isQuitting() has ended its loop: tells everybody, lets them save, and
    // returns the exit code. A restart replaces the process here, and does not return.
    static int End();

    // 0 or less: as many as the display shows.
    static void SetFrameRate(int framesPerSecond);
    static int FrameRate();
    static void KeepScreenAwake(bool awake);
    // Whether frames go on while the window has no focus. At first they do not.
    static void SetRunsInBackground(bool runs);
    static bool runsInBackground();

    // Opens a page in the player's browser; does nothing without a visible window.
    static void OpenUrl(const std::string& url);
};
