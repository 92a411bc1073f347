// Tests where a text breaks into lines, and that it stays inside its box.
#include "engine/widgets/text_layout.h"

#include "engine/application.h"
#include "engine/font.h"
#include "engine/log.h"
#include "engine/utf8.h"
#include "engine/widgets/label.h"
#include "show.h"

#include <cstdlib>
#include <fstream>

namespace {
// Returns the shown lines with "|" between them.
std::string Lines(const TextLayout& layout)
{
    std::string lines;
    int y = 0;
    for (const auto& character : layout.characters) {
        // Adds one bar for each line height between the previous character and this one, so an
        // empty line shows as two bars.
        for (; y < character.y; y += Font::OfSize(layout.fontPixels).LineHeight()) lines += '|';
        AppendCharacter(lines, character.character);
    }
    return lines;
}

TextLayout::Request Boxed(const std::string& text, float width, float height = 0)
{
    TextLayout::Request request;
    request.text = text;
    request.font = 20;
    // A width or height of 0 sets no limit.
    request.box = {width, height};
    return request;
}
}

TEST(TextLayout, BreaksBetweenWordsAndChineseCharacters)
{
    // A Chinese character is as wide as the font size, 20. Lines() leaves blanks out.
    EXPECT_EQ(Lines(LayOut(Boxed("余烬守着城墙", 60))), "余烬守|着城墙");
    // Four characters would fit, but a line may not begin with "。", so "着" moves down with it.
    EXPECT_EQ(Lines(LayOut(Boxed("余烬守着。城墙", 80))), "余烬守|着。城墙");
    // The opening bracket would fit as the fourth character, but it may not end a line.
    EXPECT_EQ(Lines(LayOut(Boxed("余烬守（着城）", 80))), "余烬守|（着城）");
    EXPECT_EQ(Lines(LayOut(Boxed("embers burn on", 110))), "embers|burnon");
    // "\r\n" counts as one break, and the empty line after it is kept.
    EXPECT_EQ(Lines(LayOut(Boxed("one\ntwo\r\n\nthree", 0))), "one|two||three");
    EXPECT_EQ(Lines(LayOut(Boxed("共 -20 点", 0))), "共-20点");
    // A long path may break after a slash.
    EXPECT_EQ(Lines(LayOut(Boxed("/home/mara/emberwall", 130))), "/home/mara/|emberwall");
    EXPECT_EQ(Lines(LayOut(Boxed("余烬守着 10 秒", 120))), "余烬守着|10秒") << "a number and its unit stay together";
}

TEST(TextLayout, AvoidsASingleCharacterOnTheLastLine)
{
    // Filling the line would leave the eighth character alone, so the seventh goes down with it.
    EXPECT_EQ(Lines(LayOut(Boxed("余烬守着最后的城", 140))), "余烬守着最后|的城"); // the box has room for seven
    EXPECT_EQ(Lines(LayOut(Boxed("余烬守着最后一座城墙", 140))), "余烬守着最后一|座城墙");
    TextLayout::Request centred = Boxed("余烬守着最后一座城墙", 140);
    centred.alignment = Alignment::Center;
    // Centred lines are balanced: ten characters become five and five instead of seven and three.
    EXPECT_EQ(Lines(LayOut(centred)), "余烬守着最|后一座城墙");
}

TEST(TextLayout, EndsTheFirstOfTwoChineseLinesAfterAPunctuationMark)
{
    // Nine of the ten characters would fit, yet the break moves up to the comma, giving five and
    // five.
    EXPECT_EQ(Lines(LayOut(Boxed("守住城墙，余烬就会亮", 180))), "守住城墙，|余烬就会亮");
    // Breaking after the comma would give two and seven characters.
    EXPECT_EQ(Lines(LayOut(Boxed("好，余烬就会亮着了", 160))), "好，余烬就会亮|着了") << "one line would be very short";
}

TEST(Font, MayBeMissing)
{
    const std::string file = Application::DataFolder() + "/fonts.conf";
    // Fontconfig reads this variable when it loads its configuration, so the variable and the file
    // have to be in place before Font::isThere() first looks for a font. A configuration without
    // folders offers none.
    setenv("FONTCONFIG_FILE", file.c_str(), 1);
    std::ofstream(file) << "<fontconfig/>";
    EXPECT_FALSE(Font::isThere());
    EXPECT_TRUE(Log::Has(LogLevel::Error, "font"));
    EXPECT_GT(Font::OfSize(20).Advance(U'烬'), 0) << "texts still take up space";
}

