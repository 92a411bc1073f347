#include "core/env.h"

#include "engine/game_time.h"

#include <cstdint>
#include <random>

// This doesn't use the game's random source: two runs with the same seed must still get different identifiers.
std::string Get::GUID()
{
    static std::random_device device;
    std::uint32_t words[4];
    for (auto& word : words) word = device();
    words[1] = (words[1] & 0xFFFF0FFFu) | 0x00004000u; // version 4: random
    words[2] = (words[2] & 0x3FFFFFFFu) | 0x80000000u;

    std::string text;
    for (int i = 0; i < 32; ++i) {
        if (i == 8 || i == 12 || i == 16 || i == 20) text += '-';
        text += "0123456789abcdef"[words[i / 8] >> (28 - 4 * (i % 8)) & 15];
    }
    return text;
}

double Get::timestamp()
{
    return static_cast<double>(WallClock::UtcTicks() - WallClock::ticksAt1970) / (WallClock::ticksPerSecond / 1000);
}
