// Small settings of this device: numbers and texts by name, kept over restarts.
// They lie in the data folder in a database of their own (record_store.h).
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

    // Whether another copy of the game holds them: this one can neither read nor keep anything.
    static bool isLockedByOther();
    // Whether changes wait because they can't be written.
    static bool isFailing();
    // Writes what has changed, in one transaction. Happens by itself at the end of each frame, and once every
    // behaviour has heard of a pause or of the end.
    static void Flush();
    // The same, and waits until no power cut can take it back: call it behind a mask.
    static void Sync();
    // Reads them again, dropping what was not flushed. The first use of any operation does so by itself.
    static void Load();
};
