// The clocks: the game's time, which may run slower or stand still, the machine's wall clock and a
// stopwatch. A test sets them by hand.
#pragma once

#include <cstdint>
#include <optional>

// The time of the current frame, in seconds. Written by the frame loop.
class GameTime {
public:
    static inline float delta = 0;     // since the last frame, times `scale`
    static inline float realDelta = 0; // since the last frame, whatever `scale` says
    static inline float scale = 1;     // 0 stands still
    static inline double now = 0;      // sum of all `delta`
    static inline double realNow = 0;  // sum of all `realDelta`
    static inline std::int64_t frame = 0;
};

struct DateTime {
    int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0, millisecond = 0;
    int dayOfYear = 1;

    bool operator==(const DateTime&) const = default;
};

// Points in time count as ticks of 100 ns since the first day of year 1.
class WallClock {
public:
    static constexpr std::int64_t ticksPerSecond = 10'000'000;
    static constexpr std::int64_t ticksAt1970 = 621'355'968'000'000'000;

    static std::int64_t UtcTicks();
    // The local time of now, as ticks that read like a date.
    static std::int64_t LocalTicks() { return ToLocal(UtcTicks()); }
    // What local clocks showed at this UTC time, in summer or in winter, and when they showed this. An hour that came
    // twice is the last one that is over.
    static std::int64_t ToLocal(std::int64_t utcTicks);
    static std::int64_t ToUtc(std::int64_t localTicks);
    static DateTime Now();
    static DateTime FromTicks(std::int64_t ticks);
    static std::int64_t ToTicks(const DateTime& date);

    // Stops the clock at this UTC time until it is set again; nothing lets it run. GameTime's real time moves a stopped
    // clock on.
    static void Set(std::optional<std::int64_t> utcTicks);
    static void Advance(double seconds);
};

// Whole milliseconds since the last restart. A stopped wall clock does not stop it; a test may.
class Stopwatch {
public:
    Stopwatch() { Restart(); }
    void Restart();
    std::int64_t Milliseconds() const;

    // When set, every stopwatch reads this clock in place of the machine's.
    static inline std::optional<std::int64_t> testMilliseconds;

private:
    std::int64_t started = 0; // microseconds
};
