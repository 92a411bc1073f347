// A log to which the objects of a test write what they do, so that the test can check the order.
#pragma once

#include <string>
#include <utility>

inline std::string diary;

// Returns what was written since the last call.
inline std::string TakeDiary()
{
    return std::exchange(diary, {});
}
