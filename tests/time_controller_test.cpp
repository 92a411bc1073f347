// Tests countdowns and daily counters: in pauses, after restarts, on a new day, and when the clock is changed.
#include "common/time_controller.h"
#include "common/time_extension.h"
#include "common/time_start.h"
#include "engine/preferences.h"
#include "engine/resources.h"
#include "show.h"
#include "time_zone.h"

namespace {
using Key = TimeCtrlKey;

// Gives each test a running game at eight in the morning, with a TimeController cloned from the
// template. The tests drive time by hand: FrameLoop::Step plays a frame, while WallClock::Advance
// moves the clock with no frame, as when the device sleeps.
class TimeControllerTest : public testing::Test {
protected:
    const std::int64_t morning = WallClock::ToTicks({2026, 2, 14, 8, 0, 0, 0, 0}); // day 45 of the year

    int perDay = 0; // how often a day the gems are free

    void SetUp() override
    {
        WallClock::Set(morning);
        StartGame();
        perDay = TimeController::GetIntDailyRefreshDefaultValue(Key::FreeGem);
    }
    static void StartGame() { Clone(*Resources::Template("Managers/TimeController")); }
    // Ends the game, moves the clock, and starts the game again.
    static void RestartAfter(double seconds)
    {
        // The order matters. The end is reported while the controller still exists, and the clock
        // moves before the next controller is cloned, so that the new one finds the time already
        // passed when it starts.
        FrameLoop::ReportQuit();
        Destroy(TimeController::instance->object());
        FrameLoop::Step(0);
        Preferences::Load();
        WallClock::Advance(seconds);
        StartGame();
    }
    static int Left(Key key) { return TimeController::GetCountdown(key).Value(); }
    static int FreeGems() { return TimeController::GetIntDailyRefresh(Key::FreeGem).Value(); }
};
}

TEST_F(TimeControllerTest, CountdownsUseRealSeconds)
{
    EXPECT_EQ(Left(Key::AutoSkill), 0);
    TimeController::AddCountdown(Key::AutoSkill, 600);
    // Countdowns must ignore the game's time scale: 100 frames of 0.1 seconds take 10 seconds off
    // 600, although the scale is 0.
    GameTime::scale = 0; // a paused battle
    FrameLoop::Steps(100, 0.1f);
    EXPECT_NEAR(Left(Key::AutoSkill), 590, 1);
    // Starting replaces the 590 seconds that are left with the full default of 1800, whereas
    // AddCountdown adds to what is there.
    TimeController::StartCountdown(Key::AutoSkill);
    EXPECT_EQ(Left(Key::AutoSkill), 1800);
    FrameLoop::Step(5);
    EXPECT_EQ(Left(Key::AutoSkill), 1799) << "even a long frame counts as one second";
    // FreeGem is a daily counter, and asking for it as a countdown throws instead of creating one.
    EXPECT_THROW(TimeController::GetCountdown(Key::FreeGem), std::out_of_range);
}

TEST_F(TimeControllerTest, CountdownsStayCorrectWhileFramesAreSlow)
{
    TimeController::AddCountdown(Key::AutoSkill, 600);
    // 300 frames of 0.4 seconds are 120 seconds, so 480 of 600 remain. Adding up the frame times
    // alone would take off 30 and leave 570.
    for (int frame = 0; frame < 300; ++frame) { // each takes 0.4 seconds, of which the game counts 0.1
        FrameLoop::Step(0.1f);
        WallClock::Advance(0.3);
    }
    EXPECT_NEAR(Left(Key::AutoSkill), 480, 1);
}

