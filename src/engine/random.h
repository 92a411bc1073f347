// Random sources. Each can be seeded, so that a test or a tour repeats itself exactly.
#pragma once

#include <cstdint>
#include <random>

class RandomSource {
public:
    explicit RandomSource(std::uint32_t seed) : engine(seed) {}

    void Seed(std::uint32_t seed) { engine.seed(seed); }
    // From `minimum` to `maximum`, both included.
    float Range(float minimum, float maximum);
    // From `minimum` up to but not including `maximum`; `minimum` when the range is empty.
    int Range(int minimum, int maximum);
    std::uint32_t Next() { return static_cast<std::uint32_t>(engine()); }

private:
    std::mt19937 engine;
};

// The game's one source: every draw comes from it, so that one seed repeats a whole battle. It starts from the
// machine's entropy.
class Random {
public:
    static void Seed(std::uint32_t seed) { Source().Seed(seed); }
    static float Range(float minimum, float maximum) { return Source().Range(minimum, maximum); }
    static int Range(int minimum, int maximum) { return Source().Range(minimum, maximum); }
    static RandomSource& Source();
};
