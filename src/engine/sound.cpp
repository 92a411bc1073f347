#include "engine/sound.h"

#include "engine/application.h"
#include "engine/frame_loop.h"
#include "engine/game_time.h"
#include "engine/log.h"
#include "engine/resources.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <algorithm>
#include <atomic>
#include <cmath>
#include <filesystem>
#include <map>
#include <span>
#include <utility>
#include <vector>

namespace {
constexpr int sampleRate = 44100, channels = 2, bufferedSamples = 1024;
constexpr int voices = 24;           // how many sounds can play at the same time
constexpr double shortestGap = 0.05; // seconds between two sounds of the same name
// Music that starts or stops in the middle of a piece is faded, because it would click otherwise.
constexpr int fadeMilliseconds = 200;

struct NamedSound {
    std::vector<Mix_Chunk*> pitches; // the sound as recorded, a little higher, and a little lower
    bool isLoaded = false;
    int playCount = 0, heardCount = 0; // requests, and those that weren't skipped
    double lastHeard = 0;
    float crowd = 0; // about how often it was heard in the second before lastHeard
};

struct Place {
    std::size_t piece = 0;
    double seconds = 0;
};

// Never deleted, because sounds may still be playing while the process exits.
std::map<std::string, NamedSound>& sounds = *new std::map<std::string, NamedSound>;
std::map<std::string, Place> places; // where each playlist continues when it is started again
std::string playlist;                // the one that was started last
std::string heardPlaylist;           // that of `music`, which fades out after another playlist was started
std::vector<std::string> pieces;     // the files of `playlist`
Mix_Music* music = nullptr;          // the current piece; freed only in a frame after its end
bool musicMuted = false, soundsMuted = false;
std::atomic<bool> isClosing = false; // fades everything out within a buffer

void ApplyMutes()
{
    Mix_VolumeMusic(musicMuted ? 0 : MIX_MAX_VOLUME);
    Mix_MasterVolume(soundsMuted ? 0 : MIX_MAX_VOLUME);
}

// Prevents distortion when many sounds play together. Turns the volume down as soon as their sum is too loud, and lets
// it rise again within a second.
void Limit(void*, Uint8* stream, int length)
{
    constexpr float loudest = 0.85f, decay = 1 - 3.f / sampleRate;
    static float peak = 0, volume = 1;
    const std::span<float> samples(reinterpret_cast<float*>(stream), static_cast<std::size_t>(length) / sizeof(float));
    for (std::size_t i = 0; i + 1 < samples.size(); i += channels) {
        volume = std::clamp(volume + (isClosing ? -1.f : 1.f) / bufferedSamples, 0.f, 1.f);
        peak = std::max({peak * decay, std::abs(samples[i]), std::abs(samples[i + 1])});
        const float factor = volume * loudest / std::max(peak, loudest);
        samples[i] *= factor;
        samples[i + 1] *= factor;
    }
}

// Plays the piece at which the playlist should continue. Removes files that can't be played, and tries the next one.
void PlayPiece()
{
    Mix_FreeMusic(music);
    music = nullptr;
    Place& place = places[playlist];
    while (!music && !pieces.empty()) {
        place.piece %= pieces.size();
        music = Mix_LoadMUS(pieces[place.piece].c_str());
        if (music) break;
        Log::Warning(pieces[place.piece] + ": " + Mix_GetError());
        pieces.erase(pieces.begin() + static_cast<std::ptrdiff_t>(place.piece));
        place.seconds = 0;
    }
    heardPlaylist = playlist;
    if (!music) return;
    const int rounds = pieces.size() == 1 ? -1 : 1;
    if (place.seconds == 0 || Mix_FadeInMusicPos(music, rounds, fadeMilliseconds, place.seconds) != 0)
        Mix_PlayMusic(music, rounds);
}

// Called in each frame. Plays the next piece once the current one has ended or faded out: freeing music that still
// fades would block the game.
void PlayNextPiece()
{
    if (!music || Mix_PlayingMusic()) return;
    if (heardPlaylist == playlist) places[playlist] = {places[playlist].piece + 1, 0};
    PlayPiece();
}

// Remembers where to continue the current playlist.
void KeepPlace()
{
    if (music && heardPlaylist == playlist && Mix_PlayingMusic())
        places[playlist].seconds = std::max(0.0, Mix_GetMusicPosition(music));
}

bool OpenDevice()
{
    // The 0 keeps our format: SDL converts it for devices with more channels. Mix_OpenAudio() would adopt theirs.
    if (Mix_OpenAudioDevice(sampleRate, AUDIO_F32SYS, channels, bufferedSamples, nullptr, 0) != 0) {
        Log::Info(std::string("No sound: ") + SDL_GetError());
        SDL_QuitSubSystem(SDL_INIT_AUDIO); // the next attempt may find another sound server
        return false;
    }
    Mix_AllocateChannels(voices);
    Mix_SetPostMix(&Limit, nullptr);
    ApplyMutes();
    return true;
}

// Returns after everything has faded out. Without that, the end of the sound would click.
void FadeOut()
{
    isClosing = true;
    SDL_Delay(2 * 1000 * bufferedSamples / sampleRate);
}

// Closes the device while the game is paused, because even silence would keep the sound card and the processor awake.
// Afterwards the music continues where it was.
void OnPause(bool paused)
{
    if (paused) {
        KeepPlace();
        FadeOut();
        Mix_HaltMusic();
        Mix_FreeMusic(std::exchange(music, nullptr));
        Mix_CloseAudio();
        isClosing = false;
    } else if (!Application::isQuitting() && OpenDevice()) {
        // Sounds that were first needed without a device are empty. Load them when they are next needed.
        for (auto& [name, sound] : sounds) sound.isLoaded = !sound.pitches.empty();
        PlayPiece();
    }
}

// Opens the audio device in the first call. If it is missing, OnPause() looks for it again after each pause.
bool hasDevice()
{
    static bool isFirstCall = true;
    if (std::exchange(isFirstCall, false)) {
        OpenDevice();
        FrameLoop::onFrameEnd.Add(&PlayNextPiece);
        FrameLoop::onPause.Add(&OnPause);
        FrameLoop::onQuit.Add(&FadeOut);
    }
    return Mix_QuerySpec(nullptr, nullptr, nullptr) > 0;
}

std::string PathOf(const std::string& name)
{
    return Resources::Folder() + "/Sounds/" + name + ".ogg";
}

// Returns a copy that plays faster by this factor, and therefore higher.
Mix_Chunk* ChangePitch(const Mix_Chunk& chunk, double factor)
{
    constexpr std::size_t frameSize = channels * sizeof(float);
    const auto count = static_cast<std::size_t>(static_cast<double>(chunk.alen / frameSize) / factor);
    const auto* from = reinterpret_cast<const float*>(chunk.abuf);
    auto* samples = new float[count * channels];
    for (std::size_t i = 0; i < count; ++i)
        std::copy_n(from + static_cast<std::size_t>(static_cast<double>(i) * factor) * channels, channels,
                    samples + i * channels);
    return Mix_QuickLoad_RAW(reinterpret_cast<Uint8*>(samples), static_cast<Uint32>(count * frameSize));
}

void Load(const std::string& name, NamedSound& sound)
{
    sound.isLoaded = true;
    const std::string path = PathOf(name);
    if (!Sound::Exists(name)) return Log::Warning(path + ": there is no such sound");
    if (!hasDevice()) return;
    Mix_Chunk* chunk = Mix_LoadWAV(path.c_str());
    if (!chunk) return Log::Warning(path + ": " + Mix_GetError());
    for (const double factor : {1.0, 1.05, 0.95}) sound.pitches.push_back(ChangePitch(*chunk, factor));
    Mix_FreeChunk(chunk);
}

// Returns about how often a sound was heard in the last second.
float CrowdOf(const std::string& name)
{
    const NamedSound& sound = sounds[name];
    return sound.crowd * static_cast<float>(std::exp(sound.lastHeard - GameTime::realNow));
}

// Plays a sound unless the same one was heard less than `gap` seconds ago. `crowd` says about how often the sound was
// heard in the last second. The larger it is, the quieter the sound. In a crowd, the pitch also changes from one time
// to the next.
void PlayWithGap(const std::string& name, double gap, float crowd)
{
    NamedSound& sound = sounds[name];
    ++sound.playCount;
    if (!sound.isLoaded) Load(name, sound);
    const double silence = GameTime::realNow - sound.lastHeard;
    if (sound.pitches.empty() || (sound.heardCount > 0 && silence < gap)) return;
    const std::size_t pitch = crowd < 0.2f ? 0 : static_cast<std::size_t>(sound.heardCount) % sound.pitches.size();
    ++sound.heardCount;
    sound.lastHeard = GameTime::realNow;
    sound.crowd = crowd + 1;
    const float others = crowd / 2 + static_cast<float>(Mix_Playing(-1)) / 4;
    const int channel = Mix_PlayChannel(-1, sound.pitches[pitch], 0);
    if (channel >= 0) Mix_Volume(channel, static_cast<int>(MIX_MAX_VOLUME / std::sqrt(1 + others)));
}
}