TEST(TextLayout, PunctuationIsWideInChineseAndNarrowInEnglish)
{
    const auto width = [](const std::string& text) { return LayOut(Boxed(text, 0)).width; };
    const int square = width("城");
    // Both quotes, the character and each of the two "…" fill a square: five in all.
    EXPECT_EQ(width("“烬”……"), 5 * square);
    // Without the two Chinese characters and the word, the width of the quotes remains. Around an
    // English word they stay narrow even inside a Chinese sentence.
    EXPECT_EQ(width("说“ember”吧") - width("ember") - 2 * square, width("“ember”") - width("ember"));
    EXPECT_LT(width("“ember”"), width("ember") + 3 * square / 2);
    EXPECT_EQ(width("more…"), width("more..."));
    EXPECT_EQ(width("won't"), width("won’t"));
    EXPECT_LT(width("won’t"), width("wont") + square / 2);
}

TEST(TextLayout, NeverExceedsItsBox)
{
    const std::string texts[] = {"确定", "A rather long line for such a small button", "Unbreakablewordofmanyletters",
                                 "太阳不再升起。最后一座亮着灯的城，在城墙后面守着余烬。"};
    for (const auto& text : texts)
        for (const float width : {70.0f, 120.0f, 300.0f})
            for (const float height : {16.0f, 30.0f, 60.0f}) {
                const TextLayout layout = LayOut(Boxed(text, width, height));
                EXPECT_LE(layout.width, width) << text;
                // The last line counts only with its font size, not with its full line height, so
                // a single line of 16 pixels fits a height of 16.
                EXPECT_LE((layout.lineCount - 1) * Font::OfSize(layout.fontPixels).LineHeight() + layout.fontPixels,
                          height)
                    << text;
                EXPECT_GE(layout.fontPixels, 10);
            }
}

TEST(TextLayout, ShrinksBeforeItIsCutOff)
{
    auto request = Boxed("余烬守着城", 80, 20);
    // Five characters share a width of 80, so each gets 16 pixels.
    EXPECT_EQ(LayOut(request).fontPixels, 16);
    EXPECT_EQ(Lines(LayOut(request)), "余烬守着城");
    request.shrink = false;
    // At size 20 there is room for four squares: three characters and the "…".
    EXPECT_EQ(Lines(LayOut(request)), "余烬守…");
    request = Boxed("余烬守着城墙", 60);
    request.maxLineCount = 1;
    // Six characters on one line of 60 leave 10 pixels each, the smallest size that
    // NeverExceedsItsBox allows.
    EXPECT_EQ(LayOut(request).fontPixels, 10);
    // Line breaks at the end don't make a text smaller.
    request.text = "余烬\n\n\n";
    EXPECT_EQ(LayOut(request).fontPixels, 20);
}

TEST(TextMarkup, ColorTagsAreRemovedAndCanBeNested)
{
    // Colours form a stack: "[-]" returns to the colour before, so "d" is red again and "e" has
    // none. With nothing left to close, "[-]" stays in the text, as does the unknown tag "[x]".
    const auto text = ParseMarkup("a[ff0000]b[00ff0080]c[-]d[-]e[-][x]");
    std::string plain;
    for (const auto& character : text) AppendCharacter(plain, character.character);
    EXPECT_EQ(plain, "abcde[-][x]");
    EXPECT_EQ(text[0].color, std::nullopt);
    EXPECT_EQ(text[1].color, (Color{1, 0, 0, 1}));
    EXPECT_EQ(text[2].color->g, 1);
    // The last two hex digits are the opacity: 80 is 128 of 255, about 0.502.
    EXPECT_NEAR(text[2].color->a, 0.5f, 0.01f);
    EXPECT_EQ(text[3].color, (Color{1, 0, 0, 1}));
    EXPECT_EQ(text[4].color, std::nullopt);
    EXPECT_EQ(WithoutMarkup("[ff9e43]余[-]烬"), "余烬");
    EXPECT_EQ(WithoutMarkup("[unclosed"), "[unclosed");
    EXPECT_EQ(WithoutMarkup("[ember]"), "[ember]") << "an ordinary word, although a colour has this name";
}
