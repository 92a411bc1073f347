// Sounds by name and playlists of music, from resources/Sounds/ and resources/Music/. Silence is
// never an error: a machine without an audio device plays the game all the same.
#pragma once

#include <string>

class Sound {
public:
    static void Play(const std::string& name, float volume = 1);
    static void StartPlaylist(const std::string& name);
    static void StopPlaylist();
    static const std::string& Playlist(); // the running one; empty when none runs
    static void MuteMusic(bool muted);
    static void MuteSounds(bool muted);
    static bool isMusicMuted();
    static bool areSoundsMuted();
    // How often a sound of this name was asked for, muted or not: for tests.
    static int PlayCount(const std::string& name);
};
