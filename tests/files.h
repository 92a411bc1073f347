// Helpers for tests that write and read files.
#pragma once

#include "engine/application.h"
#include "engine/resources.h"

#include <csignal>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>
#include <sys/resource.h>

// Writes a file, and creates its folder if that is missing.
inline void WriteFile(const std::filesystem::path& path, const std::string& content)
{
    std::filesystem::create_directories(path.parent_path());
    std::ofstream(path, std::ios::binary) << content;
}

inline std::string ReadFile(const std::filesystem::path& path)
{
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

// Writes a resource, such as "UI/Street.xml", to a folder of the test. From then on, the game reads only that folder,
// and not its own resources.
inline void WriteResource(const std::string& path, const std::string& content)
{
    Resources::SetFolder(Application::DataFolder() + "/resources");
    WriteFile(Resources::Folder() + "/" + path, content);
}

// While this object exists, no file can grow beyond this size.
class LimitFiles {
public:
    explicit LimitFiles(rlim_t size)
    {
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &before);
        const rlimit limit{size, before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &limit);
    }
    ~LimitFiles() { setrlimit(RLIMIT_FSIZE, &before); }

private:
    rlimit before{};
};
