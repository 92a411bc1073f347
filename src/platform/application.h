// The process: its folders, its end and its restart, and what the device is asked for.
#pragma once

#include <string>

class Application {
public:
    // The player's data folder: $EMBERWALL_DATA, else the desktop's convention ($XDG_DATA_HOME/emberwall).
    static std::string DataFolder();
    static void SetDataFolder(std::string folder);

    // Ends after the running frame, once all behaviours have heard of it.
    static void Quit(int exitCode = 0);
    static bool isQuitting();
    static int ExitCode();
    // Starts the process anew after it has ended as with Quit.
    static void Restart();
    static bool isRestarting();

    static void SetFrameRate(int framesPerSecond);
    static int FrameRate();
    static void KeepScreenAwake(bool awake);
    static void OpenUrl(const std::string& url);
};
