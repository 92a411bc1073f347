// How long a player waits for the title: the whole program, from its start to its end.
#include "measure.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>

MEASURE(FirstPicture)
{
    const std::string game = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "emberwall";
    CompareWithLimit("from the start to the title's first picture", 1.0, [&] {
        if (std::system((game + " --tour benchmarks/first_picture.tour >/dev/null").c_str()) != 0) {
            std::puts("the game doesn't start");
            std::exit(EXIT_FAILURE);
        }
    });
}
