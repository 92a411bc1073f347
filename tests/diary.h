// What the objects of a test write down while it runs, so that it can tell who did what, and in which order.
#pragma once

#include <string>
#include <utility>

inline std::string diary;

// All that was written since the last time.
inline std::string TakeDiary()
{
    return std::exchange(diary, {});
}
