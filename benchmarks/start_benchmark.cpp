// Measures how long the player waits for the title. The time includes the end of the program.
#include "benchmark.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>

BENCHMARK(FirstPicture)
{
    const auto game = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "emberwall";
    setenv("GAME", game.c_str(), 1); // a variable, because the path may contain characters that are special in a shell
    CompareWithLimit("from the start to the first picture", 1.0, [&] {
        if (std::system("\"$GAME\" --tour benchmarks/first_picture.tour >/dev/null") != 0) {
            std::puts("The game doesn't start.");
            std::exit(EXIT_FAILURE);
        }
    });
}
