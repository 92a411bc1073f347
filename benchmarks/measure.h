// Measures the game's way beside the bare way of the same work. Only their ratio counts: it stays the
// same on a slow or busy machine. A new measure is a function in any source file of this folder:
//
//   MEASURE(BusReport)
//   {
//       Bus bus;                                                  // setting up isn't measured
//       Compare("report to 1,000 listeners", 2.0, [&] { bus.Report(); }, [&] { CallAll(functions); });
//   }
//
// Each function runs in a process and with a data folder of its own; `benchmarks/run BusReport` runs that one alone.
#pragma once

#include <functional>
#include <string>

// Prints the line "name, ours, bare, ratio, at most". Both works must be the same size; `tidy` is called
// after every round of either, unmeasured.
void Compare(const std::string& name, double atMost, const std::function<void()>& ours,
             const std::function<void()>& bare, const std::function<void()>& tidy = {});

// For work that has no bare way: the limit is a time.
void CompareWithLimit(const std::string& name, double atMostSeconds, const std::function<void()>& ours);

// For work that comes again every frame: which share of a frame it takes, of 25 ms.
void CompareWithFrame(const std::string& name, double atMostPercent, const std::function<void()>& ours);

// Keeps the optimiser from leaving out the work whose result this is.
inline void Use(const void* result)
{
    asm volatile("" : : "g"(result) : "memory");
}

struct MeasureRegistration {
    MeasureRegistration(const char* name, void (*measure)());
};

#define MEASURE(Name)                                                                                                  \
    static void Name();                                                                                                \
    static const MeasureRegistration registration_##Name(#Name, &Name);                                                \
    static void Name()
