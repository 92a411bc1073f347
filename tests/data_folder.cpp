// Prepares each test process. Gives it its own data folder, so that tests never touch the developer's saves, and
// deletes the folder at the end. To keep the data of a test, run it alone and name a folder in $EMBERWALL_TEST_DATA:
// tests that share one disturb each other. Also gives each process the same random numbers, and turns off the sound and
// all log output except errors. At the end, checks that everything that the test has changed was saved.
#include "data/database.h"
#include "engine/frame_loop.h"
#include "engine/log.h"
#include "engine/random.h"
#include "time_zone.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <gtest/gtest.h>

// Options for the address sanitizer. Checking the bounds of global variables takes a third of a short test's time, so
// only tours do that.
extern "C" const char* __asan_default_options()
{
    return "report_globals=0";
}

namespace {
class ProcessSetup : public testing::Environment {
    static constexpr const char* variable = "EMBERWALL_TEST_DATA";
    std::string folder; // deleted at the end

    void SetUp() override
    {
        setenv("SDL_AUDIODRIVER", "dummy", 0);
        // Otherwise SDL turns Ctrl-C into an event, which a hanging test never reads.
        setenv("SDL_NO_SIGNAL_HANDLERS", "1", 0);
        if (!std::getenv(variable)) {
            folder = (std::filesystem::temp_directory_path() / "emberwall-test-XXXXXX").string();
            ASSERT_TRUE(mkdtemp(folder.data()));
            setenv(variable, folder.c_str(), 1); // so that processes that a test starts use it, too
        }
        setenv("EMBERWALL_DATA", std::getenv(variable), 1);
        unsetenv("EMBERWALL_CLOUD");
        SetTimeZone("UTC0");
        Log::showsNotes = false;
        // The seed is 0 in each run, so that luck can't decide whether a test passes. GTEST_SHUFFLE=1 changes it.
        Random::Seed(static_cast<std::uint32_t>(testing::UnitTest::GetInstance()->random_seed()));
    }
    void TearDown() override
    {
        // The game saves the countdown of each subscription only once a second, and not all in the same frame. So this
        // waits until each instance was saved once.
        std::vector<std::string> unsaved = Database::UnsavedInstances();
        for (int frame = 0; frame < 60 && !unsaved.empty(); ++frame) {
            FrameLoop::Step(0.02f);
            const std::vector<std::string> now = Database::UnsavedInstances();
            std::erase_if(unsaved, [&](const std::string& name) { return std::ranges::find(now, name) == now.end(); });
        }
        EXPECT_EQ(unsaved, std::vector<std::string>()) << "SetDirty() wasn't called for these";
        if (!folder.empty()) std::filesystem::remove_all(folder);
    }
};

[[maybe_unused]] const auto* const environment = testing::AddGlobalTestEnvironment(new ProcessSetup);
}
