#include "engine/disk.h"

#include <cerrno>
#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <unistd.h>

namespace files = std::filesystem;

// Waits until what was written to a file, or which names a folder has, outlives a power cut.
static bool Confirm(const files::path& path)
{
    const int descriptor = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (descriptor < 0) return false;
    const bool isConfirmed = fsync(descriptor) == 0;
    const int reason = errno;
    close(descriptor);
    errno = reason;
    return isConfirmed;
}

static bool ConfirmAll(const files::path& path)
{
    std::error_code error;
    for (files::recursive_directory_iterator entry(path, error), end; entry != end; entry.increment(error))
        if ((entry->is_regular_file(error) || entry->is_directory(error)) && !Confirm(*entry)) return false;
    return Confirm(path);
}

bool Disk::MoveDurably(const std::string& from, const std::string& to)
{
    if (!ConfirmAll(from) || std::rename(from.c_str(), to.c_str()) != 0) return false;
    Confirm(files::absolute(to).parent_path()); // not every file system can
    return true;
}

bool Disk::WriteDurably(const std::string& path, std::string_view content, bool isWaiting)
{
    const std::string unfinished = path + ".part";
    unlink(unfinished.c_str()); // it could be a link, or a pipe
    std::ofstream file(unfinished, std::ios::binary);
    file.write(content.data(), static_cast<std::streamsize>(content.size()));
    file.close();
    if (file && (isWaiting ? MoveDurably(unfinished, path) : std::rename(unfinished.c_str(), path.c_str()) == 0))
        return true;
    const int reason = errno;
    unlink(unfinished.c_str());
    errno = reason;
    return false;
}
