/*
 * Runs the registered benchmarks one after another, each in a child process, and prints a table
 * row for each comparison. Registration objects fill a shared list before main() walks it. The
 * comparison functions time their work, keep the fastest round and give the verdict to PrintRow(),
 * which notes a failure in the child's copy of a flag. The child turns this flag into its exit
 * status, and the parent returns 0 if every status was 0, 1 if a benchmark was too slow or
 * crashed, and 2 for an unknown name.
 */
#include "benchmark.h"

#include "engine/log.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string_view>
#include <sys/wait.h>
#include <unistd.h>
#include <vector>

namespace {
constexpr double secondsForEach = 0.5;
constexpr int fewestRounds = 5;
// Work that seems too slow is measured this many times longer, because the machine may have been busy for a moment.
constexpr int repetitionsIfSlow = 5;

struct Benchmark {
    // Views the string literal that the macro BENCHMARK makes from the function's name. That is
    // why main() can print it with %s: the literal ends with a zero.
    std::string_view name;
    void (*run)();
};

std::vector<Benchmark>& Benchmarks()
{
    // Created on first use, because registrations in other source files may run before this file's
    // globals are initialised.
    static std::vector<Benchmark> benchmarks;
    return benchmarks;
}

// Set in a child process, where the parent can't see it, so it travels back as the exit status.
bool isTooSlow = false;

double SecondsOf(const std::function<void()>& work)
{
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

std::string Time(double seconds)
{
    char text[32];
    if (seconds >= 0.1)
        std::snprintf(text, sizeof text, "%.2f s", seconds);
    else if (seconds >= 1e-4)
        std::snprintf(text, sizeof text, "%.2f ms", seconds * 1e3);
    else
        std::snprintf(text, sizeof text, "%.2f us", seconds * 1e6);
    return text;
}

void PrintRow(const std::string& name, const std::string& ours, const std::string& minimal, const std::string& ratio,
              const std::string& limit, bool isWithin)
{
    std::printf("%-44s %10s %10s %7s %8s%s\n", name.c_str(), ours.c_str(), minimal.c_str(), ratio.c_str(),
                limit.c_str(), isWithin ? "" : "  TOO SLOW");
    // The child ends with _exit(), which doesn't flush, so a row that is still buffered would be
    // lost.
    std::fflush(stdout);
    isTooSlow |= !isWithin;
}

std::string Ratio(double ratio)
{
    char text[32];
    std::snprintf(text, sizeof text, "%.2f x", ratio);
    return text;
}

std::string Percent(double percent)
{
    char text[32];
    std::snprintf(text, sizeof text, "%.2f %%", percent);
    return text;
}

// Gives a benchmark its own data folder, so that it can't change the player's saves.
struct OwnDataFolder {
    std::string path = (std::filesystem::temp_directory_path() / "emberwall-benchmark-XXXXXX").string();

    OwnDataFolder()
    {
        // mkdtemp() writes the real name over the X's in `path`, so the destructor removes the
        // folder that was created.
        setenv("EMBERWALL_DATA", mkdtemp(path.data()), 1);
        setenv("SDL_AUDIODRIVER", "dummy", 0);
    }
    ~OwnDataFolder() { std::filesystem::remove_all(path); }
};

double FastestOf(const std::function<void()>& work, double maxSeconds)
{
    double best = 1e9;
    // The number of rounds is decided anew after each one: 25 until a round is fast enough, then
    // 5. If the eighth round is the first within the limit, the loop ends there.
    for (int round = 0; round < fewestRounds * (best <= maxSeconds ? 1 : repetitionsIfSlow); ++round)
        best = std::min(best, SecondsOf(work));
    return best;
}
}

BenchmarkRegistration::BenchmarkRegistration(const char* name, void (*run)())
{
    Benchmarks().push_back({name, run});
}

void Compare(const std::string& name, double maxRatio, const std::function<void()>& ours,
             const std::function<void()>& minimal, const std::function<void()>& cleanUp)
{
    // Runs both in turns, so that other programs slow both down alike. The fastest round of each counts.
    double bestOurs = 1e9, bestMinimal = 1e9, spent = 0;
    const auto isDone = [&] {
        // `spent` adds up both sides, so the loop goes on for 1 s while the ratio is good enough
        // and for 5 s while it isn't. Cleaning up doesn't count.
        return spent > (bestOurs <= maxRatio * bestMinimal ? 1 : repetitionsIfSlow) * 2 * secondsForEach;
    };
    for (int round = 0; round < fewestRounds || !isDone(); ++round) {
        const double secondsOurs = SecondsOf(ours);
        if (cleanUp) cleanUp();
        const double secondsMinimal = SecondsOf(minimal);
        if (cleanUp) cleanUp();
        if (round == 0) continue; // the first round only fills the caches
        bestOurs = std::min(bestOurs, secondsOurs);
        bestMinimal = std::min(bestMinimal, secondsMinimal);
        spent += secondsOurs + secondsMinimal;
    }
    const double ratio = bestOurs / bestMinimal;
    PrintRow(name, Time(bestOurs), Time(bestMinimal), Ratio(ratio), Ratio(maxRatio), ratio <= maxRatio);
}

void CompareWithLimit(const std::string& name, double maxSeconds, const std::function<void()>& ours)
{
    const double seconds = FastestOf(ours, maxSeconds);
    PrintRow(name, Time(seconds), "-", "-", Time(maxSeconds), seconds <= maxSeconds);
}

void CompareWithFrame(const std::string& name, double maxPercent, const std::function<void()>& ours)
{
    constexpr double frame = 0.025;
    // A limit of 1 % allows 0.25 ms, and work of 0.5 ms takes 2 % of the frame.
    const double seconds = FastestOf(ours, maxPercent / 100 * frame), percent = seconds / frame * 100;
    PrintRow(name, Time(seconds), "-", Percent(percent), Percent(maxPercent), percent <= maxPercent);
}

int main(int count, char** arguments)
{
    const std::string_view asked = count > 1 ? arguments[1] : "";
    const auto isAsked = [&](const Benchmark& benchmark) { return asked.empty() || benchmark.name == asked; };
    if (std::none_of(Benchmarks().begin(), Benchmarks().end(), isAsked)) {
        std::printf("There is no benchmark %s. These exist:\n", arguments[1]);
        for (const Benchmark& benchmark : Benchmarks()) std::printf("  %s\n", benchmark.name.data());
        return 2;
    }

    Log::showsNotes = false; // notes would appear in the middle of the table
    PrintRow("benchmark", "ours", "minimal", "ratio", "limit", true);
    bool isAllWell = true;
    for (const Benchmark& benchmark : Benchmarks()) {
        if (!isAsked(benchmark)) continue;
        const pid_t child = fork();
        if (child == 0) {
            {
                // The inner block destroys the folder before _exit(), which runs no destructors.
                const OwnDataFolder folder;
                benchmark.run();
            }
            _exit(isTooSlow ? 1 : 0);
        }
        int status = 0;
        // Waits before the next fork, so that benchmarks don't compete for the processor.
        waitpid(child, &status, 0);
        if (WIFSIGNALED(status)) std::printf("%s crashed with signal %d\n", benchmark.name.data(), WTERMSIG(status));
        isAllWell &= WIFEXITED(status) && WEXITSTATUS(status) == 0;
    }
    return isAllWell ? 0 : 1;
}
