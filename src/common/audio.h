// The game's way to sounds and music. Names are those of the files and folders below resources/.
#pragma once

#include "engine/sound.h"

#include <string>

struct Audio {
    static constexpr const char* LOG_FORMAT_NOT_READY = "Playlist Not Ready";

    // Always: a machine without sound plays silence.
    static bool isReady() { return true; }
    static void PlayOneshot(const std::string& clipName) { Sound::Play(clipName); }
    static void PlayEvenly(const std::string& clipName) { Sound::PlayEvenly(clipName); }
    static void Stop(const std::string& clipName) { Sound::Stop(clipName); }
    static void PlayPlaylist(const std::string& playlistName, bool fromBeginning = false)
    {
        Sound::StartPlaylist(playlistName, fromBeginning);
    }
    // Stops whatever plays.
    static void StopPlaylist(const std::string&) { Sound::StopPlaylist(); }
};
