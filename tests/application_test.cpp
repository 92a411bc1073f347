// Tests how the process restarts, where it keeps its data, and that signals can end it.
#include "engine/application.h"

#include "engine/frame_loop.h"
#include "engine/preferences.h"
#include "engine/save_package.h"
#include "engine/scenes.h"
#include "engine/screen.h"

#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <gtest/gtest.h>
#include <pwd.h>
#include <unistd.h>

TEST(Application, KeepsItsPreferencesWhenItRestarts)
{
    // The restarted process runs this test again and ends here. It reports 42 only if it finds the
    // number that the first process has stored.
    if (std::getenv("EMBERWALL_RESTARTED")) std::exit(Preferences::Int("Count") == 42 ? 42 : 1);
    const auto restart = [] {
        // The environment passes to the new process and tells it that it is the restarted one.
        setenv("EMBERWALL_RESTARTED", "1", 1);
        Preferences::SetInt("Count", 42);
        Application::Restart();
        std::exit(Application::End());
    };
    EXPECT_EXIT(restart(), testing::ExitedWithCode(42), "");
}

// When the process ends, it syncs the saves once more. Most static objects are already destroyed by then.
TEST(Application, EndsCleanlyWithSavesThatChangedAfterTheirLastSync)
{
    const auto saveAndExit = [] {
        const auto save = [](const char* value) {
            SavePackage::Save("Default/Test.txt", "tag", value);
            SavePackage::Commit();
        };
        save("1");
        SavePackage::Sync();
        // This value is committed but not synced, so there is still work to do when the process
        // exits. The exit code 42 shows that this work didn't crash.
        save("2");
        std::exit(42);
    };
    EXPECT_EXIT(saveAndExit(), testing::ExitedWithCode(42), "");
}

TEST(Application, EndsOnSigtermSoThatAHangingTestCanBeStopped)
{
    const auto hang = [] {
        Screen::Open("Test");
        // SDL can turn this signal into a quit event, which a hanging program would never read.
        // The signal itself must therefore end the process.
        raise(SIGTERM);
    };
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    EXPECT_EXIT(hang(), testing::KilledBySignal(SIGTERM), "");
}

// $HOME is missing, for example, if a system service starts the game.
TEST(Application, FindsThePlayersHomeFolderWithoutTheVariableHOME)
{
    const std::string folder = std::string(getpwuid(getuid())->pw_dir) + "/.local/share/emberwall";
    // This is noted before the folder is asked for. If the player has no such folder, the test
    // removes the one it caused, and remove() deletes a folder only if it is empty.
    const bool isPlayersOwn = std::filesystem::exists(folder);
    for (const char* variable : {"EMBERWALL_DATA", "XDG_DATA_HOME", "HOME"}) unsetenv(variable);
    Application::SetDataFolder("");
    EXPECT_EQ(Application::DataFolder(), folder);
    if (!isPlayersOwn) std::filesystem::remove(folder);
}

TEST(Application, CountsARelativeDataFolderFromTheCurrentFolderAndTidiesItsPath)
{
    const std::filesystem::path here = std::filesystem::canonical(Application::DataFolder());
    std::filesystem::current_path(here);
    // The folder "my" doesn't exist and needn't, because the path is shortened to "saves".
    setenv("EMBERWALL_DATA", "my/../saves", 1);
    Application::SetDataFolder("");
    EXPECT_EQ(Application::DataFolder(), here / "saves");
    EXPECT_TRUE(std::filesystem::is_directory(here / "saves"));
    EXPECT_EQ(Application::FullPath("saves/"), here / "saves");
    // An absolute path isn't counted from the current folder, but it loses its doubled and
    // trailing slashes.
    EXPECT_EQ(Application::FullPath("/mnt//share/"), "/mnt/share");
}

TEST(Reboot, TheSceneRestartsTheGameAfterThePlayerHasReadWhy)
{
    Scenes::Load("Reboot");
    // The scene must still be waiting after 100 frames and must have asked for the restart after
    // 150.
    FrameLoop::Steps(100);
    EXPECT_FALSE(Application::isQuitting());
    FrameLoop::Steps(50);
    EXPECT_TRUE(Application::isQuitting() && Application::isRestarting());
}