TEST_F(TimeControllerTest, CountdownsContinueWhileTheGameIsClosed)
{
    TimeController::AddCountdown(Key::AutoSkill, 300);
    TimeController::AddCountdown(Key::GameSpeedUp, 150);
    // The closed time is subtracted at the next start: 300 - 200 = 100, while 150 - 200 stops at 0
    // instead of going negative.
    RestartAfter(200);
    EXPECT_EQ(Left(Key::AutoSkill), 100);
    EXPECT_EQ(Left(Key::GameSpeedUp), 0);

    FrameLoop::ReportPause(true);
    WallClock::Advance(30);
    FrameLoop::ReportPause(false);
    EXPECT_EQ(Left(Key::AutoSkill), 70);
    // The clock now reads an hour earlier than at the last save, so the elapsed time is negative:
    // 70 + 3600 = 3670.
    RestartAfter(-3600);
    EXPECT_EQ(Left(Key::AutoSkill), 3670) << "setting the clock back makes countdowns longer";
}

TEST_F(TimeControllerTest, AClockThatWasWrongAddsAnHourAtMost)
{
    constexpr double tenDays = 10 * 86400;
    TimeController::AddCountdown(Key::SummonHeroCD, 300);
    RestartAfter(tenDays);
    // This countdown begins while the clock is ten days ahead. Setting the clock right again would
    // add 864,000 seconds, but the gain is limited to 3600, hence 300 + 3600 = 3900. Countdowns
    // that had already reached 0 must stay there and not gain the hour.
    TimeController::AddCountdown(Key::AutoSkill, 300);
    RestartAfter(-tenDays);
    EXPECT_EQ(Left(Key::AutoSkill), 3900);
    for (const Key finished : {Key::SummonHeroCD, Key::GameSpeedUp, Key::NickNameCd}) EXPECT_EQ(Left(finished), 0);
}

TEST_F(TimeControllerTest, CountdownsContinueWhileTheDeviceSleeps)
{
    TimeController::AddCountdown(Key::AutoSkill, 30000);
    FrameLoop::Step(0.02f);
    // No pause is reported here, so the next frame has to notice the gap itself: 30000 - 28800 =
    // 1200.
    WallClock::Advance(8 * 3600);
    FrameLoop::Step(0.02f);
    EXPECT_EQ(Left(Key::AutoSkill), 1200);
    // Unlike a PC, a phone reports a pause when it sleeps. The time of the pause must not count twice.
    FrameLoop::ReportPause(true);
    // Both the end of the pause and the frame after it could subtract these 600 seconds. Counting
    // them once leaves 1200 - 600 = 600, counting them twice would leave 0.
    WallClock::Advance(600);
    FrameLoop::ReportPause(false);
    FrameLoop::Step(0.02f);
    EXPECT_EQ(Left(Key::AutoSkill), 600);
}

TEST_F(TimeControllerTest, ACrashLosesNeitherCountdownsNorCounters)
{
    TimeController::AddCountdown(Key::AutoSkill, 300);
    TimeController::GetIntDailyRefresh(Key::FreeGem).Set(7);
    FrameLoop::Step(0.02f);
    // Like a crash, this doesn't report the end of the game.
    Destroy(TimeController::instance->object());
    FrameLoop::Step(0);
    // No frame follows this change before the preferences are loaded again, so the counter must
    // come back as 7, the value that the last frame has saved.
    TimeController::GetIntDailyRefresh(Key::FreeGem).Set(5);
    Preferences::Load();
    StartGame();
    EXPECT_EQ(Left(Key::AutoSkill), 300);
    EXPECT_EQ(FreeGems(), 7);
}

TEST_F(TimeControllerTest, CountersAreRefilledOnANewDay)
{
    TimeController::GetIntDailyRefresh(Key::FreeGem).Set(0);
    RestartAfter(3600);
    EXPECT_EQ(FreeGems(), 0);
    // 2026 and 2027 both have 365 days, so the clock lands on 14 February again, day 45. One more
    // day makes it 46, which differs from the saved day and refills the counter.
    RestartAfter(365 * 86400.0);
    EXPECT_EQ(FreeGems(), 0) << "the year isn't saved, so this looks like the same day";
    RestartAfter(86400);
    EXPECT_EQ(FreeGems(), perDay);
}

