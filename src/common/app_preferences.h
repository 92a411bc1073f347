// The player's settings on this device. Each setter applies the new value and saves it. The application class APP
// derives from this, so that other code writes APP::useMusic() and APP::SetUseMusic(false).
#pragma once

#include "common/power_settings.h"
#include "engine/event.h"

#include <string>

class AppPreferences {
public:
    // Keys of preferences that Account reads and writes.
    static constexpr const char* SocialModeTag = "SocialMode";
    static constexpr const char* AgreementTagFormat = "Agreement_{0}";
    static constexpr const char* NamedTag = "is_first"; // set once the player has used up the free change of name

    static bool debugMode();
    static void SetDebugMode(bool value);
    static bool useMusic();
    static void SetUseMusic(bool value);
    static bool useSound();
    static void SetUseSound(bool value);
    static bool useScreenSaver();
    static void SetUseScreenSaver(bool value);
    static bool usePowerSaver();
    static void SetUsePowerSaver(bool value);
    static std::string language();
    // Changes the language, translates the labels on the screen and reports "OnLanguageChanged". Ignores unknown
    // languages.
    static void SetLanguage(const std::string& value);
    static std::string titleCutscene();
    static void SetTitleCutscene(const std::string& value);

    // Applies all saved settings at start-up. WorldSettings and the event bus must exist.
    static void InitializePreferences();
    // Switches between the normal quality and the one that saves power, without saving the choice.
    static void SetPowerSaver(bool value);

    // Shows the screensaver, or removes it. Replaced at start-up by APP.
    static inline void (*ShowScreenSaver)(bool show) = [](bool) {};

    static inline PowerSettings::Quality quality; // the quality in use: normal or power-saving
    static inline Event<> onQualityChange;
};
