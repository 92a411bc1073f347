#include "common/time_controller.h"

#include "core/arithmetic.h"
#include "core/dates.h"
#include "core/format.h"
#include "core/type_parsing.h"
#include "engine/application.h"
#include "engine/json.h"
#include "engine/log.h"
#include "engine/preferences.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

DEFINE_CLASS(TimeController)

namespace {
constexpr const char* lastTimeKey = "last_time_ticks";
constexpr const char* lastZoneKey = "last_time_zone";
constexpr const char* lastDayKey = "last_day_of_year";
constexpr const char* registerDateKey = "register_game_date";

std::string PreferenceKey(const char* format, TimeCtrlKey key)
{
    return FormatText(format, key);
}

template <class T>
Observable<T>& Required(OrderedMap<TimeCtrlKey, Observable<T>>& values, TimeCtrlKey key)
{
    if (auto* value = values.Find(key)) return *value;
    throw std::out_of_range(FormatText("TimeController has no record of {0}", key));
}

// Returns the first entry for a key. Throws if there is none.
template <class Record>
const Record& Required(const std::vector<Record>& records, TimeCtrlKey key)
{
    const auto found =
        std::find_if(records.begin(), records.end(), [&](const Record& entry) { return entry.key == key; });
    if (found != records.end()) return *found;
    throw std::out_of_range(FormatText("TimeController has no record of {0}", key));
}

// Returns the seconds by which local time is ahead of UTC.
int TimeZone()
{
    const std::int64_t difference = WallClock::LocalTicks() - WallClock::UtcTicks();
    return static_cast<int>(std::lround(static_cast<double>(difference) / WallClock::ticksPerSecond));
}

// Returns the seconds since the last save. If the clock was set back, the result is negative and lengthens countdowns,
// but by one hour at most. Otherwise, starting the game once with a clock ten days ahead would lead to waits of ten
// days.
std::int64_t SecondsAway()
{
    std::int64_t saved;
    if (!ReadValue(Preferences::Text(lastTimeKey), saved)) return 0;
    // Uses the time zone of the last save, because the device may be in another one now.
    const int zone = Preferences::Int(lastZoneKey, TimeZone());
    const std::int64_t now = WallClock::UtcTicks() + zone * WallClock::ticksPerSecond;
    return std::max<std::int64_t>(Minus(now, saved) / WallClock::ticksPerSecond, -3600);
}

// Returns the seconds by which the clock is ahead of GameTime::realNow. The difference grows while the device sleeps,
// and in slow frames, because the game counts a frame as 0.1 s at most.
double ClockAhead()
{
    return static_cast<double>(WallClock::UtcTicks()) / WallClock::ticksPerSecond - GameTime::realNow;
}
double aheadBefore = 0; // the part of ClockAhead() that the countdowns already include

// Returns the seconds that passed without frames since the last call.
std::int64_t SecondsMissed()
{
    const double ahead = ClockAhead();
    aheadBefore = std::min(aheadBefore, ahead); // in case the clock was set back
    const double missed = std::floor(ahead - aheadBefore);
    aheadBefore += missed;
    return static_cast<std::int64_t>(missed);
}

// Returns what is left of a countdown after some seconds. Even if `seconds` is negative, a finished one remains
// finished.
int LeftAfter(std::int64_t seconds, int left)
{
    return left > 0 ? std::max(0, ToInt(static_cast<double>(left - seconds))) : 0;
}

// Returns the server's default for a key, or else the configured one.
template <class T>
T Default(const std::map<std::string, std::string>& defaults, TimeCtrlKey key, T configured)
{
    const auto found = defaults.find(std::string(EnumName(key)));
    if (found != defaults.end() && !ReadValue(TrimWhiteSpace(found->second), configured))
        Log::Error(FormatText("The server's default of {0} is no number: {1}", key, found->second));
    return configured;
}
}

