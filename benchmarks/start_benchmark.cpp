// How long a player waits for the title: the whole program, from its start to its end.
#include "measure.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>

MEASURE(FirstPicture)
{
    const auto game = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "emberwall";
    setenv("GAME", game.c_str(), 1); // whatever signs it has
    CompareWithLimit("from the start to the title's first picture", 1.0, [&] {
        if (std::system("\"$GAME\" --tour benchmarks/first_picture.tour >/dev/null") != 0) {
            std::puts("the game doesn't start");
            std::exit(EXIT_FAILURE);
        }
    });
}
