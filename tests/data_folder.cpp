// Each test process has a data folder of its own, which goes with it, and makes no noise.
#include <cstdlib>
#include <filesystem>
#include <gtest/gtest.h>

namespace {
class OwnDataFolder : public testing::Environment {
    std::string folder;

    void SetUp() override
    {
        setenv("SDL_AUDIODRIVER", "dummy", 0);
        // A process that a test has started shares the folder of that test.
        if (std::getenv("EMBERWALL_DATA")) return;
        folder = (std::filesystem::temp_directory_path() / "emberwall-test-XXXXXX").string();
        ASSERT_TRUE(mkdtemp(folder.data()));
        setenv("EMBERWALL_DATA", folder.c_str(), 1);
    }
    void TearDown() override
    {
        if (!folder.empty()) std::filesystem::remove_all(folder);
    }
};

[[maybe_unused]] const auto* const environment = testing::AddGlobalTestEnvironment(new OwnDataFolder);
}
