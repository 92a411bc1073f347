// Plays sounds and music. A clip is a file in resources/Sounds/, and a playlist is a folder in resources/Music/.
#pragma once

#include "engine/sound.h"

#include <string>

struct Audio {
    static constexpr const char* LOG_FORMAT_NOT_READY = "Playlist Not Ready";

    // Always true: without a sound device, the game is just silent.
    static bool isReady() { return true; }
    static void PlayOneshot(const std::string& clipName) { Sound::Play(clipName); }
    // For sounds that repeat quickly, such as typing: plays each of them equally loud.
    static void PlayEvenly(const std::string& clipName) { Sound::PlayEvenly(clipName); }
    static void Stop(const std::string& clipName) { Sound::Stop(clipName); }
    static void PlayPlaylist(const std::string& playlistName, bool fromBeginning = false)
    {
        Sound::StartPlaylist(playlistName, fromBeginning);
    }
    // Stops the current playlist, whatever its name is.
    static void StopPlaylist(const std::string&) { Sound::StopPlaylist(); }
};
