// Sound plays what ships with the game, and its absence is never an error.
#include "complaints.h"
#include "files.h"
#include "platform/frame_loop.h"
#include "platform/log.h"
#include "platform/sound.h"

#include <SDL_mixer.h>
#include <cstdlib>
#include <gtest/gtest.h>

TEST(Sound, PlaysSoundsAndMusic)
{
    Sound::Play("Coin");
    EXPECT_EQ(Mix_Playing(-1), 1);
    Sound::StartPlaylist("Lobby");
    EXPECT_TRUE(Mix_PlayingMusic());
    FrameLoop::TellPause(true);
    EXPECT_TRUE(Mix_PausedMusic());
    FrameLoop::TellPause(false);
    EXPECT_FALSE(Mix_PausedMusic());

    Sound::StartPlaylist("Battle");
    EXPECT_EQ(Sound::Playlist(), "Battle");
    Sound::StopPlaylist();
    EXPECT_FALSE(Mix_PlayingMusic());
    EXPECT_EQ(Sound::Playlist(), "");
    EXPECT_EQ(Complaints(), "");
}

TEST(Sound, APlaylistGoesOnBehindWhatIsNoMusic)
{
    const std::string music = ReadFile("resources/Music/Lobby/Embers.ogg");
    WriteResource("Music/Night/1.txt", "Composed by the fire.");
    WriteResource("Music/Night/2.ogg", music);
    Sound::StartPlaylist("Night");
    EXPECT_TRUE(Mix_PlayingMusic());
    EXPECT_TRUE(Log::Has(LogLevel::Warning, "1.txt"));
}

TEST(Sound, MutesSetBeforeTheFirstSoundHold)
{
    Sound::MuteSounds(true);
    Sound::Play("Coin");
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
    EXPECT_EQ(Complaints(), "");
    Sound::Play("NoSuchSound");
    Sound::StartPlaylist("NoSuchMusic");
    EXPECT_TRUE(Log::Has(LogLevel::Warning, "NoSuchSound"));
    EXPECT_TRUE(Log::Has(LogLevel::Warning, "NoSuchMusic"));
}
