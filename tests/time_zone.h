// Where the machine stands from now on, as $TZ says it. Without this a test's local time is UTC.
#pragma once

#include <cstdlib>
#include <ctime>

inline void LiveIn(const char* zone)
{
    setenv("TZ", zone, 1);
    tzset();
}

// Summer begins there on 30 March 2031 and ends on 26 October, each time at 1:00 UTC.
inline void LiveInBerlin()
{
    LiveIn("CET-1CEST,M3.5.0,M10.5.0/3");
}
