// The folders of src/ stand on each other: a file includes only its own folder and those below. Only the rules, from
// units to shop, are one body, whose sources all know each other, but no screen.
#include "files.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <regex>
#include <string>
#include <vector>

TEST(IncludeOrder, NothingBelowKnowsWhatStandsAboveIt)
{
    const std::vector<std::string> floors{"engine", "core",     "events",    "data",   "common",  "ui",
                                          "units",  "figures",  "abilities", "stages", "account", "items",
                                          "shop",   "services", "screens",   "app"};
    const auto floorOf = [&](const std::string& folder) {
        return std::find(floors.begin(), floors.end(), folder) - floors.begin();
    };
    const std::regex include("#include \"(\\w+)/[^\"]*\"");
    int count = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator("src")) {
        const std::filesystem::path path = file.path().lexically_relative("src");
        if (!path.has_parent_path() || !file.is_regular_file()) continue;
        const auto floor = floorOf(path.begin()->string());
        ASSERT_LT(floor, std::ssize(floors)) << path << " lies in a new folder: say here on what it stands";
        const bool isRule = floor > floorOf("ui") && floor < floorOf("services");
        const auto highest = isRule && path.extension() == ".cpp" ? floorOf("shop") : floor;
        const std::string text = ReadFile(file.path());
        for (std::sregex_iterator found(text.begin(), text.end(), include), end; found != end; ++found, ++count)
            EXPECT_LE(floorOf((*found)[1]), highest) << path << ": " << found->str();
    }
    EXPECT_GT(count, 0);
}
