#include "services/cloud_folder.h"

#include "engine/application.h"
#include "engine/disk.h"

#include <cstdlib>
#include <filesystem>
#include <sys/stat.h>
#include <unistd.h>

namespace files = std::filesystem;

static bool isNewer(const std::string& file, const std::string& other)
{
    std::error_code error;
    return !files::is_regular_file(other, error) ||
           files::last_write_time(file, error) > files::last_write_time(other, error);
}

CloudFolder::CloudFolder(const std::string& identity)
{
    const char* chosen = std::getenv("EMBERWALL_CLOUD");
    const std::string root = chosen && *chosen ? Application::FullPath(chosen) : Application::DataFolder();
    // In a data folder, the copies are below "Cloud", because the player's save folder there has the same name.
    std::error_code error;
    const bool isDataFolder = root == Application::DataFolder() || files::exists(root + "/preferences.db", error);
    former = root + "/" + identity + "/";
    folder = isDataFolder ? root + "/Cloud/" + identity + "/" : former;
}

bool CloudFolder::HasOwnCopy() const
{
    struct stat state;
    for (const std::string& place : {folder, former})
        if (stat((place + archiveName).c_str(), &state) == 0 && S_ISREG(state.st_mode) && state.st_uid == getuid())
            return true;
    return false;
}

void CloudFolder::MoveFormerCopies() const
{
    if (former == folder) return;
    std::error_code error;
    for (const char* name : {archiveName, olderName}) {
        const std::string copy = former + name;
        if (!files::is_regular_file(copy, error)) continue; // a pipe would block when opened
        files::create_directories(folder, error);
        // Only compares the times of SaveData.zip, because SaveData.before.zip is written later, although it's older.
        if (name == archiveName && isNewer(copy, archive())) {
            if (!files::is_regular_file(archive(), error) || Disk::CopyDurably(archive(), older()))
                Disk::MoveDurably(copy, archive());
        } else if (!files::is_regular_file(older(), error)) {
            Disk::MoveDurably(copy, older());
        } else {
            files::remove(copy, error);
        }
    }
}
