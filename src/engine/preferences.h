// Settings of this device: numbers and texts with a name, which are saved in the database preferences.db. Unlike the
// player's saves, they aren't copied to the cloud.
#pragma once

#include <string>

class Preferences {
public:
    // Return a value, or `otherwise` if it doesn't exist or has another type.
    static int Int(const std::string& key, int otherwise = 0);
    static float Float(const std::string& key, float otherwise = 0);
    static std::string Text(const std::string& key, const std::string& otherwise = {});
    static bool Has(const std::string& key);

    static void SetInt(const std::string& key, int value);
    static void SetFloat(const std::string& key, float value);
    static void SetText(const std::string& key, const std::string& value);
    static void Remove(const std::string& key);

    // Returns whether the game is already running in another process. Then this process can't load or save anything.
    static bool isLockedByOther();
    // Returns whether some changes couldn't be written. They stay in memory, and the game keeps trying.
    static bool isFailing();
    // Writes all changes in one transaction. Called automatically at the end of each frame, and when the game pauses or
    // quits.
    static void Flush();
    // Writes all changes and waits until they are safe from a power cut. That takes time, so call it while a mask
    // covers the screen.
    static void Sync();
    // Loads all values again and discards changes that weren't written. Called automatically when preferences are first
    // used.
    static void Load();
};
