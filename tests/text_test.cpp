// Tests number formats, placeholders, the parsing of values, and the string functions that screens use.
#include "complaints.h"
#include "core/env.h"
#include "core/strings.h"
#include "core/type_parsing.h"
#include "engine/game_time.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

using Parse = StringAndGenericTypeExchangeExtension;

// The values are single bits, so names can be combined: "Ice, Light" is 2 + 4 = 6. 9 has no name
// of its own and is written as a number.
ENUM(TestFlags, None, Fire = 1, Ice = 2, Light = 4)

TEST(Format, WritesNumbers)
{
    // Without a format, a float gets at most 7 significant digits and a double 15. Halves are
    // rounded away from zero, so 2.5 becomes 3. 2.675f gives 2.68 although the stored float lies
    // slightly below 2.675, so its 7 digits are what gets rounded. A result of zero loses its
    // minus sign: -0.4 becomes "0".
    const struct {
        FormatArgument value;
        // In a pattern, "0" always writes a digit and "#" only one that is needed, so zero with
        // "#.#" gives an empty text. Surplus digits go before the first place: 12345678 with
        // "00-00" gives "123456-78". Semicolons separate the patterns for positive, negative and
        // zero.
        const char *format, *expected;
    } cases[] = {
        {0.25f, "", "0.25"},
        {0.1f, "", "0.1"},
        {16777216.0f, "", "1.677722E+07"},
        {3.4028235e38f, "", "3.402823E+38"},
        {1.0 / 3, "", "0.333333333333333"},
        {0.00001, "", "1E-05"},
        {-0.0f, "", "0"},
        {1e14, "", "100000000000000"},
        {std::numeric_limits<double>::max(), "", "1.79769313486232E+308"},
        {std::nan(""), "N0", "NaN"},
        {std::numeric_limits<std::int64_t>::min(), "", "-9223372036854775808"},
        {std::numeric_limits<std::uint64_t>::max(), "", "18446744073709551615"},
        {1234567, "N0", "1,234,567"},
        {-1234, "N0", "-1,234"},
        {123, "N0", "123"},
        {1234.5, "N0", "1,235"},
        {0.5f, "F0", "1"},
        {2.5f, "F0", "3"},
        {-0.4f, "F0", "0"},
        {12.3456f, "F2", "12.35"},
        {0.125f, "F2", "0.13"},
        {100000.25f, "F1", "100000.3"},
        {1234566.5f, "N0", "1,234,567"},
        {2.675f, "F2", "2.68"},
        {9.996f, "F2", "10.00"},
        {0.0f, "F1", "0.0"},
        {0.004f, "F2", "0.00"},
        {1e20f, "F0", "100000000000000000000"},
        {5, "F2", "5.00"},
        {7, "D3", "007"},
        {-7, "D2", "-07"},
        {0, "D0", "0"},
        {0.25f, "P0", "25%"},
        {1, "P0", "100%"},
        {2.0f, "#.#", "2"},
        {2.54f, "#.#", "2.5"},
        {0.5f, "#.#", ".5"},
        {0.0f, "#.#", ""},
        {12.5f, "0.#", "12.5"},
        {0.04f, "0.#", "0"},
        {-0.5f, "0.0", "-0.5"},
        {5, "000", "005"},
        {1234, "000", "1234"},
        {0, "##:", ":"},
        {12, "##:", "12:"},
        {5, "00:", "05:"},
        {1234567, "#,##0", "1,234,567"},
        {0.256f, "0.0%", "25.6%"},
        {-3, "+0;-0;none", "-3"},
        {3, "+0;-0;none", "+3"},
        {0, "+0;-0;none", "none"},
        {7, "'No. '0", "No. 7"},
        {7, "\\#0", "#7"},
        {12345678, "00-00", "123456-78"},
        {3, "", "3"},
        {true, "", "True"},
        {TestFlags::Ice, "", "Ice"},
        {TestFlags(9), "", "9"},
        {"text", "N0", "text"},
        {1.5f, ZeroPadFormat::SINGLE.data(), "1.5"},
    };
    for (const auto& one : cases) EXPECT_EQ(ToText(one.value, one.format), one.expected) << one.format;
    // Checked before the unknown format is tried, so that the complaint below can only come from
    // that one.
    EXPECT_EQ(Complaints(), "");
    // An unknown format is reported, and the number is written as if it had none.
    EXPECT_EQ(ToText(255u, "X8"), "255");
    EXPECT_EQ(Complaints(), "There is no number format X8\n");
}