TEST_F(TimeControllerTest, CountersAreRefilledAtMidnightWhileTheGameRuns)
{
    TimeController::GetIntDailyRefresh(Key::FreeGem).Set(0);
    FrameLoop::Step(0.02f);
    WallClock::Advance(17 * 3600);
    // It is now 1:00 on the next day, but no frame has noticed that yet. Saving at this moment
    // must not mark the old counters as those of the new day, or the following frame would leave
    // them at 0.
    TimeController::StartCountdown(Key::AutoSkill); // also saves the counters
    FrameLoop::Step(0.02f);
    EXPECT_EQ(FreeGems(), perDay);
    RestartAfter(60);
    EXPECT_EQ(FreeGems(), perDay);
}

TEST_F(TimeControllerTest, TimeAsleepCountsEvenIfAPauseComesBeforeTheNextFrame)
{
    TimeController::GetIntDailyRefresh(Key::FreeGem).Set(0);
    TimeController::AddCountdown(Key::AutoSkill, 70000);
    FrameLoop::Step(0.02f);
    WallClock::Advance(17 * 3600);
    // The pause is reported at 1:00, before a frame could see the 17 hours of sleep. Both the
    // sleep and the 10 seconds of the pause must count: 70000 - 61200 - 10 = 8790.
    FrameLoop::ReportPause(true);
    WallClock::Advance(10);
    FrameLoop::ReportPause(false);
    FrameLoop::Steps(10);
    EXPECT_EQ(FreeGems(), perDay);
    EXPECT_NEAR(Left(Key::AutoSkill), 70000 - 17 * 3600 - 10, 1);
}

TEST_F(TimeControllerTest, ANewTimeZoneDoesntChangeCountdowns)
{
    WallClock::Set({});
    FrameLoop::Step(0.02f);
    TimeController::AddCountdown(Key::AutoSkill, 5000);
    // In $TZ the sign is reversed: SUMMER-1 is one hour ahead of UTC, and WEST+5 is five hours
    // behind. Since the zone changes within the pause, a countdown measured in local time would
    // lose 3600 seconds the first time.
    for (const char* zone : {"SUMMER-1", "WEST+5"}) {
        FrameLoop::ReportPause(true);
        SetTimeZone(zone);
        FrameLoop::ReportPause(false);
        EXPECT_NEAR(Left(Key::AutoSkill), 5000, 30) << zone;
    }
}

TEST(TimeController, SomeCountdownsRunFromTheFirstStart)
{
    Show(R"(<Object><TimeController><countdowns key="AutoSkill" allSeconds="60"/>
                                    <countdowns key="NickNameCd" allSeconds="60" isInitDefault="true"/>
                    </TimeController></Object>)");
    // Without isInitDefault a countdown stands at 0 until something starts it. With it, a new
    // player begins with the full 60 seconds.
    EXPECT_EQ(TimeController::GetCountdown(Key::AutoSkill).Value(), 0);
    EXPECT_EQ(TimeController::GetCountdown(Key::NickNameCd).Value(), 60);
}

TEST(TimeController, DailyCountersCanHaveFractions)
{
    WallClock::Set(WallClock::ToTicks({2026, 12, 31, 20, 0, 0, 0, 0}));
    Show("<Object><TimeController><floatDailyRefreshes key='FreeGold' refreshValue='2.5'/></TimeController></Object>");
    auto& gold = TimeController::GetFloatDailyRefresh(Key::FreeGold);
    const auto after = [&](double seconds) {
        FrameLoop::ReportPause(true);
        // Spoils the value in memory, so that the result must come from what the pause has saved,
        // or from a refill.
        gold.Set(-1);
        Preferences::Load();
        WallClock::Advance(seconds);
        FrameLoop::ReportPause(false);
        return gold.Value();
    };
    EXPECT_EQ(gold.Value(), 2.5f);
    gold.Set(0.1f);
    EXPECT_EQ(after(3600), 0.1f);
    // The clock goes from 21:00 to 3:00 on 1 January. The day of the year falls from 365 to 1, so
    // a new day must be recognised by a different number, not a higher one.
    EXPECT_EQ(after(6 * 3600), 2.5f);
}

