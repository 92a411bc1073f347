// Tests sounds and music. The game must also work if the sound device or a file is missing.
#include "complaints.h"
#include "engine/application.h"
#include "engine/frame_loop.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "engine/sound.h"
#include "files.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <algorithm>
#include <array>
#include <chrono>
#include <cstdlib>
#include <fstream>
#include <gtest/gtest.h>
#include <thread>

namespace {
// Stops the mixer's thread or lets it continue. While it stands still, a test can look at the music without depending
// on how busy the computer is.
void PauseMixer(bool paused)
{
    // SDL reserves the id 1 for its older SDL_OpenAudio(), so devices opened the newer way count
    // from 2.
    constexpr SDL_AudioDeviceID mixer = 2; // the first device that a process opens
    SDL_PauseAudioDevice(mixer, paused);
}

// Lets the mixer work for about 20 milliseconds of real time and stops it again, so that positions
// and fades don't move between two checks.
void LetMixerPlay()
{
    PauseMixer(false);
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    PauseMixer(true);
}

// Runs frames until the last music has faded out. The next one has then just begun.
void WaitForMusic()
{
    // The body runs before the first check, so a change of music that was requested just before
    // gets a frame to begin. The mixer stands still again when this returns.
    do {
        LetMixerPlay();
        FrameLoop::Step(0.02f);
    } while (Mix_FadingMusic() == MIX_FADING_OUT);
}
}

TEST(Sound, PlaysSoundsAndMusic)
{
    Sound::Play("Coin");
    EXPECT_EQ(Mix_Playing(-1), 1);
    Sound::StartPlaylist("Lobby");
    EXPECT_TRUE(Mix_PlayingMusic());
    FrameLoop::ReportPause(true);
    // Mix_QuerySpec() returns how often the device has been opened, so 0 means that it is closed.
    EXPECT_EQ(Mix_QuerySpec(nullptr, nullptr, nullptr), 0) << "the device must be closed while nobody plays";
    FrameLoop::ReportPause(false);
    EXPECT_TRUE(Mix_PlayingMusic());
    FrameLoop::Step(0.1f);
    Sound::Play("Coin");
    EXPECT_EQ(Mix_Playing(-1), 1);

    Sound::StartPlaylist("Battle");
    EXPECT_EQ(Sound::Playlist(), "Battle");
    Sound::StopPlaylist();
    EXPECT_EQ(Sound::Playlist(), "");
    EXPECT_EQ(Complaints(), "");

    FrameLoop::ReportPause(true);
    // Quitting during the pause must win over the resumption below, which would otherwise open the
    // device again.
    Application::Quit();
    FrameLoop::ReportPause(false);
    EXPECT_EQ(Mix_QuerySpec(nullptr, nullptr, nullptr), 0) << "a paused game must close without a sound";
}

TEST(Sound, ChangingTheMusicFadesItOutWithoutBlockingAFrame)
{
    Sound::StartPlaylist("Lobby");
    PauseMixer(true);
    Sound::StartPlaylist("Battle"); // would wait for ever if it needed the mixer
    FrameLoop::Step(0.02f);
    // The mixer is stopped, so the fade can't progress and is certain to be seen here.
    EXPECT_EQ(Mix_FadingMusic(), MIX_FADING_OUT);
    WaitForMusic();
    EXPECT_TRUE(Mix_PlayingMusic()) << "the battle's music must follow";
    Sound::StopPlaylist();
    WaitForMusic();
    EXPECT_FALSE(Mix_PlayingMusic());
}

TEST(Sound, MusicContinuesWhereItWasInterrupted)
{
    // WaitForMusic() leaves the mixer stopped right after the new piece has begun, so the position
    // returned is the one where it started.
    const auto positionAtStart = [](const std::string& playlist, bool fromBeginning = false) {
        Sound::StartPlaylist(playlist, fromBeginning);
        WaitForMusic();
        return Mix_GetMusicPosition(nullptr);
    };
    positionAtStart("Lobby");
    while (Mix_GetMusicPosition(nullptr) < 0.5) LetMixerPlay();
    const double left = Mix_GetMusicPosition(nullptr);
    EXPECT_EQ(positionAtStart("Battle"), 0);
    EXPECT_NEAR(positionAtStart("Lobby"), left, 0.001);
    while (Mix_GetMusicPosition(nullptr) < left + 0.1) LetMixerPlay();
    FrameLoop::ReportPause(true);
    FrameLoop::ReportPause(false);
    // The device was opened anew and isn't held by PauseMixer() any more. The music may have moved
    // on a little, so the position is only compared with a lower limit.
    EXPECT_GE(Mix_GetMusicPosition(nullptr), left + 0.1);
    positionAtStart("Battle");
    EXPECT_EQ(positionAtStart("Lobby", true), 0);
}

TEST(Sound, APlaylistPlaysItsPiecesInTurn)
{
    Sound::StartPlaylist("Lobby");
    // The length serves to recognise the piece, so the first one must differ in length from the
    // others in the folder.
    const double first = Mix_MusicDuration(nullptr);
    const auto lengthOfNext = [] {
        Mix_HaltMusic(); // as at the end of a piece
        FrameLoop::Step(0.02f);
        return Mix_MusicDuration(nullptr);
    };
    // With three pieces this checks two others, and the call after the loop has to return to the
    // first.
    for (auto left = Resources::List("Music/Lobby").size() - 1; left > 0; --left) EXPECT_NE(lengthOfNext(), first);
    EXPECT_EQ(lengthOfNext(), first) << "after the last piece comes the first";
}

