// Each test process has a data folder of its own, which goes with it, and makes no noise. Whatever the player's own
// variables say, his saves are none of a test's business. $EMBERWALL_TEST_DATA names a folder that stays instead.
#include "time_zone.h"

#include <cstdlib>
#include <filesystem>
#include <gtest/gtest.h>

// Of the sanitized build. To learn where each global variable ends takes a third of a short test's time; tours do it.
extern "C" const char* __asan_default_options()
{
    return "report_globals=0";
}

namespace {
class OwnDataFolder : public testing::Environment {
    static constexpr const char* variable = "EMBERWALL_TEST_DATA";
    std::string folder; // to be removed

    void SetUp() override
    {
        setenv("SDL_AUDIODRIVER", "dummy", 0);
        // Else Ctrl-C only closes the window, of which a test that hangs never hears.
        setenv("SDL_NO_SIGNAL_HANDLERS", "1", 0);
        if (!std::getenv(variable)) {
            folder = (std::filesystem::temp_directory_path() / "emberwall-test-XXXXXX").string();
            ASSERT_TRUE(mkdtemp(folder.data()));
            setenv(variable, folder.c_str(), 1); // for the processes that a test starts
        }
        setenv("EMBERWALL_DATA", std::getenv(variable), 1);
        unsetenv("EMBERWALL_CLOUD");
        SetTimeZone("UTC0");
    }
    void TearDown() override
    {
        if (!folder.empty()) std::filesystem::remove_all(folder);
    }
};

[[maybe_unused]] const auto* const environment = testing::AddGlobalTestEnvironment(new OwnDataFolder);
}
