// The game starts itself anew.
#include "platform/application.h"

#include "platform/frame_loop.h"
#include "platform/preferences.h"
#include "platform/scenes.h"

#include <cstdlib>
#include <gtest/gtest.h>

TEST(Application, RestartsTheProcessWithItsPreferences)
{
    if (std::getenv("EMBERWALL_RESTARTED")) std::exit(Preferences::Int("Count") == 42 ? 42 : 1);
    const auto restart = [] {
        setenv("EMBERWALL_RESTARTED", "1", 1);
        Preferences::SetInt("Count", 42);
        Application::Restart();
        std::exit(Application::End());
    };
    EXPECT_EXIT(restart(), testing::ExitedWithCode(42), "");
}

TEST(Reboot, TheSceneRestartsTheGame)
{
    Scenes::Load("Reboot");
    FrameLoop::Steps(3);
    EXPECT_FALSE(Application::isQuitting());
    FrameLoop::Steps(10);
    EXPECT_TRUE(Application::isQuitting() && Application::isRestarting());
}