TEST(Format, FillsPlaceholders)
{
    EXPECT_EQ(FormatText("{0}_{1}_{0}", "a", 5), "a_5_a");
    // Only the first colon separates the index from the format. The second belongs to the format
    // and is written as text: 1 becomes "1:" and 2 becomes "02:".
    EXPECT_EQ(FormatText("{0:##:}{1:00:}{2:00}", 1, 2, 5), "1:02:05");
    // The width counts characters, not bytes: "城" takes three bytes in UTF-8 but is filled up with
    // three blanks. A negative width aligns to the left.
    EXPECT_EQ(FormatText("[{0,4}|{0,-4}]", "城"), "[   城|城   ]");
    // Doubled braces give one brace. An index without an argument, a name and an unclosed brace
    // stay as they are.
    EXPECT_EQ(FormatText("{{0}} {1} {x} {0", 1), "{0} {1} {x} {0");
    EXPECT_EQ(FormatText("{0,}{0,99999}{-1}{0 }{}", 1), "{0,}{0,99999}{-1}{0 }{}");
    EXPECT_EQ(FormatText("plain"), "plain");
}

TEST(TypeParsing, ReadsValues)
{
    EXPECT_EQ(Parse::ToType<int>(" 42\t"), 42);
    EXPECT_EQ(Parse::ToType<int>("2.7"), 2);
    // Fractions are cut off towards zero, not rounded down, which would give -3.
    EXPECT_EQ(Parse::ToType<int>("-2.7"), -2);
    EXPECT_EQ(Parse::ToType<int>("1e3"), 1000);
    EXPECT_EQ(Parse::ToType<int>("+5"), 5);
    EXPECT_EQ(Parse::ToType<int>("-2147483648"), std::numeric_limits<int>::min());
    // Negative numbers wrap around in this type: 65536 - 1 = 65535. For std::uint8_t the same text
    // is refused, as RefusesInvalidTexts checks.
    EXPECT_EQ(Parse::ToType<std::uint16_t>("-1"), 65535);
    // The fraction is cut off first, then -1 wraps around to 2^32 - 1.
    EXPECT_EQ(Parse::ToType<std::uint32_t>("-1.5"), 4294967295u);
    EXPECT_EQ(Parse::ToType<std::uint64_t>("18446744073709551615"), 18446744073709551615u);
    EXPECT_EQ(Parse::ToType<std::int64_t>("9223372036854775807"), 9223372036854775807);
    EXPECT_EQ(Parse::ToType<float>("-1.5e2"), -150);
    EXPECT_EQ(Parse::ToType<float>("1e-99"), 0);
    // The exponent itself is too long for any integer type. A number too small becomes 0, whereas
    // one too large is refused.
    EXPECT_EQ(Parse::ToType<double>("0.000001e-99999999999999999999"), 0);
    EXPECT_EQ(Parse::ToType<bool>("true"), true);
    EXPECT_EQ(Parse::ToType<bool>("FALSE"), false);
    EXPECT_EQ(Parse::ToType<char32_t>("烬"), U'烬');
    // The wide Chinese space U+3000 is trimmed as well, but blanks inside the text stay.
    EXPECT_EQ(Parse::ToType<std::string>("\u3000a b\n"), "a b");
    EXPECT_EQ(Parse::ToType<TestFlags>("Ice"), TestFlags::Ice);
    EXPECT_EQ(Parse::ToType<TestFlags>("4"), TestFlags::Light);
    EXPECT_EQ(static_cast<int>(Parse::ToType<TestFlags>("Ice, Light")), 6);
    // An optional number turns a failed parse into nullopt instead of throwing. An optional enum
    // does so only for the empty text: "ice" still throws.
    EXPECT_EQ(Parse::ToType<std::optional<int>>("abc"), std::nullopt);
    EXPECT_EQ(Parse::ToType<std::optional<int>>("3"), 3);
    EXPECT_EQ(Parse::ToType<std::optional<TestFlags>>(""), std::nullopt);
    EXPECT_EQ(Parse::ToType<std::vector<int>>("1, 2 ,3"), (std::vector{1, 2, 3}));
    // Empty parts count as elements. In a list of numbers they are refused, since an empty text is
    // no number.
    EXPECT_EQ(Parse::ToType<std::vector<std::string>>("a,,b"), (std::vector<std::string>{"a", "", "b"}));
    EXPECT_EQ(Parse::ToTypeArray<TestFlags>({"Fire", "Ice"}), (std::vector{TestFlags::Fire, TestFlags::Ice}));
}

