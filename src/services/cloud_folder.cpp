#include "services/cloud_folder.h"

#include "engine/application.h"
#include "engine/disk.h"
#include "engine/game_time.h"
#include "engine/resources.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <regex>
#include <sys/stat.h>
#include <thread>
#include <unistd.h>

namespace files = std::filesystem;

static constexpr const char* freshEnding = ".new"; // of a file that is about to become the archive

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

bool CloudFolder::isInDataFolder() const
{
    std::error_code error;
    const std::string data = files::weakly_canonical(Application::DataFolder(), error).string() + "/";
    return files::weakly_canonical(folder, error).string().starts_with(data);
}

// Returns the path of a file that only this computer writes, because several of them can save at the same moment.
static std::string OwnFile(const std::string& folder, const std::string& ending)
{
    return folder + "SaveData." + Application::DataFolderID() + ending;
}

bool CloudFolder::Save(const std::string& content, const std::function<bool(const std::string&)>& isUsable) const
{
    // Another computer that is saving may not have seen the new copy, and then replaces it without keeping it.
    constexpr int attempts = 3;
    for (int attempt = 0; attempt < attempts; ++attempt) {
        if (!Replace(content, isUsable)) return false;
        for (const Stopwatch waiting; isOtherSaving(std::chrono::milliseconds(waiting.Milliseconds()));)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        if (!Holds(content)) continue;
        RemoveLeftovers();
        return true;
    }
    return false;
}

bool CloudFolder::Replace(const std::string& content, const std::function<bool(const std::string&)>& isUsable) const
{
    std::error_code error;
    files::create_directories(folder, error);
    const std::string fresh = OwnFile(folder, freshEnding);
    // The new file comes first: as long as it's there, other computers know that the archive is about to be replaced.
    const bool isReplaced = Disk::WriteDurably(fresh, content) && (!isUsable(archive()) || KeepAsOlder()) &&
                            Disk::MoveDurably(fresh, archive());
    if (!isReplaced) files::remove(fresh, error);
    return isReplaced;
}

// Makes a copy of the archive the older copy.
bool CloudFolder::KeepAsOlder() const
{
    std::error_code error;
    const std::string copy = OwnFile(folder, ".older");
    const bool isKept = Disk::CopyDurably(archive(), copy) && Disk::MoveDurably(copy, older());
    if (!isKept) files::remove(copy, error);
    return isKept;
}

bool CloudFolder::Holds(const std::string& content) const
{
    std::error_code error;
    return std::ranges::any_of(std::array{archive(), older()}, [&](const std::string& file) {
        return files::is_regular_file(file, error) && Resources::ReadFile(file) == content;
    });
}

// Returns whether OwnFile() gives such a name on any computer. All other files may be the player's own.
static bool isUnfinished(const std::string& name)
{
    static const std::regex names(R"(SaveData\.\d+\.(new|older)(\.part)?)"); // Disk adds ".part" while it writes
    return std::regex_match(name, names);
}

// Returns the unfinished files in this folder and their ages. All times come from one clock, that of the folder's disk.
std::vector<CloudFolder::Unfinished> CloudFolder::FindUnfinished() const
{
    std::vector<Unfinished> found;
    std::error_code error;
    const auto now = files::last_write_time(archive(), error);
    for (files::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
        if (!isUnfinished(entry->path().filename())) continue;
        std::error_code isGone;
        const auto written = files::last_write_time(entry->path(), isGone);
        if (!isGone) found.push_back({entry->path(), now - written});
    }
    return found;
}

// Returns whether another computer is about to replace the archive, although this one has already `waited` for it. In a
// slow folder that takes many seconds. But if its file stays for a minute, the game there was killed.
bool CloudFolder::isOtherSaving(std::chrono::milliseconds waited) const
{
    return std::ranges::any_of(FindUnfinished(), [waited](const Unfinished& file) {
        return file.path.ends_with(freshEnding) && std::chrono::abs(file.age) + waited < std::chrono::minutes(1);
    });
}

// Deletes the files that killed games have left here. Younger ones may belong to a computer that is still writing.
void CloudFolder::RemoveLeftovers() const
{
    std::error_code error;
    for (const Unfinished& file : FindUnfinished())
        if (file.age > std::chrono::hours(24)) files::remove(file.path, error);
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
            if (!files::is_regular_file(archive(), error) || KeepAsOlder()) Disk::MoveDurably(copy, archive());
        } else if (!files::is_regular_file(older(), error)) {
            Disk::MoveDurably(copy, older());
        } else {
            files::remove(copy, error);
        }
    }
}