TEST_F(TimeControllerTest, UsesDefaultsFromAServer)
{
    TimeController::SetDefaultLoadData("no JSON");
    EXPECT_EQ(TimeController::GetCountdownDefaultValue(Key::AutoSkill), 1800);
    TimeController::SetDefaultLoadData(R"({"FreeGem": 3, "AutoSkill": "900", "Unknown": []})");
    // Reading 300,000 nested brackets with a recursive parser could exhaust the stack. The data
    // must be refused without a crash, and the 900 from the call before, given as text, stays in
    // force.
    TimeController::SetDefaultLoadData("{\"AutoSkill\":" + std::string(300'000, '[') + std::string(300'000, ']') + "}");
    EXPECT_EQ(TimeController::GetCountdownDefaultValue(Key::AutoSkill), 900);
    EXPECT_EQ(TimeController::GetIntDailyRefreshDefaultValue(Key::FreeGold), 1);
    // A new default reaches a counter with its next refill, which needs a new day.
    RestartAfter(86400);
    EXPECT_EQ(FreeGems(), 3);
    TimeController::SetDefaultLoadData(R"({"FreeGem": "many", "AutoSkill": 600})");
    EXPECT_EQ(TimeController::GetIntDailyRefreshDefaultValue(Key::FreeGem), perDay)
        << "this isn't a number, so the template's value counts";
    EXPECT_EQ(TimeController::GetCountdownDefaultValue(Key::AutoSkill), 600) << "the other values still count";
}

TEST_F(TimeControllerTest, SurvivesBrokenPreferences)
{
    // Without a readable time, no elapsed time can be subtracted, so the countdown keeps its 20
    // seconds. The saved day is that of `morning`.
    Preferences::SetText("last_time_ticks", "yesterday");
    Preferences::SetInt("last_day_of_year", 45);
    Preferences::SetInt("countdown_AutoSkill", 20);
    Preferences::SetText("register_game_date", "long ago");
    TimeController::LoadTimerData();
    EXPECT_EQ(Left(Key::AutoSkill), 20);
    // The lowest 64-bit number: subtracting it from the present time would overflow.
    Preferences::SetText("last_time_ticks", "-9223372036854775808");
    TimeController::LoadTimerData();
    const DateTime registered = TimeController::GetRegisterDate();
    EXPECT_EQ(registered, WallClock::Now());
    // An unreadable registration date is replaced by the present moment, which must then stay
    // fixed while the clock goes on.
    WallClock::Advance(1000);
    EXPECT_EQ(TimeController::GetRegisterDate(), registered);
}

TEST_F(TimeControllerTest, ALabelShowsTheTime)
{
    const struct {
        int seconds;
        const char* text;
    } cases[] = {{0, "00:00"}, {65, "01:05"}, {3599, "59:59"}, {3600, "1:00:00"}, {36000, "10:00:00"}};
    for (const auto& [seconds, text] : cases) EXPECT_EQ(TimeController::GetCountdownStr(seconds), text);

    SceneObject& object = SceneObject::Create("Time");
    auto& time = object.Add<TimeStart>();
    time.TimeLabel = &object.Add<Label>();
    time.key = Key::AutoSkill;
    TimeController::AddCountdown(Key::AutoSkill, 2);
    FrameLoop::Step(0.1f);
    EXPECT_EQ(time.TimeLabel->text, "00:02");
    FrameLoop::Steps(3, 1);
    // A finished countdown clears the label, although GetCountdownStr(0) gives "00:00".
    EXPECT_EQ(time.TimeLabel->text, "");
}

TEST_F(TimeControllerTest, TheGameHasItsOwnCalendar)
{
    EXPECT_EQ(TimeExtension::ToGameTimeSpan(3), TimeSpan::FromHours(15));
    // One unit of game time is five hours, counted from the start of 1970. So 155 units are 775
    // hours, or 32 days and 7 hours, which leads to 2 February, 7:00.
    EXPECT_EQ(TimeExtension::ToGameDateTimeFormatted(5 * 31, "{0:yyyy MMMM d, HH}"), "1970 二月 2, 07");
    EXPECT_EQ(TimeExtension::ToGameTimeSpanFormatted(5, "{0:%d} / {0:hh}"), "1 / 01");
}
