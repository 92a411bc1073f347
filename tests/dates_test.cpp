// Tests converting dates and durations to text and back, and local time to UTC.
#include "core/dates.h"
#include "core/format.h"
#include "time_zone.h"

#include <gtest/gtest.h>

// Compares formatted dates and durations with fixed texts, and sends values through text or local
// time and back to see that they return unchanged. Tests that depend on the time zone set it
// themselves, because a zone stays in force until the next SetTimeZone.
TEST(Dates, AreFormattedWithPatterns)
{
    const DateTime evening = WallClock::FromTicks(WallClock::ToTicks({2026, 3, 4, 15, 6, 7, 89, 0}));
    EXPECT_EQ(FormatText("{0}", evening), "2026-03-04 15:06:07");
    EXPECT_EQ(FormatText("{0:yy-MM-dd}|{0:%M}", evening), "26-03-04|3");
    EXPECT_EQ(FormatText("{0:dddd, d MMMM yyyy 'at' h:mm tt}", evening), "Wednesday, 4 March 2026 at 3:06 PM");
    EXPECT_EQ(FormatText("{0:ddd MMM ss.fff}", evening), "Wed Mar 07.089");

    const TimeSpan wait = TimeSpan::FromSeconds(2 * 86400 + 3 * 3600 + 4 * 60 + 5);
    EXPECT_EQ(FormatText("{0}", wait), "2.03:04:05");
    EXPECT_EQ(FormatText("{0:%d} days {0:hh\\:mm\\:ss}", wait), "2 days 03:04:05");
    EXPECT_EQ(FormatValue(TimeSpan::FromMilliseconds(-1500)), "-00:00:01.5000000");
    EXPECT_EQ(FormatValue(TimeSpan::FromHours(15)), "15:00:00");
}

TEST(Dates, ConvertFromLocalTimeToUtcAllYear)
{
    for (const char* zone : {"CET-1CEST,M3.5.0,M10.5.0/3", "EST5EDT,M3.2.0,M11.1.0"}) {
        SetTimeZone(zone);
        std::int64_t now = WallClock::ToTicks({2031, 1, 1, 0, 0, 0, 0, 0});
        // Steps of half an hour reach both passes of the hour that autumn repeats. In the first
        // zone, 00:30 and 01:30 UTC on 26 October 2031 both show 02:30 on the local clock, and
        // ToUtc must still return the right one.
        for (int i = 0; i < 365 * 48; ++i, now += 1800 * WallClock::ticksPerSecond) {
            WallClock::Set(now);
            ASSERT_EQ(WallClock::ToUtc(WallClock::LocalTicks()), now) << zone << " " << FormatValue(WallClock::Now());
        }
    }
}

TEST(Dates, StampsMeanTheSameMomentInEveryTimeZone)
{
    const std::int64_t moment = WallClock::ToTicks({2031, 3, 7, 22, 0, 0, 250, 0});
    // The sign in these texts is reversed: CET-1 is one hour ahead of UTC, HST10 ten hours behind.
    // Writing in one zone and reading in another proves that the offset in the stamp is used.
    for (const char* zone : {"CET-1", "NST3:30", "UTC0"}) {
        SetTimeZone(zone);
        const std::string stamp = ToStamp(moment);
        SetTimeZone("HST10");
        EXPECT_EQ(ParseStamp(stamp), moment) << stamp;
    }
    // HST10 is still set after the loop, so a stamp without an offset counts as local time there:
    // 12:00 plus ten hours is 22:00 UTC.
    EXPECT_EQ(ParseStamp("2031-03-07 12:00:00.250"), moment) << "earlier versions wrote no time zone";
    for (const char* text : {"", "2031-03-07 12:00 +", "2031-03-07 12:00 +x", "+01:00"}) EXPECT_FALSE(ParseStamp(text));
}

TEST(Dates, AreParsedFromTheirOwnFormatAndRejectInvalidTexts)
{
    const DateTime now = WallClock::FromTicks(WallClock::ToTicks({2024, 2, 29, 23, 59, 58, 0, 0}));
    EXPECT_EQ(ParseDate(FormatValue(now)), now);
    EXPECT_EQ(ParseDate("2024-02-29")->dayOfYear, 60);
    for (const char* text : {"", "2023-02-29", "2024-13-01", "2024-02-29 24:00", "2024-02-29x", "2024", "0000-01-01"})
        EXPECT_FALSE(ParseDate(text)) << text;

    const struct {
        const char* text;
        double seconds;
    } cases[] = {
        {"3", 3 * 86400}, {"8:30", 30600}, {"1.02:03:04", 93784}, {"-00:00:01.5", -1.5}, {"00:00:00.25", 0.25}};
    for (const auto& [text, seconds] : cases) {
        ASSERT_TRUE(TimeSpan::Parse(text)) << text;
        EXPECT_EQ(TimeSpan::Parse(text)->TotalSeconds(), seconds) << text;
        EXPECT_EQ(TimeSpan::Parse(FormatValue(*TimeSpan::Parse(text))), TimeSpan::Parse(text));
    }
    // The last text is only just too long: a signed 64-bit count of 100 ns units ends at about
    // 2:48 on day 10675199, so 3:00 no longer fits.
    for (const char* text : {"", "-", "24:00", "1:60", "1.", "a", "1:2:3:4", "1.02", "999999999", "10675199.03:00"})
        EXPECT_FALSE(TimeSpan::Parse(text)) << text;
}
