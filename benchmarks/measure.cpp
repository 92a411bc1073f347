/*
 * Times pieces of work and prints how they compare with a bare version or a limit. Other source
 * files register functions in a list, and main() runs the chosen ones in turn, each in a forked
 * child with its own data folder. There the comparison functions repeat the work, keep the
 * quickest round and hand the result to PrintRow(), which raises a flag if it is over the limit.
 * Since processes don't share the flag, the child reports it as its exit status, from which the
 * parent forms its own.
 */
#include "measure.h"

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
constexpr int patience = 5; // so many times as long for what seems too slow: chance goes by, a slow way stays slow

struct Measure {
    std::string_view name;
    void (*run)();
};

std::vector<Measure>& Measures()
{
    // A static inside the function exists as soon as the first registration asks for it, whatever
    // the order in which source files are initialised.
    static std::vector<Measure> measures;
    return measures;
}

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
    // For example, 0.25 is printed as "0.25 s", 0.05 as "50.00 ms" and 0.00005 as "50.00 us".
    if (seconds >= 0.1)
        std::snprintf(text, sizeof text, "%.2f s", seconds);
    else if (seconds >= 1e-4)
        std::snprintf(text, sizeof text, "%.2f ms", seconds * 1e3);
    else
        std::snprintf(text, sizeof text, "%.2f us", seconds * 1e6);
    return text;
}

void PrintRow(const std::string& name, const std::string& ours, const std::string& bare, const std::string& ratio,
              const std::string& atMost, bool isWithin)
{
    std::printf("%-44s %10s %10s %7s %8s%s\n", name.c_str(), ours.c_str(), bare.c_str(), ratio.c_str(), atMost.c_str(),
                isWithin ? "" : "  TOO SLOW");
    std::fflush(stdout);
    // Once raised the flag stays up, so one slow row fails the whole measure even if later rows
    // are within their limits.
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

// The player's own saves are none of a measure's business.
struct OwnDataFolder {
    std::string path = (std::filesystem::temp_directory_path() / "emberwall-measure-XXXXXX").string();

    OwnDataFolder()
    {
        setenv("EMBERWALL_DATA", mkdtemp(path.data()), 1);
        // The 0 keeps a driver that the caller has already chosen, while the 1 above replaces the
        // data folder in any case.
        setenv("SDL_AUDIODRIVER", "dummy", 0);
    }
    ~OwnDataFolder() { std::filesystem::remove_all(path); }
};

double QuickestOf(const std::function<void()>& work, double atMost)
{
    double best = 1e9;
    // Begins with 25 rounds in view, because `best` starts far above the limit, and falls back to
    // 5 as soon as one round is quick enough.
    for (int round = 0; round < fewestRounds * (best <= atMost ? 1 : patience); ++round)
        best = std::min(best, SecondsOf(work));
    return best;
}
}

MeasureRegistration::MeasureRegistration(const char* name, void (*measure)())
{
    Measures().push_back({name, measure});
}

void Compare(const std::string& name, double atMost, const std::function<void()>& ours,
             const std::function<void()>& bare, const std::function<void()>& tidy)
{
    // In turns, so that whatever else the machine does meets both alike; the quickest round of each counts.
    double bestOurs = 1e9, bestBare = 1e9, spent = 0;
    // Measured time of both sides together: more than 1 s is enough if the ratio is within its
    // limit, otherwise more than 5 s.
    const auto isDone = [&] { return spent > (bestOurs <= atMost * bestBare ? 1 : patience) * 2 * secondsForEach; };
    for (int round = 0; round < fewestRounds || !isDone(); ++round) {
        const double secondsOurs = SecondsOf(ours);
        // `tidy` is empty unless the caller gave one, and calling an empty std::function throws.
        if (tidy) tidy();
        const double secondsBare = SecondsOf(bare);
        if (tidy) tidy();
        // Skipped before the time is added, so at least four rounds count.
        if (round == 0) continue; // fills the caches
        bestOurs = std::min(bestOurs, secondsOurs);
        bestBare = std::min(bestBare, secondsBare);
        spent += secondsOurs + secondsBare;
    }
    const double ratio = bestOurs / bestBare;
    PrintRow(name, Time(bestOurs), Time(bestBare), Ratio(ratio), Ratio(atMost), ratio <= atMost);
}

void CompareWithLimit(const std::string& name, double atMostSeconds, const std::function<void()>& ours)
{
    const double seconds = QuickestOf(ours, atMostSeconds);
    PrintRow(name, Time(seconds), "-", "-", Time(atMostSeconds), seconds <= atMostSeconds);
}

void CompareWithFrame(const std::string& name, double atMostPercent, const std::function<void()>& ours)
{
    constexpr double frame = 0.025;
    // The limit is converted to seconds for the rounds and the result back to percent for the row:
    // 10 % is 2.5 ms.
    const double seconds = QuickestOf(ours, atMostPercent / 100 * frame), percent = seconds / frame * 100;
    PrintRow(name, Time(seconds), "-", Percent(percent), Percent(atMostPercent), percent <= atMostPercent);
}

int main(int count, char** arguments)
{
    const std::string_view asked = count > 1 ? arguments[1] : "";
    const auto isAsked = [&](const Measure& measure) { return asked.empty() || measure.name == asked; };
    if (std::none_of(Measures().begin(), Measures().end(), isAsked)) {
        std::printf("There is no measure %s, but these:\n", arguments[1]);
        for (const Measure& measure : Measures()) std::printf("  %s\n", measure.name.data());
        return 2;
    }

    Log::showsNotes = false; // they would run through the table
    // The heading goes through the same function to share the column widths. It is flushed before
    // the first fork, so no child inherits it in its buffer and prints it again.
    PrintRow("measure", "ours", "bare", "ratio", "at most", true);
    bool isAllWell = true;
    for (const Measure& measure : Measures()) {
        if (!isAsked(measure)) continue;
        const pid_t child = fork();
        if (child == 0) {
            {
                // Must be destroyed before _exit(), which would skip the destructor and leave the
                // folder behind.
                const OwnDataFolder folder;
                measure.run();
            }
            _exit(isTooSlow ? 1 : 0);
        }
        int status = 0;
        waitpid(child, &status, 0);
        if (WIFSIGNALED(status)) std::printf("a measure ended with signal %d\n", WTERMSIG(status));
        // A signal counts as a failure like a status other than 0, and the remaining measures
        // still run.
        isAllWell &= WIFEXITED(status) && WEXITSTATUS(status) == 0;
    }
    return isAllWell ? 0 : 1;
}
