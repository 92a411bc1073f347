// Every file that ships below resources/ loads without a mistake. The log names each by file and line.
#include "platform/log.h"
#include "platform/resources.h"

#include <gtest/gtest.h>

namespace {
// Others read these, and test them.
bool isTemplateOrAsset(const std::string& path)
{
    for (const char* folder : {"Atlases/", "Database/", "Music/", "Palette", "Sounds/", "Texts/"})
        if (path.starts_with(folder)) return false;
    return Resources::FileName(path).ends_with(".xml");
}

bool isAsset(const std::string& text)
{
    // The first element, behind comments and the like.
    for (std::size_t at = text.find('<'); at != std::string::npos; at = text.find('<', at + 1)) {
        if (text.compare(at, 4, "<!--") == 0)
            at = text.find("-->", at);
        else if (text[at + 1] != '?')
            return text.compare(at, 7, "<Object") != 0 && text.compare(at, 4, "<Use") != 0 &&
                   text.compare(at, 6, "<Scene") != 0;
    }
    return false;
}
}

TEST(ShippedResources, LoadWithoutAMistake)
{
    for (const std::string& path : Resources::List("")) {
        if (!isTemplateOrAsset(path)) continue;
        if (isAsset(*Resources::Text(path)))
            Resources::FindAsset(path);
        else
            Resources::Template(path);
    }
    for (const LogLine& line : Log::Lines()) EXPECT_EQ(line.level, LogLevel::Info) << line.text;
}
