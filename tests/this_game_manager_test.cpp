// Tests the values that ThisGameManager saves when the game pauses, and how it recognises the player's first day.
#include "common/this_game_manager.h"

#include "engine/frame_loop.h"
#include "engine/game_time.h"
#include "engine/preferences.h"
#include "engine/resources.h"

#include <gtest/gtest.h>

TEST(ThisGameManager, KeepsItsCountersOverAPause)
{
    WallClock::Set(WallClock::ToTicks({2026, 12, 22, 9, 30, 0, 0, 0}));
    Clone(*Resources::Template("Managers/ThisGameManager"));
    EXPECT_EQ(ThisGameManager::currAlterNum(), 4);
    ThisGameManager::Playtimes = 3;
    FrameLoop::ReportPause(true);
    ThisGameManager::Playtimes = 0;
    Preferences::Load();
    FrameLoop::ReportPause(false);
    EXPECT_EQ(ThisGameManager::Playtimes, 3);
    EXPECT_EQ(ThisGameManager::ExitTime(), "2026-12-22 09:30:00");
    EXPECT_FALSE(ThisGameManager::IsFirstDater());
    Preferences::SetText("first_date", "26-12-22");
    EXPECT_TRUE(ThisGameManager::IsFirstDater());
}
