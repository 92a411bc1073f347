/*
 * Keeps the settings in Preferences under fixed keys, with a default for each key that was never
 * saved. Switches are stored as integers, where anything but 0 means on. Setters with an effect
 * outside the preferences, such as muting or changing the language, also trigger it, so start-up
 * only has to send each stored value through its own setter.
 */
#include "common/app_preferences.h"

#include "common/translation.h"
#include "engine/application.h"
#include "engine/preferences.h"
#include "engine/sound.h"
#include "engine/widgets/label.h"
#include "events/events.h"

bool AppPreferences::debugMode()
{
    return Preferences::Int("DebugMode", 0) != 0;
}

void AppPreferences::SetDebugMode(bool value)
{
    Preferences::SetInt("DebugMode", value);
}

bool AppPreferences::useMusic()
{
    return Preferences::Int("UseMusic", 1) != 0;
}

void AppPreferences::SetUseMusic(bool value)
{
    Preferences::SetInt("UseMusic", value);
    Sound::MuteMusic(!value);
}

bool AppPreferences::useSound()
{
    return Preferences::Int("UseSound", 1) != 0;
}

void AppPreferences::SetUseSound(bool value)
{
    Preferences::SetInt("UseSound", value);
    Sound::MuteSounds(!value);
}

bool AppPreferences::useScreenSaver()
{
    return Preferences::Int("UseScreensaver", 0) != 0;
}

void AppPreferences::SetUseScreenSaver(bool value)
{
    Preferences::SetInt("UseScreensaver", value);
    ShowScreenSaver(value);
}

bool AppPreferences::usePowerSaver()
{
    return Preferences::Int("UsePowersaver", 0) != 0;
}

void AppPreferences::SetUsePowerSaver(bool value)
{
    SetPowerSaver(value);
    Preferences::SetInt("UsePowersaver", value);
}

std::string AppPreferences::language()
{
    // With nothing saved, the language that Translation currently uses is the default.
    return Preferences::Text("Language", Translation::language());
}

void AppPreferences::SetLanguage(const std::string& value)
{
    Translation::SetLanguage(value);
    // Saves what Translation reports, not `value`, so an unknown language that it ignored never
    // reaches the preferences.
    Preferences::SetText("Language", Translation::language());
    // FollowLanguage() is tried first. Only a label for which it returns false, and which has
    // markup, gets its present text retranslated.
    for (Label* label : SceneObject::Root().GetAllBelow<Label>(true))
        if (!label->FollowLanguage() && label->markup) label->text = Translation::Retranslate(label->text);
    Events::OnLanguageChanged.Report();
}

std::string AppPreferences::titleCutscene()
{
    return Preferences::Text("TitleCutscene", "UITitleCutscene_001");
}

void AppPreferences::SetTitleCutscene(const std::string& value)
{
    Preferences::SetText("TitleCutscene", value);
}

void AppPreferences::InitializePreferences()
{
    // Defaults are written back too: if "UseMusic" is missing, useMusic() gives true, so 1 is
    // saved and MuteMusic(false) is called. ShowScreenSaver must be replaced before this, or the
    // saved screensaver choice has no effect.
    SetDebugMode(debugMode());
    SetUseMusic(useMusic());
    SetUseSound(useSound());
    SetUseScreenSaver(useScreenSaver());
    SetUsePowerSaver(usePowerSaver());
    SetLanguage(language());
    SetTitleCutscene(titleCutscene());
}

void AppPreferences::SetPowerSaver(bool value)
{
    // PowerSettings::i is used without a check, so it must exist before the first call.
    const auto& qualities = PowerSettings::i->quality;
    // Assigned before the event is raised, so that listeners can read the new quality.
    quality = value ? qualities.powerSaver : qualities.normal;
    onQualityChange.Raise();
    Application::frameRate = quality.targetFrameRate;
}
