#include "engine/disk.h"

#include <cerrno>
#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <unistd.h>

namespace files = std::filesystem;

// Waits until the disk has stored the content of a file or, for a folder, the names of its files.
static bool Sync(const files::path& path)
{
    const int descriptor = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (descriptor < 0) return false;
    const bool isSynced = fsync(descriptor) == 0;
    const int reason = errno;
    close(descriptor);
    errno = reason;
    return isSynced;
}

bool Disk::MoveDurably(const std::string& from, const std::string& to)
{
    if (!Sync(from) || std::rename(from.c_str(), to.c_str()) != 0) return false;
    // Without this, a power cut could undo the renaming. Some file systems can't sync folders.
    Sync(files::absolute(to).parent_path());
    return true;
}

bool Disk::WriteDurably(const std::string& path, std::string_view content)
{
    const std::string unfinished = path + ".part";
    unlink(unfinished.c_str()); // it might be a link to another file, or a pipe
    std::ofstream file(unfinished, std::ios::binary);
    file.write(content.data(), static_cast<std::streamsize>(content.size()));
    file.close();
    if (file && MoveDurably(unfinished, path)) return true;
    const int reason = errno;
    unlink(unfinished.c_str());
    errno = reason;
    return false;
}