TEST(TypeParsing, RefusesInvalidTexts)
{
    for (const char* text : {"abc", "", "1 2", "0x10", "1,5", "99999999999", "1e99", "nan", "inf", "--1", "-", "+-1"})
        EXPECT_THROW(Parse::ToType<int>(text), TypeMismatch) << text;
    for (const char* text : {"", "1e99", "-1e99", "0.1e99999999999999999999", "infinity", "1.5f", "1.2.3", "."})
        EXPECT_THROW(Parse::ToType<float>(text), TypeMismatch) << text;
    EXPECT_THROW(Parse::ToType<std::uint32_t>("4294967296"), TypeMismatch);
    // The 8-bit types take neither fractions nor exponents, unlike int, which reads "2.7" as 2.
    for (const char* text : {"128", "2.7", "1e1"}) EXPECT_THROW(Parse::ToType<std::int8_t>(text), TypeMismatch) << text;
    EXPECT_THROW(Parse::ToType<std::uint8_t>("-1"), TypeMismatch);
    // One below the smallest 32-bit signed number, so it is refused instead of wrapped around.
    EXPECT_THROW(Parse::ToType<std::uint32_t>("-2147483649"), TypeMismatch);
    EXPECT_THROW(Parse::ToType<bool>("1"), TypeMismatch);
    EXPECT_THROW(Parse::ToType<char32_t>("ab"), TypeMismatch);
    // Enum names have to match in case, whereas "FALSE" is accepted as a bool.
    EXPECT_THROW(Parse::ToType<TestFlags>("ice"), TypeMismatch);
    EXPECT_THROW(Parse::ToType<TestFlags>(""), TypeMismatch);
    EXPECT_THROW(Parse::ToType<std::optional<TestFlags>>("ice"), TypeMismatch);
    EXPECT_THROW(Parse::ToType<std::vector<int>>("1,,3"), TypeMismatch);
}

TEST(Strings, KeywordsAreNotValidNames)
{
    using Is = StringValidationExtension;
    for (const char* keyword : {"", "NONE", "all", "Null", "eMpTy"}) EXPECT_FALSE(Is::IsValid(keyword)) << keyword;
    EXPECT_TRUE(Is::IsValid("Sword"));
    EXPECT_TRUE(Is::IsNullOrEmptyOrNone("null"));
    // "all" is a keyword and so no valid name, but it doesn't count as empty.
    EXPECT_FALSE(Is::IsNullOrEmptyOrNone("all"));
    EXPECT_FALSE(Is::IsAll(""));
    // With a list, the name has to be one of its entries, in the same case.
    EXPECT_TRUE(Is::IsValid("Sword", {"Bow", "Sword"}));
    EXPECT_TRUE(Is::IsNotValie("sword", {"Bow", "Sword"}));
}

