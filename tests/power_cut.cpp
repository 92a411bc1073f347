#include "power_cut.h"

#include <cerrno>
#include <map>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <unistd.h>

bool canSyncFolders = true;

namespace {
std::pair<std::int64_t, std::int64_t> LastWrite(const struct stat& state)
{
    return {state.st_mtim.tv_sec, state.st_mtim.tv_nsec};
}

// By the file's number.
std::map<ino_t, std::pair<std::int64_t, std::int64_t>>& Confirmed()
{
    static std::map<ino_t, std::pair<std::int64_t, std::int64_t>> confirmed;
    return confirmed;
}

int Confirm(int descriptor)
{
    struct stat state;
    const bool isKnown = fstat(descriptor, &state) == 0;
    if (isKnown && S_ISDIR(state.st_mode) && !canSyncFolders) {
        errno = EINVAL;
        return -1;
    }
    if (isKnown) Confirmed()[state.st_ino] = LastWrite(state);
    return static_cast<int>(syscall(SYS_fsync, descriptor));
}
}

// The game and SQLite call these instead of the system's own.
extern "C" int fsync(int descriptor)
{
    return Confirm(descriptor);
}

extern "C" int fdatasync(int descriptor)
{
    return Confirm(descriptor);
}

bool isAtRisk(const std::filesystem::path& path)
{
    if (std::filesystem::is_directory(path)) {
        for (const auto& entry : std::filesystem::directory_iterator(path))
            if (isAtRisk(entry)) return true;
        return false;
    }
    struct stat state;
    if (stat(path.c_str(), &state) != 0) return true;
    const auto found = Confirmed().find(state.st_ino);
    return found == Confirmed().end() || found->second != LastWrite(state);
}