TEST(Sound, PlayEvenlyPlaysTenSoundsASecond)
{
    const auto heardInASecond = [] {
        int heard = 0;
        for (int frame = 0; frame < 60; ++frame) {
            // This asks for 30 sounds in 60 frames, of which ten may be heard. Halting all
            // channels after each count keeps a sound from being counted in two frames.
            if (frame % 2 == 0) Sound::PlayEvenly("Type");
            heard += Mix_Playing(-1);
            Mix_HaltChannel(-1);
            FrameLoop::Step(1 / 60.0f);
        }
        return heard;
    };
    EXPECT_EQ(heardInASecond(), 10);
    // This second isn't checked. It only lets time pass, so that the last check shows the rate is
    // still right later on.
    heardInASecond();
    EXPECT_EQ(heardInASecond(), 10);
}

TEST(Sound, AStoppedSoundCanStartAgainImmediately)
{
    Sound::Play("Reveal_Epic");
    Sound::Play("Coin");
    Sound::Stop("Reveal_Epic");
    EXPECT_EQ(Mix_Playing(-1), 1);
    Sound::Play("Reveal_Epic");
    // The coin is still playing, so 2 means that the stopped sound has started again without
    // waiting.
    EXPECT_EQ(Mix_Playing(-1), 2);
}

TEST(Sound, PlayAmongManyPlaysOnlyAFewSoundsASecond)
{
    int heard = 0, before = 0;
    for (int frame = 0; frame < 250; ++frame) {
        Sound::PlayAmongMany("Hit");
        const int now = Mix_Playing(-1);
        heard += std::max(0, now - before);
        Mix_HaltChannel(-1);
        before = 0;
        FrameLoop::Step(0.02f);
    }
    // 250 frames of 0.02 seconds make five seconds, so the limits allow two to four sounds a
    // second.
    EXPECT_GE(heard, 10);
    EXPECT_LE(heard, 20) << "in five seconds";
    // PlayCount() counts each request, including those that were left out.
    EXPECT_EQ(Sound::PlayCount("Hit"), 250);
}

TEST(Sound, APlaylistSkipsFilesThatArentMusic)
{
    const std::string music = ReadFile("resources/Music/Lobby/Embers.ogg");
    WriteResource("Music/Night/1.txt", "Composed by the fire.");
    WriteResource("Music/Night/2.ogg", music);
    // The text file comes first by name, so the playlist must get past it before it can play
    // anything.
    Sound::StartPlaylist("Night");
    EXPECT_TRUE(Mix_PlayingMusic());
    EXPECT_TRUE(Log::Has(LogLevel::Warning, "1.txt"));
}

TEST(Sound, CanBeMutedBeforeTheFirstSound)
{
    Sound::MuteSounds(true);
    Sound::Play("Coin");
    // A volume of -1 only asks for the current one. Muting the sounds must take effect although it
    // was requested before the first of them, and it must leave the music's volume alone.
    EXPECT_EQ(Mix_MasterVolume(-1), 0);
    EXPECT_EQ(Mix_VolumeMusic(-1), MIX_MAX_VOLUME);
    EXPECT_EQ(Sound::PlayCount("Coin"), 1);
    Sound::MuteSounds(false);
    EXPECT_EQ(Mix_MasterVolume(-1), MIX_MAX_VOLUME);
}

TEST(Sound, IsSilentWithoutADeviceOrAFile)
{
    setenv("SDL_AUDIODRIVER", "nothing like it", 1);
    Sound::MuteMusic(true);
    Sound::Play("Coin");
    Sound::StartPlaylist("Lobby");
    FrameLoop::Steps(2);
    Sound::StopPlaylist();
    // A missing device is accepted without a complaint. Missing files, which follow, are reported
    // as warnings.
    EXPECT_EQ(Complaints(), "");
    Sound::Play("NoSuchSound");
    Sound::StartPlaylist("NoSuchMusic");
    EXPECT_TRUE(Log::Has(LogLevel::Warning, "NoSuchSound"));
    EXPECT_TRUE(Log::Has(LogLevel::Warning, "NoSuchMusic"));
}

TEST(Sound, BeginsAfterAPauseIfThereWasNoDeviceBefore)
{
    // SDL has this driver, but can't open its device.
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", "no/such/folder", 1);
    Sound::StartPlaylist("Lobby");
    Sound::Play("Coin");
    EXPECT_EQ(Mix_QuerySpec(nullptr, nullptr, nullptr), 0);
    // The pause and the resumption make the game try to open the device again, now with a driver
    // that works. The playlist requested in vain before must then start by itself.
    FrameLoop::ReportPause(true);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    FrameLoop::ReportPause(false);
    EXPECT_TRUE(Mix_PlayingMusic());
    Sound::Play("Coin");
    EXPECT_EQ(Mix_Playing(-1), 1);
}

TEST(Sound, FadesOutBeforeTheGameEnds)
{
    const std::string played = Application::DataFolder() + "/played";
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", played.c_str(), 1);
    // Reads the last 1000 samples that the disk driver has written; silence is all zeros. While
    // the file is still too short, the seek fails, the array keeps its zeros and the result is
    // false.
    const auto isHeard = [&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        std::array<float, 1000> latest{};
        std::ifstream file(played, std::ios::binary);
        file.seekg(-static_cast<int>(sizeof(latest)), std::ios::end);
        file.read(reinterpret_cast<char*>(latest.data()), sizeof(latest));
        return std::ranges::max(latest) > 0;
    };
    Sound::StartPlaylist("Lobby");
    while (!isHeard()) continue;
    FrameLoop::ReportQuit();
    // A hundred checks of at least 20 milliseconds allow two seconds or more. No frames run
    // meanwhile, so the fade must progress without them.
    int checks = 0;
    while (isHeard() && checks < 100) ++checks;
    EXPECT_LT(checks, 100);
}
