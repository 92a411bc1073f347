// Random numbers. With the same seed they are always the same, so that tests and tours can be repeated exactly.
#pragma once

#include <cstdint>
#include <random>

class RandomSource {
public:
    explicit RandomSource(std::uint32_t seed) : engine(seed) {}

    void Seed(std::uint32_t seed) { engine.seed(seed); }
    // Returns a number from `minimum` to `maximum`. Both are possible.
    float Range(float minimum, float maximum);
    // Returns a number from `minimum` to `maximum - 1`, or `minimum` if that range is empty.
    int Range(int minimum, int maximum);
    std::uint32_t Next() { return static_cast<std::uint32_t>(engine()); }

private:
    std::mt19937 engine;
};

// The random numbers of the game's rules. They come from a single source, so that one seed determines a whole battle.
// The first seed differs at each start of the game.
class Random {
public:
    static void Seed(std::uint32_t seed) { Source().Seed(seed); }
    static float Range(float minimum, float maximum) { return Source().Range(minimum, maximum); }
    static int Range(int minimum, int maximum) { return Source().Range(minimum, maximum); }
    static RandomSource& Source();
};
