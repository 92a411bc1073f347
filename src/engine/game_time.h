// The clocks: GameTime for everything that moves in the game, WallClock for the date and the time of day, and Stopwatch
// for measuring real time. Tests can set each of them.
#pragma once

#include <cstdint>
#include <optional>

// The time of the current frame, in seconds. The frame loop updates it.
class GameTime {
public:
    static inline float delta = 0;     // since the last frame, times `scale`
    static inline float realDelta = 0; // since the last frame, regardless of `scale`
    static inline float scale = 1;     // speed of the game; 0 pauses it
    static inline double now = 0;      // sum of all `delta`
    static inline double realNow = 0;  // sum of all `realDelta`
    static inline std::int64_t frame = 0;
};

struct DateTime {
    int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0, millisecond = 0;
    int dayOfYear = 1;

    bool operator==(const DateTime&) const = default;
};

// The date and the time of day. Points in time are numbers of ticks (100 ns each) since the beginning of year 1.
class WallClock {
public:
    static constexpr std::int64_t ticksPerSecond = 10'000'000;
    static constexpr std::int64_t ticksAt1970 = 621'355'968'000'000'000;

    static std::int64_t UtcTicks();
    // Returns the current local time. FromTicks() turns these ticks into the date and time that local clocks show.
    static std::int64_t LocalTicks() { return ToLocal(UtcTicks()); }
    // Convert between UTC and local time, with the daylight saving time of that date. When clocks are set back, an hour
    // of local time occurs twice. For a time in that hour, ToUtc() returns the second occurrence, or the first one if
    // the second is still in the future.
    static std::int64_t ToLocal(std::int64_t utcTicks);
    static std::int64_t ToUtc(std::int64_t localTicks);
    static DateTime Now();
    static DateTime FromTicks(std::int64_t ticks);
    static std::int64_t ToTicks(const DateTime& date);

    // Sets the clock to a UTC time. From then on it doesn't follow the real time, but each frame advances it by the
    // frame's length. With `nullopt`, the clock shows the real time again.
    static void Set(std::optional<std::int64_t> utcTicks);
    static void Advance(double seconds);
};

// Measures the real time since its creation or last restart. Setting the WallClock doesn't affect it.
class Stopwatch {
public:
    Stopwatch() { Restart(); }
    void Restart();
    std::int64_t Milliseconds() const;

    // If set, all stopwatches take this as the current time, so that tests can control them.
    static inline std::optional<std::int64_t> testMilliseconds;

private:
    std::int64_t started = 0; // microseconds
};