bool Sound::Exists(const std::string& name)
{
    std::error_code error;
    return std::filesystem::exists(PathOf(name), error);
}

void Sound::Play(const std::string& name)
{
    PlayWithGap(name, shortestGap, CrowdOf(name));
}

void Sound::PlayAmongMany(const std::string& name)
{
    const float crowd = CrowdOf(name);
    PlayWithGap(name, shortestGap * crowd * (1 + crowd), crowd); // settles at two or three times a second
}

void Sound::PlayEvenly(const std::string& name)
{
    PlayWithGap(name, 0.09, 3);
}

void Sound::Stop(const std::string& name)
{
    NamedSound& sound = sounds[name];
    for (int channel = 0; channel < voices && !sound.pitches.empty(); ++channel)
        if (std::ranges::count(sound.pitches, Mix_GetChunk(channel))) Mix_HaltChannel(channel);
    sound.heardCount = 0;
    sound.crowd = 0;
}

void Sound::StartPlaylist(const std::string& name, bool fromBeginning)
{
    if (name == playlist) return;
    StopPlaylist();
    if (fromBeginning) places.erase(name);
    playlist = name;
    const std::string folder = Resources::Folder() + "/Music/" + name;
    std::error_code missing;
    for (const auto& file : std::filesystem::directory_iterator(folder, missing)) pieces.push_back(file.path());
    std::sort(pieces.begin(), pieces.end());
    if (pieces.empty()) return Log::Warning(folder + ": there is no such playlist");
    if (hasDevice() && !music) PlayPiece();
}

void Sound::StopPlaylist()
{
    KeepPlace();
    playlist.clear();
    pieces.clear();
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
