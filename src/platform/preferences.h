// Small settings of this device: numbers and texts by name, kept over restarts.
// They lie in the data folder as one readable file, preferences.json.
#pragma once

#include <string>

class Preferences {
public:
    // A value that is absent, or of another kind than asked for, reads as `otherwise`.
    static int Int(const std::string& key, int otherwise = 0);
    static float Float(const std::string& key, float otherwise = 0);
    static std::string Text(const std::string& key, const std::string& otherwise = {});
    static bool Has(const std::string& key);

    static void SetInt(const std::string& key, int value);
    static void SetFloat(const std::string& key, float value);
    static void SetText(const std::string& key, const std::string& value);
    static void Remove(const std::string& key);

    // Writes what has changed, in one step: a crash leaves the old file or the new one. Happens by
    // itself at the end of each frame, and once every behaviour has heard of a pause or of the end.
    static void Flush();
    // Reads the file again, dropping what was not flushed. The first use of any operation does so by
    // itself. A file that cannot be read is kept aside under another name.
    static void Load();
};