TEST(Strings, CanBeChangedAndJoined)
{
    using Change = StringManipulationExtension;
    // The no-break space U+00A0 is kept, although blanks, tabs and line ends around it go.
    EXPECT_EQ(Change::TrimHard("\t a\u00A0\r\n"), "a\u00A0");
    // There are fewer replacements than searched texts, so the last one also serves for the rest:
    // "c" becomes "y".
    EXPECT_EQ(Change::Replace("aabbc", std::vector<std::string>{"a", "b", "c"}, {"x", "y"}), "xxyyy");
    // The pairs are applied one after the other to the previous result: "ab" becomes "aa", then
    // "cc". The order of the map therefore matters.
    EXPECT_EQ(Change::Replace("ab", OrderedMap<std::string, std::string>{{"b", "a"}, {"a", "c"}}), "cc");
    EXPECT_EQ(Change::Replace("abc", "", "x"), "abc");
    EXPECT_EQ(Change::Repeat(" ", 3, Env::STRING_REPEAT_STRUCTURE), "   ");
    // A count of 0 still returns the text once.
    EXPECT_EQ(Change::Repeat("x", 0, Env::STRING_REPEAT_STRUCTURE), "x");
    // The first letter is changed as a character, not as a byte, so "é" works too.
    EXPECT_EQ(StringModificationExtension::ToCapitalized("élan Vital"), "Élan Vital");
    EXPECT_EQ(StringModificationExtension::ToCapitalized("烬城"), "烬城");
    // Decapitalize lowers all letters, not just the first.
    EXPECT_EQ(StringModificationExtension::ToModified("HeLLo", StringModificationOption::Decapitalize), "hello");
    EXPECT_EQ(StringEscapeExtension::Escape("\"it's\"", StringEscapeOption::All), "\"it's\"");
    EXPECT_EQ(StringArrayExchangeExtension::Join(std::vector{1, 2, 3}, ','), "1,2,3");
    // The sign in front is dropped if the number is positive or negative, and kept if it is 0.
    EXPECT_EQ(StringAndNumericTypeExchangeExtension::ToUpDownSymbolized("+15", 2.5f), "15");
    EXPECT_EQ(StringAndNumericTypeExchangeExtension::ToUpDownSymbolized("-3", -1), "3");
    EXPECT_EQ(StringAndNumericTypeExchangeExtension::ToUpDownSymbolized("+0", 0), "+0");
    EXPECT_EQ(StringHighlightExtension::ToHighlightedString("Gold!", {{"Gold", "ffd700"}, {"d", "000000"}}),
              "[ff[000000]d[-]700]Gol[000000]d[-][-]!");
}

TEST(Strings, LargeNumbersAreShortened)
{
    using Build = StringBuildingExtension;
    EXPECT_EQ(Build::ToReadableString(1234567, 1), "1.2M");
    EXPECT_EQ(Build::ToReadableString(999, 1), "999");
    // Whole numbers are cut off, not rounded: 1999 gives "1K", not "2K".
    EXPECT_EQ(Build::ToReadableString(1999, 0), "1K");
    EXPECT_EQ(Build::ToReadableString(-1234, 1), "-1.2K");
    EXPECT_EQ(Build::ToReadableString(std::numeric_limits<std::int64_t>::max(), 2), "9.22E");
    // Fractional numbers are rounded instead and get no letter, as 1234.5 below shows. A number
    // given as text is cut off: "12.987" becomes "12.98".
    EXPECT_EQ(Build::ToReadableString(12.3456f, 2), "12.35");
    EXPECT_EQ(Build::ToReadableString(1234.5, 1), "1234.5");
    EXPECT_EQ(Build::ToReadableString("12.987", 2), "12.98");
}

TEST(Get, ReturnsIdentifiersAndTimeStamps)
{
    const std::string first = Get::GUID();
    // 32 hex digits and four dashes.
    EXPECT_EQ(first.size(), 36u);
    EXPECT_EQ(first.find_first_not_of("0123456789abcdef-"), std::string::npos);
    EXPECT_EQ(first[8], '-');
    EXPECT_NE(first, Get::GUID());
    // One day after the start of 1970 is 86,400,000 milliseconds. A tick is a ten-thousandth of a
    // millisecond, so the 5 extra ticks add 0.0005 and show that the fraction is kept.
    WallClock::Set(WallClock::ToTicks({1970, 1, 2, 0, 0, 0, 0, 0}) + 5);
    EXPECT_EQ(Get::timestamp(), 86400000.0005);
}
