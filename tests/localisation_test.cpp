// Terms and their translations, as the text files give them.
#include "platform/localisation.h"
#include "platform/log.h"
#include "platform/resources.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

namespace {
void WriteTexts(const std::string& name, const std::string& content)
{
    const std::string folder = std::getenv("EMBERWALL_DATA") + std::string("/resources");
    std::filesystem::create_directories(folder + "/Texts");
    std::ofstream(folder + "/Texts/" + name + ".xml") << content;
    Resources::SetFolder(folder);
}
}

TEST(Localisation, FindsTermsInTheCurrentLanguage)
{
    WriteTexts("B", R"(<Texts category="Culture"><Text term="Monday" zh="星期一" en="Monday"/></Texts>)");
    WriteTexts("A", R"(<Texts><Text term="Yes" zh="确定" en="Yes"/><Text term="OnlyChinese" zh="只有"/></Texts>)");
    std::string text = "untouched";
    EXPECT_TRUE(Localisation::Find("Yes", text));
    EXPECT_EQ(text, "确定");
    Localisation::SetLanguage("English");
    Localisation::SetLanguage("Unheard of");
    EXPECT_EQ(Localisation::Language(), "English");
    EXPECT_TRUE(Localisation::Find("Yes", text));
    EXPECT_FALSE(Localisation::Find("OnlyChinese", text));
    EXPECT_FALSE(Localisation::Find("Missing", text));
    EXPECT_EQ(text, "Yes");
    EXPECT_EQ(Localisation::TermNames(), (std::vector<std::string>{"Yes", "OnlyChinese", "Monday"}));
    EXPECT_EQ(Localisation::TermNames("Culture"), std::vector<std::string>{"Monday"});
}

TEST(Localisation, NamesMistakesByFileAndLine)
{
    WriteTexts("Broken", "<Texts>\n<Text term='A' en='a'>\n</Texts>");
    WriteTexts("Doubled",
               "<Texts>\n<Text term='B' en='first'/>\n<Text term='B' en='second'/>\n<Txet term='C'/></Texts>");
    Localisation::SetLanguage("English");
    std::string text;
    EXPECT_TRUE(Localisation::Find("B", text));
    EXPECT_EQ(text, "first");
    EXPECT_TRUE(Log::Has(LogLevel::Error, "Broken.xml:3: "));
    EXPECT_TRUE(Log::Has(LogLevel::Error, "Doubled.xml:3: the term B"));
    EXPECT_TRUE(Log::Has(LogLevel::Error, "Doubled.xml:4: "));
}
