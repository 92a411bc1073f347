#include "engine/application.h"

#include "engine/frame_loop.h"
#include "engine/log.h"

#include <SDL.h>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <functional>
#include <iterator>
#include <pwd.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <system_error>
#include <unistd.h>
#include <utility>
#include <vector>

namespace {
struct State {
    std::string dataFolder;
    int reservation = -1; // the open data folder, which holds the lock
    bool isQuitting = false, isRestarting = false;
    int exitCode = 0;
} state;

std::string FolderByConvention()
{
    const auto variable = [](const char* name) { return std::string(std::getenv(name) ? std::getenv(name) : ""); };
    if (const auto own = variable("EMBERWALL_DATA"); !own.empty()) return own;
    if (const auto data = variable("XDG_DATA_HOME"); !data.empty()) return data + "/emberwall";
    std::string home = variable("HOME");
    if (const passwd* user = home.empty() ? getpwuid(getuid()) : nullptr) home = user->pw_dir;
    return home + "/.local/share/emberwall";
}

bool hasVisibleWindow()
{
    const char* driver = SDL_GetCurrentVideoDriver();
    return driver && std::strcmp(driver, "dummy") != 0 && std::strcmp(driver, "offscreen") != 0;
}

// Starts the same program with the same arguments in place of this process. Only returns if that fails.
void ReplaceProcess()
{
    std::ifstream file("/proc/self/cmdline", std::ios::binary);
    std::string line((std::istreambuf_iterator<char>(file)), {});
    std::vector<char*> arguments;
    for (std::size_t place = 0; place < line.size(); place = line.find('\0', place) + 1)
        arguments.push_back(line.data() + place);
    arguments.push_back(nullptr);

    std::fflush(nullptr);
    // The new process must not inherit open save files or the connection to the display.
    close_range(STDERR_FILENO + 1, ~0U, CLOSE_RANGE_CLOEXEC);
    execv("/proc/self/exe", arguments.data());
}
}

const std::string& Application::DataFolder()
{
    if (state.dataFolder.empty()) SetDataFolder(FolderByConvention());
    return state.dataFolder;
}

void Application::SetDataFolder(const std::string& folder)
{
    state.dataFolder = FullPath(folder);
    if (state.reservation >= 0) close(std::exchange(state.reservation, -1));
    std::error_code problem;
    std::filesystem::create_directories(state.dataFolder, problem);
    if (problem) Log::Error(state.dataFolder + " cannot be created: " + problem.message());
}

bool Application::isDataFolderWritable()
{
    return eaccess(DataFolder().c_str(), W_OK) == 0;
}

bool Application::ReserveDataFolder()
{
    if (state.reservation < 0) state.reservation = open(DataFolder().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    // Some network folders can't be locked. There, only the locks of the databases keep a second game out.
    return flock(state.reservation, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

std::string Application::DataFolderID()
{
    struct stat folder = {};
    stat(DataFolder().c_str(), &folder);
    std::string computer;
    std::ifstream("/etc/machine-id") >> computer;
    return std::to_string(std::hash<std::string>()(computer + "/" + std::to_string(folder.st_ino)));
}

std::string Application::FullPath(const std::string& path)
{
    std::filesystem::path full = path, tidy;
    if (!path.empty() && full.is_relative()) {
        std::error_code problem;
        full = std::filesystem::absolute(path, problem);
        const std::filesystem::path canonical = std::filesystem::weakly_canonical(full, problem);
        if (!problem) full = canonical;
    }
    for (const std::filesystem::path& name : full)
        if (!name.empty()) tidy /= name; // the last name is empty if the path ends with a slash
    return tidy;
}

void Application::Quit(int exitCode)
{
    state.isQuitting = true;
    state.isRestarting = false;
    state.exitCode = exitCode;
}

bool Application::isQuitting()
{
    return state.isQuitting;
}

void Application::Restart()
{
    Quit();
    state.isRestarting = true;
}

bool Application::isRestarting()
{
    return state.isRestarting;
}

int Application::End()
{
    FrameLoop::ReportQuit();
    if (!state.isRestarting) return state.exitCode;
    ReplaceProcess();
    Log::Error(std::string("The game can't start again: ") + std::strerror(errno));
    return EXIT_FAILURE;
}

void Application::KeepScreenAwake(bool awake)
{
    // The hint is for a window that is opened later, the call is for one that is already open.
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, awake ? "0" : "1");
    awake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

void Application::OpenUrl(const std::string& url)
{
    if (hasVisibleWindow() && SDL_OpenURL(url.c_str()) != 0) Log::Warning(url + " cannot be opened: " + SDL_GetError());
}
