// Tests how terms become texts, with arguments, nested terms, line breaks and several languages.
#include "common/translation.h"
#include "common/ui_settings.h"
#include "complaints.h"
#include "core/collections.h"
#include "engine/log.h"
#include "files.h"

#include <gtest/gtest.h>

namespace {
// Writes two small text resources before each test, asks Translation for terms and compares the
// strings that come back. The chosen language belongs to Translation and not to a test, so SetUp
// ends by selecting English, and tests that need another language switch midway. Ordinary, nested,
// circular and malformed entries share one resource, while the second resource fills the category
// "Culture".
class TranslationTest : public testing::Test {
    void SetUp() override
    {
        // In a raw string \n stays a backslash and an n, so Translation itself has to turn it into
        // a line break or a blank. The escaped BR tag reaches it as <BR>.
        WriteResource("Texts/Texts.xml", R"(<Texts>
            <Text term="Name" en="Aldra" zh="奥尔德拉"/>
            <Text term="Greeting" en="Hello {{Name}}, {{Name}}!\nYou have {0:N0} coins" zh="你好{{Name}}"/>
            <Text term="Lines" en="one\ntwo&lt;BR&gt;three"/>
            <Text term="Count_FORMAT" en="{{Name}}: {0:N0}"/>
            <Text term="Bare_FORMAT" en="{0}" zh="{0}"/>
            <Text term="Self" en="I am {{Self}}"/>
            <Text term="Ping" en="{{Pong}}{{Name}}"/> <Text term="Pong" en="{{Ping}}{{Name}}"/>
            <Text term="AsksPing" en="well, {{Ping}}"/>
            <Text term="Open" en="{{Name"/> <Text term="Reversed" en="}} {{Name}}"/>
            <Text term="Hint_10" en="ten"/> <Text term="Hint_1" en="one"/> <Text term="Hint_2" en="two"/>
            </Texts>)");
        WriteResource("Texts/Culture.xml",
                      R"(<Texts category="Culture"><Text term="May" zh="五月" en="May"/></Texts>)");
        Translation::SetLanguage("English");
    }
};
}

TEST_F(TranslationTest, ResolvesTermsAndArguments)
{
    EXPECT_EQ(Translation::Get("Count_FORMAT", 12345), "Aldra: 12,345");
    // The same format also takes a text: N0 groups 12345 into 12,345 but leaves "many" as it is.
    EXPECT_EQ(Translation::Get("Count_FORMAT", Translation::MessageOption::SingleLine, "many"), "Aldra: many");
    // An unknown term comes back as its own text, still with the break replaced by a blank.
    EXPECT_EQ(Translation::Get("No such\\nterm"), "No such term");
    EXPECT_EQ(TranslationExtensions::Tokenize("A <who> <what>", {"<who>", "<what>"}, {"Name", "Lines"}),
              "A Aldra one two three");
    Translation::SetLanguage("Chinese (Simplified)");
    EXPECT_EQ(Translation::Get("Greeting"), "你好奥尔德拉");
    EXPECT_EQ(Translation::Replace("5 May", Translation::culture()), "5 五月");
    EXPECT_EQ(Complaints(), "");
}

TEST_F(TranslationTest, ShownTextsCanBeTranslatedIntoAnotherLanguage)
{
    // Both texts are made before the switch. The format adds nothing to its argument, so bare is
    // just "Aldra", and the expected result is the Chinese entry of Name.
    const std::string name = Translation::Get("Name"), bare = Translation::Get("Bare_FORMAT", name);
    Translation::SetLanguage("Chinese (Simplified)");
    EXPECT_EQ(Translation::Retranslate(bare), "奥尔德拉");
}

TEST_F(TranslationTest, BadBracketsLeaveTheTextAlone)
{
    // Self names itself, Ping and Pong name each other, and AsksPing leads into that circle. The
    // whole text then stays unexpanded, even a {{Name}} that could be resolved.
    const struct {
        const char *term, *text;
    } cases[] = {{"Open", "{{Name"},
                 {"Reversed", "}} {{Name}}"},
                 {"Self", "I am {{Self}}"},
                 {"Ping", "{{Pong}}{{Name}}"},
                 {"AsksPing", "well, {{Ping}}"}};
    for (const auto& [term, text] : cases) {
        // Clearing here makes the count below belong to this term alone: one warning, however long
        // the circle is.
        Log::Clear();
        EXPECT_EQ(Translation::Get(term), text);
        EXPECT_TRUE(Log::Has(LogLevel::Warning, "Text Bracket Error")) << term;
        EXPECT_EQ(Log::Lines().size(), 1u) << term;
        EXPECT_EQ(Translation::Get("Count_FORMAT", 1), "Aldra: 1") << "the next text is not affected";
    }
}

TEST_F(TranslationTest, LineBreaksStayOnlyInLanguagesThatUseThem)
{
    EXPECT_EQ(Translation::Get("Lines"), "one two three");
    auto& settings = CreateAsset<UISettings>();
    settings.multiLineLanguages = {"English"};
    UISettings::i = &settings;
    EXPECT_EQ(Translation::Get("Lines"), "one\ntwo\nthree");
    // SingleLine wins over the language setting.
    EXPECT_EQ(Translation::Get("Lines", Translation::MessageOption::SingleLine), "one two three");
}

TEST_F(TranslationTest, FindsTermsByTheirBeginningAndNeighbouringLanguages)
{
    using Option = Translation::TermSearchOption;
    // The order in the resource decides, not the alphabet, which would put Hint_1 before Hint_10.
    EXPECT_EQ(Translation::SearchSingleTerm("Hint_", Option::First), "Hint_10");
    EXPECT_EQ(Translation::SearchSingleTerm("Hint_", Option::Last), "Hint_2");
    EXPECT_EQ(Translation::SearchSingleTerm("Hint_1", Option::Last), "Hint_1") << "this exact term exists";
    // No term of this category begins so, and the searched text itself comes back.
    EXPECT_EQ(Translation::SearchSingleTerm("Hint_", Option::First, "Culture"), "Hint_");
    EXPECT_EQ(Translation::GetTerm("Name", "Hero", "<{0}>"), "<Name/Hero>");

    // The texts have two languages, so both directions lead from English to the same one.
    EXPECT_EQ(Translation::nextLanguage(), "Chinese (Simplified)");
    EXPECT_EQ(Translation::previousLanguage(), "Chinese (Simplified)");
    Translation::SetLanguageIndex(2);
    EXPECT_EQ(Translation::languageIndex(), 0);
}

TEST_F(TranslationTest, KoreanParticlesMatchTheSyllableBeforeThem)
{
    // 검 ends in a consonant and takes 을, 사과 ends in a vowel and takes 를. 서울 ends in ㄹ, which takes
    // 로 like a vowel, while 집 needs 으로.
    EXPECT_EQ(Translation::GetLocalizedMessage("검을(를) 사과을(를) 서울(으)로 집(으)로 검(이)가", "Korean"),
              "검을 사과를 서울로 집으로 검이");
    EXPECT_EQ(Translation::GetLocalizedMessage("검을(를)", "English"), "검을(를)");
}
