// Tests how text files become terms with translations.
#include "engine/localisation.h"
#include "engine/log.h"
#include "engine/widgets/label.h"
#include "files.h"
#include "show.h"

#include <gtest/gtest.h>

TEST(Localisation, FindsTranslationsIntoTheCurrentLanguage)
{
    // B.xml is written first, yet its term Monday comes last in the list below, so the order of
    // terms follows the file names and not the order of writing.
    WriteResource("Texts/B.xml", R"(<Texts category="Culture"><Text term="Monday" zh="星期一" en="Monday"/></Texts>)");
    WriteResource("Texts/A.xml",
                  R"(<Texts><Text term="Yes" zh="确定" en="Yes"/><Text term="OnlyChinese" zh="只有"/></Texts>)");
    std::string text = "untouched";
    EXPECT_TRUE(Localisation::Find("Yes", text));
    EXPECT_EQ(text, "确定");
    Localisation::SetLanguage("English");
    // An unknown language must leave the earlier choice in force instead of clearing it or
    // returning to Chinese.
    Localisation::SetLanguage("Unheard of");
    EXPECT_EQ(Localisation::Language(), "English");
    EXPECT_TRUE(Localisation::Find("Yes", text));
    EXPECT_FALSE(Localisation::Find("OnlyChinese", text));
    EXPECT_FALSE(Localisation::Find("Missing", text));
    // Both failed searches above leave the caller's string alone, so it still holds the English
    // text found before them.
    EXPECT_EQ(text, "Yes");
    EXPECT_EQ(Localisation::TermNames(), (std::vector<std::string>{"Yes", "OnlyChinese", "Monday"}));
    EXPECT_EQ(Localisation::TermNames("Culture"), std::vector<std::string>{"Monday"});
}

TEST(Localisation, LogsMistakesWithTheirFileAndLine)
{
    WriteResource("Texts/Broken.xml", "<Texts>\n<Text term='A' en='a'>\n</Texts>");
    // A doubled term and a misspelt element cost only their own lines: the first B stays in use.
    WriteResource("Texts/Doubled.xml",
                  "<Texts>\n<Text term='B' en='first'/>\n<Text term='B' en='second'/>\n<Txet term='C'/></Texts>");
    Localisation::SetLanguage("English");
    std::string text;
    EXPECT_TRUE(Localisation::Find("B", text));
    EXPECT_EQ(text, "first");
    EXPECT_TRUE(Log::Has(LogLevel::Error, "Broken.xml:3: "));
    EXPECT_TRUE(Log::Has(LogLevel::Error, "Doubled.xml:3: the term B"));
    EXPECT_TRUE(Log::Has(LogLevel::Error, "Doubled.xml:4: "));
}

TEST(Localisation, UpdatesALabelWhenItsTermOrTheLanguageChanges)
{
    WriteResource("Texts/Heroes.xml",
                  "<Texts><Text term='A' zh='布兰' en='Bram'/><Text term='B' zh='云雀' en='Wren'/></Texts>");
    auto& label = *Show("<Object><Label term='A'/></Object>").Get<Label>();
    EXPECT_EQ(label.text, "布兰");
    // A new term alone doesn't change the text at once. The label picks it up during the next
    // frame.
    label.term = "B";
    FrameLoop::Step(0.02f);
    EXPECT_EQ(label.text, "云雀");
    Localisation::SetLanguage("English");
    FrameLoop::Step(0.02f);
    EXPECT_EQ(label.text, "Wren");
    // The term is still B, but a text set by hand must survive the change of language. Otherwise
    // the label would show 云雀 again.
    label.text = "Wren the Swift";
    Localisation::SetLanguage("Chinese (Simplified)");
    FrameLoop::Step(0.02f);
    EXPECT_EQ(label.text, "Wren the Swift");
}
