// Sounds by name, from resources/Sounds/, and playlists of music: each is a folder of pieces in
// resources/Music/, played in the order of their names, round and round. Silence is never an error:
// a machine without an audio device plays the game all the same.
#pragma once

#include <string>

class Sound {
public:
    static void Play(const std::string& name);
    // For what many do at once: it is heard a few times a second at most.
    static void PlayAmongMany(const std::string& name);
    // For what goes on in a rhythm, as typing does: as often and as loud from the first to the last.
    static void PlayEvenly(const std::string& name);
    // All that are heard of this name. The next one counts as the first.
    static void Stop(const std::string& name);
    static bool Exists(const std::string& name);
    // Takes the place of the one that runs, which fades. It goes on where it was when it was stopped, or begins anew.
    static void StartPlaylist(const std::string& name, bool fromBeginning = false);
    static void StopPlaylist();
    static const std::string& Playlist(); // the running one; empty when none runs
    // What is muted goes on unheard.
    static void MuteMusic(bool muted);
    static void MuteSounds(bool muted);
    static bool isMusicMuted();
    static bool areSoundsMuted();
    // How often a sound of this name was asked for, muted or not: for tests.
    static int PlayCount(const std::string& name);
};
