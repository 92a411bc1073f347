// Changes the local time zone, which is UTC in tests otherwise. `zone` has the format of $TZ.
#pragma once

#include <cstdlib>
#include <ctime>

inline void SetTimeZone(const char* zone)
{
    setenv("TZ", zone, 1);
    tzset();
}

// In Berlin, summer time begins on 30 March 2031 and ends on 26 October, both at 1:00 UTC.
inline void SetTimeZoneToBerlin()
{
    SetTimeZone("CET-1CEST,M3.5.0,M10.5.0/3");
}
