// Small settings of this device: numbers and texts by name, kept over restarts once flushed.
#pragma once

#include <string>

class Preferences {
public:
    static int Int(const std::string& key, int otherwise = 0);
    static float Float(const std::string& key, float otherwise = 0);
    static std::string Text(const std::string& key, const std::string& otherwise = {});
    static bool Has(const std::string& key);

    static void SetInt(const std::string& key, int value);
    static void SetFloat(const std::string& key, float value);
    static void SetText(const std::string& key, const std::string& value);
    static void Remove(const std::string& key);

    // Writes to disk in one step: a crash leaves the old file or the new one.
    static void Flush();
    // Reads the file again. One that cannot be read is kept aside under another name.
    static void Load();
};
