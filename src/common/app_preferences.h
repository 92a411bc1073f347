// What the player chose on this device. Each setter applies the choice and keeps it. The application
// object derives from this, so the game says APP::useMusic() and APP::SetUseMusic(false).
#pragma once

#include "common/power_settings.h"
#include "engine/event.h"

#include <string>

class AppPreferences {
public:
    // The account keeps these two.
    static constexpr const char* SocialModeTag = "SocialMode";
    static constexpr const char* AgreementTagFormat = "Agreement_{0}";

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
    // Says again whatever shows, and reports "OnLanguageChanged" on the event bus. An unknown language changes nothing.
    static void SetLanguage(const std::string& value);
    static std::string titleCutscene();
    static void SetTitleCutscene(const std::string& value);

    // Applies every choice once. Needs the settings and the event bus.
    static void InitializePreferences();
    // Takes the quality for saving power, or the normal one, without keeping the choice.
    static void SetPowerSaver(bool value);

    // What the interface does for a choice; until there is one, nothing.
    static inline void (*ShowScreenSaver)(bool show) = [](bool) {};

    static inline PowerSettings::Quality quality; // the one in force
    static inline Event<> onQualityChange;
};
