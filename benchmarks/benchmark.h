// Compares the speed of the game's code with a minimal version of the same work. Only their ratio counts, because it is
// the same on a slow or busy machine. To add a benchmark, write a function in any source file of this folder:
//
//   BENCHMARK(BusReport)
//   {
//       Bus bus;                                                  // preparations aren't measured
//       Compare("report to 1,000 listeners", 2.0, [&] { bus.Report(); }, [&] { CallAll(functions); });
//   }
//
// Each benchmark runs in its own process and has its own data folder. `benchmarks/run BusReport` runs only this one.
#pragma once

#include <functional>
#include <string>

// Prints a line with both times, their ratio and the highest ratio allowed. Both functions must do the same amount of
// work. `cleanUp` runs after each call of either, and isn't measured.
void Compare(const std::string& name, double maxRatio, const std::function<void()>& ours,
             const std::function<void()>& minimal, const std::function<void()>& cleanUp = {});

// For work without a minimal version: compares its time with a limit.
void CompareWithLimit(const std::string& name, double maxSeconds, const std::function<void()>& ours);

// For work that is repeated in each frame: compares its share of a frame, which has 25 ms, with a limit.
void CompareWithFrame(const std::string& name, double maxPercent, const std::function<void()>& ours);

// Prevents the compiler from removing the work that leads to this result.
inline void Use(const void* result)
{
    asm volatile("" : : "g"(result) : "memory");
}

struct BenchmarkRegistration {
    BenchmarkRegistration(const char* name, void (*run)());
};

#define BENCHMARK(Name)                                                                                                \
    static void Name();                                                                                                \
    static const BenchmarkRegistration registration_##Name(#Name, &Name);                                              \
    static void Name()
