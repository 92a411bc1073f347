/*
 * Plays short sounds on the mixer's channels, and one piece of music at a time beside them. The
 * device opens when the first sound or piece is due, and opening it also hooks music and pausing
 * into the frame loop. A sound is loaded at its first use and kept. Music is loaded piece by
 * piece: the hook at a frame's end frees a finished piece and starts the next. A playlist that
 * follows another waits for that hook until the old piece has faded.
 */
#include "platform/sound.h"

#include "platform/frame_loop.h"
#include "platform/game_time.h"
#include "platform/log.h"
#include "platform/resources.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <algorithm>
#include <filesystem>
#include <map>
#include <vector>

namespace {
constexpr int sampleRate = 44100, bufferedSamples = 1024, voices = 24;
constexpr int fadeMilliseconds = 200; // of music that is cut off: else it clicks

struct NamedSound {
    Mix_Chunk* chunk = nullptr;
    // True after the first try, even a failed one, so a bad name is warned about once.
    bool isLoaded = false;
    int playCount = 0;
    // A second before the clock's zero: at realNow 0 the first call sees 1 s gone, more than the
    // 0.05 it needs.
    double lastHeard = -1;
};

// Never freed: they may still play while the process ends.
std::map<std::string, NamedSound>& sounds = *new std::map<std::string, NamedSound>;
std::string playlist;
std::vector<std::string> pieces;
std::size_t nextPiece = 0;
Mix_Music* music = nullptr; // until the frame after its end
bool musicMuted = false, soundsMuted = false;

void ApplyMutes()
{
    Mix_VolumeMusic(musicMuted ? 0 : MIX_MAX_VOLUME);
    Mix_MasterVolume(soundsMuted ? 0 : MIX_MAX_VOLUME);
}

// What can't be played leaves the list, and the piece after it takes its turn.
void PlayPiece()
{
    Mix_FreeMusic(music);
    music = nullptr;
    while (!music && !pieces.empty()) {
        // When the last of three pieces fails and is erased, index 2 wraps to 0 in the list of
        // two.
        nextPiece %= pieces.size();
        music = Mix_LoadMUS(pieces[nextPiece].c_str());
        if (music) break;
        Log::Warning(pieces[nextPiece] + ": " + Mix_GetError());
        pieces.erase(pieces.begin() + static_cast<std::ptrdiff_t>(nextPiece));
    }
    ++nextPiece;
    // A lone piece loops in the mixer without end; one of several plays once, and PlayNextPiece
    // goes on from there.
    if (music) Mix_PlayMusic(music, pieces.size() == 1 ? -1 : 1);
}

// Also after one that was cut off: to free it while it fades would halt the game.
void PlayNextPiece()
{
    // After StopPlaylist the list is empty: PlayPiece then just frees the old music, and its null
    // ends the matter.
    if (music && !Mix_PlayingMusic()) PlayPiece();
}

void PauseAll(bool paused)
{
    paused ? Mix_PauseMusic() : Mix_ResumeMusic();
    paused ? Mix_Pause(-1) : Mix_Resume(-1);
}

// Opens the device at the first sound. Without one the answer stays no.
bool hasDevice()
{
    static const bool isOpen = [] {
        if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 ||
            Mix_OpenAudio(sampleRate, AUDIO_S16SYS, 2, bufferedSamples) != 0) {
            Log::Info(std::string("No sound: ") + SDL_GetError());
            return false;
        }
        Mix_AllocateChannels(voices);
        // Mutes chosen before there was a device take hold here.
        ApplyMutes();
        FrameLoop::onFrameEnd.Add(&PlayNextPiece);
        FrameLoop::onPause.Add(&PauseAll);
        return true;
    }();
    return isOpen;
}

std::string PathOf(const std::string& name)
{
    return Resources::Folder() + "/Sounds/" + name + ".ogg";
}

void Load(const std::string& name, NamedSound& sound)
{
    sound.isLoaded = true;
    const std::string path = PathOf(name);
    // Asked before the device, so a wrong name is reported on a silent machine too.
    if (!Sound::Exists(name)) return Log::Warning(path + ": there is no such sound");
    if (!hasDevice()) return;
    sound.chunk = Mix_LoadWAV(path.c_str());
    if (!sound.chunk) Log::Warning(path + ": " + Mix_GetError());
}
}

bool Sound::Exists(const std::string& name)
{
    std::error_code error;
    return std::filesystem::exists(PathOf(name), error);
}

void Sound::Play(const std::string& name, float volume)
{
    NamedSound& sound = sounds[name];
    ++sound.playCount;
    if (!sound.isLoaded) Load(name, sound);
    // Many at once are one: a hail of hits would drown everything.
    constexpr double apart = 0.05; // seconds
    if (!sound.chunk || GameTime::realNow - sound.lastHeard < apart) return;
    sound.lastHeard = GameTime::realNow;
    const int channel = Mix_PlayChannel(-1, sound.chunk, 0);
    // The channel may still have the volume of an earlier sound, so it is set each time: 0.5
    // becomes 64 of 128.
    if (channel >= 0) Mix_Volume(channel, static_cast<int>(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME));
}

void Sound::StartPlaylist(const std::string& name)
{
    if (name == playlist) return;
    StopPlaylist();
    playlist = name;
    const std::string folder = Resources::Folder() + "/Music/" + name;
    std::error_code missing;
    for (const auto& file : std::filesystem::directory_iterator(folder, missing)) pieces.push_back(file.path());
    // A folder is listed in no set order; sorted, the pieces play by path.
    std::sort(pieces.begin(), pieces.end());
    if (pieces.empty()) return Log::Warning(folder + ": there is no such playlist");
    // Music that is still set is fading or about to be freed; PlayNextPiece then starts the new
    // list.
    if (hasDevice() && !music) PlayPiece();
}

void Sound::StopPlaylist()
{
    playlist.clear();
    pieces.clear();
    nextPiece = 0;
    if (music) Mix_FadeOutMusic(fadeMilliseconds);
}

const std::string& Sound::Playlist()
{
    return playlist;
}

void Sound::MuteMusic(bool muted)
{
    musicMuted = muted;
    ApplyMutes();
}

void Sound::MuteSounds(bool muted)
{
    soundsMuted = muted;
    ApplyMutes();
}

bool Sound::isMusicMuted()
{
    return musicMuted;
}

bool Sound::areSoundsMuted()
{
    return soundsMuted;
}

int Sound::PlayCount(const std::string& name)
{
    const auto found = sounds.find(name);
    return found == sounds.end() ? 0 : found->second.playCount;
}