void TimeController::OnWake()
{
    Application::runsInBackground = isRunBackgroundInEditor;
    object().isPermanent = true;
    instance = this;
    for (const auto& record : intDailyRefreshes) timerDailyRefreshIntDic[record.key].Set(record.refreshValue);
    for (const auto& record : floatDailyRefreshes) timerDailyRefreshFloatDic[record.key].Set(record.refreshValue);
    for (const auto& record : countdowns)
        timerCountdownDic[record.key].Set(record.isInitDefault ? record.allSeconds : 0);
    if (GameTime::scale > 0) period = GameTime::scale;
    day = WallClock::Now().dayOfYear;
    LoadTimerData();
    for (auto& [key, countdown] : timerCountdownDic)
        countdown.Subscribe({this, [this, before = countdown.Value()](int left) mutable {
                                 isToBeSaved |= left > std::exchange(before, left);
                             }});
    for (auto& [key, counter] : timerDailyRefreshIntDic) counter.Subscribe({this, [this](int) { isToBeSaved = true; }});
    for (auto& [key, counter] : timerDailyRefreshFloatDic)
        counter.Subscribe({this, [this](float) { isToBeSaved = true; }});
}

void TimeController::OnLateUpdate()
{
    if (std::exchange(isToBeSaved, false)) SaveTimerData();
}

// Refills the daily counters at midnight. Otherwise, what the player has used today would be missing tomorrow.
void TimeController::CheckDay()
{
    const int today = WallClock::Now().dayOfYear;
    if (std::exchange(day, today) == today) return;
    for (auto& [key, counter] : timerDailyRefreshIntDic) counter.Set(GetIntDailyRefreshDefaultValue(key));
    for (auto& [key, counter] : timerDailyRefreshFloatDic) counter.Set(GetFloatDailyRefreshDefaultValue(key));
}

void TimeController::CatchUp()
{
    CheckDay();
    if (const std::int64_t missed = SecondsMissed())
        for (auto& [key, countdown] : timerCountdownDic) countdown.Set(LeftAfter(missed, countdown.Value()));
}

void TimeController::OnUpdate()
{
    CatchUp();
    sinceTick += GameTime::realDelta;
    if (sinceTick < period) return;
    // One step per frame is enough: the game counts a frame as 0.1 s at most.
    sinceTick = std::fmod(sinceTick, period);
    for (auto& [key, countdown] : timerCountdownDic)
        if (countdown.Value() > 0) countdown.Set(countdown.Value() - 1);
}

void TimeController::OnDestroy()
{
    if (instance == this) instance = nullptr;
}

void TimeController::OnApplicationPause(bool paused)
{
    paused ? SaveTimerData() : LoadTimerData();
}

void TimeController::OnApplicationQuit()
{
    SaveTimerData();
}

Observable<int>& TimeController::GetCountdown(TimeCtrlKey key)
{
    return Required(timerCountdownDic, key);
}

void TimeController::StartCountdown(TimeCtrlKey key)
{
    GetCountdown(key).Set(GetCountdownDefaultValue(key));
}

void TimeController::AddCountdown(TimeCtrlKey key, int addSeconds)
{
    GetCountdown(key).Set(GetCountdown(key).Value() + addSeconds);
}

int TimeController::GetCountdownDefaultValue(TimeCtrlKey key)
{
    const int configured = Required(instance->countdowns, key).allSeconds;
    return Preferences::Int(PreferenceKey("countdown_{0}_default", key), configured);
}

std::string TimeController::GetCountdownStr(int cd)
{
    if (cd >= -3599 && cd <= 3599) return FormatText("{0:00:}{1:00}", cd / 60, cd % 60);
    return FormatText("{0:##:}{1:00:}{2:00}", cd / 3600, cd % 3600 / 60, cd % 60);
}

Observable<int>& TimeController::GetIntDailyRefresh(TimeCtrlKey key)
{
    return Required(timerDailyRefreshIntDic, key);
}

Observable<float>& TimeController::GetFloatDailyRefresh(TimeCtrlKey key)
{
    return Required(timerDailyRefreshFloatDic, key);
}

int TimeController::GetIntDailyRefreshDefaultValue(TimeCtrlKey key)
{
    const int configured = Required(instance->intDailyRefreshes, key).refreshValue;
    return Preferences::Int(PreferenceKey("daily_int_{0}_default", key), configured);
}

float TimeController::GetFloatDailyRefreshDefaultValue(TimeCtrlKey key)
{
    const float configured = Required(instance->floatDailyRefreshes, key).refreshValue;
    return Preferences::Float(PreferenceKey("daily_float_{0}_default", key), configured);
}

