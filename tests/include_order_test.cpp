// Checks the include order of the folders in src/, which ARCHITECTURE.md explains.
#include "files.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <regex>
#include <string>
#include <vector>

TEST(IncludeOrder, NoFileIncludesALaterFolder)
{
    const std::vector<std::string> folders{"engine", "core",     "events",    "data",   "common",  "ui",
                                           "units",  "figures",  "abilities", "stages", "account", "items",
                                           "shop",   "services", "screens",   "app"};
    const auto placeOf = [&](const std::string& folder) {
        return std::find(folders.begin(), folders.end(), folder) - folders.begin();
    };
    const std::regex include("#include \"(\\w+)/[^\"]*\"");
    int count = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator("src")) {
        const std::filesystem::path path = file.path().lexically_relative("src");
        if (!path.has_parent_path() || !file.is_regular_file()) continue;
        const auto place = placeOf(path.begin()->string());
        ASSERT_LT(place, std::ssize(folders)) << path << " is in a new folder: add the folder to the list above";
        // The folders from units/ to shop/ hold the rules of the game. Their .cpp files may include headers of all
        // these folders.
        const bool isRule = place > placeOf("ui") && place < placeOf("services");
        const auto last = isRule && path.extension() == ".cpp" ? placeOf("shop") : place;
        const std::string text = ReadFile(file.path());
        for (std::sregex_iterator found(text.begin(), text.end(), include), end; found != end; ++found, ++count)
            EXPECT_LE(placeOf((*found)[1]), last) << path << ": " << found->str();
    }
    EXPECT_GT(count, 0);
}
