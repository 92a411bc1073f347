// Plays sounds from resources/Sounds/, and music. A playlist is a folder in resources/Music/; its pieces are played in
// the order of their names, again and again. Without an audio device nothing is heard, but that isn't an error.
#pragma once

#include <string>

class Sound {
public:
    // Plays a sound. A sound that is played often gets quieter, and its pitch varies a little.
    static void Play(const std::string& name);
    // Plays a sound that many units make at the same time. Skips some, so that it is heard only a few times a second.
    static void PlayAmongMany(const std::string& name);
    // Plays a sound that is repeated in a rhythm, such as typing. All repetitions are equally loud.
    static void PlayEvenly(const std::string& name);
    // Stops this sound wherever it is playing, and forgets how often it was played lately.
    static void Stop(const std::string& name);
    static bool Exists(const std::string& name);
    // Fades out the current playlist and starts another one, from where it was stopped the last time or from its
    // beginning. Does nothing if it is already running.
    static void StartPlaylist(const std::string& name, bool fromBeginning = false);
    static void StopPlaylist();
    static const std::string& Playlist(); // the name of the current playlist, or an empty text
    // Muted music and sounds keep running, but are inaudible.
    static void MuteMusic(bool muted);
    static void MuteSounds(bool muted);
    static bool isMusicMuted();
    static bool areSoundsMuted();
    // Returns how often this sound was requested, even if it was muted or skipped. For tests.
    static int PlayCount(const std::string& name);
};