void TimeController::SetDefaultLoadData(const std::string& dataJson)
{
    const auto defaults = ReadJsonObject(dataJson);
    if (!defaults || !instance) return;
    for (const auto& [key, value] : timerDailyRefreshFloatDic) {
        const float configured = Required(instance->floatDailyRefreshes, key).refreshValue;
        Preferences::SetFloat(PreferenceKey("daily_float_{0}_default", key), Default(*defaults, key, configured));
    }
    for (const auto& [key, value] : timerDailyRefreshIntDic) {
        const int configured = Required(instance->intDailyRefreshes, key).refreshValue;
        Preferences::SetInt(PreferenceKey("daily_int_{0}_default", key), Default(*defaults, key, configured));
    }
    for (const auto& [key, value] : timerCountdownDic) {
        const int configured = Required(instance->countdowns, key).allSeconds;
        Preferences::SetInt(PreferenceKey("countdown_{0}_default", key), Default(*defaults, key, configured));
    }
}

void TimeController::LoadTimerData()
{
    aheadBefore = ClockAhead();
    if (!Preferences::Has(lastDayKey)) return;
    // This ignores the year: a player who returns exactly one year later finds the counters unchanged.
    const bool isSameDay = Preferences::Int(lastDayKey) == WallClock::Now().dayOfYear;
    for (auto& [key, value] : timerDailyRefreshFloatDic) {
        const float full = GetFloatDailyRefreshDefaultValue(key);
        value.Set(isSameDay ? Preferences::Float(PreferenceKey("daily_float_{0}", key), full) : full);
    }
    for (auto& [key, value] : timerDailyRefreshIntDic) {
        const int full = GetIntDailyRefreshDefaultValue(key);
        value.Set(isSameDay ? Preferences::Int(PreferenceKey("daily_int_{0}", key), full) : full);
    }
    const std::int64_t away = SecondsAway();
    for (auto& [key, countdown] : timerCountdownDic)
        countdown.Set(LeftAfter(away, Preferences::Int(PreferenceKey("countdown_{0}", key))));
}

void TimeController::SaveTimerData()
{
    // Time may have passed without frames, for example while the device slept. Subtract it from the countdowns first.
    if (instance) instance->CatchUp();
    Preferences::SetText(lastTimeKey, std::to_string(WallClock::LocalTicks()));
    Preferences::SetInt(lastZoneKey, TimeZone());
    Preferences::SetInt(lastDayKey, WallClock::Now().dayOfYear);
    for (const auto& [key, value] : timerDailyRefreshFloatDic)
        Preferences::SetFloat(PreferenceKey("daily_float_{0}", key), value.Value());
    for (const auto& [key, value] : timerDailyRefreshIntDic)
        Preferences::SetInt(PreferenceKey("daily_int_{0}", key), value.Value());
    for (const auto& [key, countdown] : timerCountdownDic)
        Preferences::SetInt(PreferenceKey("countdown_{0}", key), countdown.Value());
}

void TimeController::SetStoredIntData(const std::string& key, int value)
{
    Preferences::SetInt("stored_" + key, value);
}
void TimeController::SetStoredFloatData(const std::string& key, float value)
{
    Preferences::SetFloat("stored_" + key, value);
}
void TimeController::SetStoredStringData(const std::string& key, const std::string& value)
{
    Preferences::SetText("stored_" + key, value);
}
int TimeController::GetStoredIntData(const std::string& key, int defV)
{
    return Preferences::Int("stored_" + key, defV);
}
float TimeController::GetStoredFloatData(const std::string& key, float defV)
{
    return Preferences::Float("stored_" + key, defV);
}
std::string TimeController::GetStoredStringData(const std::string& key, const std::string& defV)
{
    return Preferences::Text("stored_" + key, defV);
}

DateTime TimeController::GetRegisterDate()
{
    if (const auto stored = ParseDate(Preferences::Text(registerDateKey))) return *stored;
    const std::string now = FormatValue(WallClock::Now(), "F");
    Preferences::SetText(registerDateKey, now);
    return *ParseDate(now);
}
