#include "power_cut.h"

#include <map>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <unistd.h>

namespace {
using Time = std::pair<std::int64_t, std::int64_t>; // seconds and nanoseconds

Time LastWrite(const struct stat& state)
{
    return {state.st_mtim.tv_sec, state.st_mtim.tv_nsec};
}

// Maps the inode number of each synced file to the time of its last write before the sync. The map is never destroyed,
// because the game still syncs files while the process ends.
std::map<ino_t, Time>& SyncedWrites()
{
    static auto& writes = *new std::map<ino_t, Time>;
    return writes;
}

int Sync(int descriptor)
{
    struct stat state;
    const bool isKnown = fstat(descriptor, &state) == 0;
    if (isKnown) SyncedWrites()[state.st_ino] = LastWrite(state);
    return static_cast<int>(syscall(SYS_fsync, descriptor));
}
}

// The game and SQLite call these functions instead of the system's.
extern "C" int fsync(int descriptor)
{
    return Sync(descriptor);
}

extern "C" int fdatasync(int descriptor)
{
    return Sync(descriptor);
}

bool isAtRisk(const std::filesystem::path& path)
{
    struct stat state;
    if (stat(path.c_str(), &state) != 0) return true;
    const auto found = SyncedWrites().find(state.st_ino);
    return found == SyncedWrites().end() || found->second != LastWrite(state);
}
