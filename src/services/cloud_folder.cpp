#include "services/cloud_folder.h"

#include "engine/application.h"
#include "engine/disk.h"

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <regex>
#include <tuple>
#include <utility>

namespace files = std::filesystem;

namespace {
constexpr const char* formerName = "SaveData.zip"; // a copy of an earlier version, which counts as the oldest

// A file in the cloud, such as "SaveData.7.1234.zip". Each new copy gets a number that is one higher than the highest
// in the folder. So the newest copy is known even if the clocks of the computers are wrong.
struct CloudFile {
    std::uint64_t number;
    std::string name;
    bool isOwn;      // whether the game with this data folder has written it
    bool isFinished; // false while the game writes the copy, and for ever if it was killed meanwhile
};

// Returns the copies in a folder, the newest first. Sets `error` if the folder can't be read.
std::vector<CloudFile> ListFiles(const std::string& folder, std::error_code& error)
{
    // Disk adds ".part" while it writes. The expression isn't static: a thread may still need it while the game ends.
    const std::regex names(R"(SaveData\.(\d{1,18})\.(\d+)\.zip(\.part)?)");
    const std::string computer = Application::DataFolderID();
    std::vector<CloudFile> found;
    for (files::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
        const std::string name = entry->path().filename();
        std::smatch parts;
        if (std::regex_match(name, parts, names))
            found.push_back({std::stoull(parts[1]), name, parts[2] == computer, !parts[3].matched});
        else if (name == formerName)
            found.push_back({0, name, false, true});
    }
    std::ranges::sort(found, std::greater(), [](const CloudFile& file) { return std::tie(file.number, file.name); });
    return found;
}
}

CloudFolder::CloudFolder(const std::string& identity)
{
    const char* chosen = std::getenv("EMBERWALL_CLOUD");
    const std::string root = chosen && *chosen ? Application::FullPath(chosen) : Application::DataFolder();
    // In a data folder, the copies are below "Cloud", because the player's save folder there has the same name.
    std::error_code error;
    const bool isDataFolder = root == Application::DataFolder() || files::exists(root + "/preferences.db", error);
    folder = root + (isDataFolder ? "/Cloud/" : "/") + identity + "/";
}

bool CloudFolder::isInDataFolder() const
{
    std::error_code error;
    const std::string data = files::weakly_canonical(Application::DataFolder(), error).string() + "/";
    return files::weakly_canonical(folder, error).string().starts_with(data);
}

std::vector<std::string> CloudFolder::FindCopies() const
{
    std::vector<std::string> copies;
    std::error_code error;
    for (const CloudFile& file : ListFiles(folder, error))
        if (file.isFinished) copies.push_back(folder + file.name);
    return copies;
}

bool CloudFolder::Save(const std::string& content) const
{
    std::error_code error;
    files::create_directories(folder, error);
    const std::vector<CloudFile> found = ListFiles(folder, error);
    if (error) return false;
    const std::uint64_t number = found.empty() ? 1 : found.front().number + 1;
    const std::string name = "SaveData." + std::to_string(number) + "." + Application::DataFolderID() + ".zip";
    if (!Disk::WriteDurably(folder + name, content)) return false;
    // Of this computer's other files, only the last copy stays.
    bool isOneKept = false;
    for (const CloudFile& file : found)
        if (file.isOwn && (!file.isFinished || std::exchange(isOneKept, true)))
            files::remove(folder + file.name, error);
    return true;
}
