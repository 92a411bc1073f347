/*
 * Keeps one JSON object in memory as the leading copy of the settings and brings its changes to a
 * file. The first access through LoadedState reads the file; from then on getters look only at
 * memory, and setters change it and mark it. A frame's end writes if something changed since the
 * last such attempt, while pause and quit also retry what failed before. All functions share the
 * one State, without a lock.
 */
#include "platform/preferences.h"

#include "platform/application.h"
#include "platform/frame_loop.h"
#include "platform/log.h"

#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <limits>
#include <nlohmann/json.hpp>
#include <system_error>
#include <unistd.h>
#include <utility>

namespace {
using Values = nlohmann::ordered_json;

struct State {
    Values values = Values::object();
    // Stays set until a write has succeeded, so that a pause or the end tries again.
    bool hasChanged = false;
    bool hasChangedInFrame = false; // a write that fails waits for the next change
    bool isLoaded = false;
    // The file holds something that could be neither read nor moved away: it must not be replaced.
    bool isUntouchable = false;

    void MarkChanged() { hasChanged = hasChangedInFrame = true; }
};

// The state without loading it. Load itself must use this one, as LoadedState would call Load
// again until isLoaded is set.
State& RawState()
{
    static State state;
    return state;
}

State& LoadedState()
{
    if (!RawState().isLoaded) Preferences::Load();
    return RawState();
}

std::string FilePath()
{
    return Application::DataFolder() + "/preferences.json";
}

bool Read(const std::string& path, Values& values)
{
    std::ifstream file(path, std::ios::binary);
    if (!file) return false;
    // With exceptions off, broken text parses to a discarded value, which is no object. `values`
    // is touched only after that check, so a failed read leaves it as it was.
    const Values read = Values::parse(file, nullptr, false);
    if (!read.is_object()) return false;
    values = read;
    return true;
}

bool KeepAside(const std::string& path)
{
    std::string aside = path + ".unreadable";
    // Takes the first free name, so that files kept earlier are not overwritten: ".unreadable",
    // then ".unreadable-2", ".unreadable-3".
    for (int number = 2; std::filesystem::exists(aside); ++number)
        aside = path + ".unreadable-" + std::to_string(number);
    std::error_code problem;
    std::filesystem::rename(path, aside, problem);
    if (problem)
        Log::Error(path + " cannot be read, nor moved aside: " + problem.message() + ". Preferences are not kept");
    else
        Log::Warning(path + " cannot be read. It is kept as " + aside + ", and the game starts with defaults");
    return !problem;
}

bool WriteWhole(const std::string& path, const std::string& text)
{
    const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    if (file < 0) return false;
    std::size_t written = 0;
    while (written < text.size()) {
        // One call may write only a part, so each round goes on from where the last one ended. A
        // signal that interrupts it counts as no failure.
        const ssize_t count = write(file, text.data() + written, text.size() - written);
        if (count < 0 && errno == EINTR) continue;
        if (count <= 0) break;
        written += static_cast<std::size_t>(count);
    }
    // On the disk before it takes the old file's place, or a power cut could leave an empty one.
    const bool isWhole = written == text.size() && fsync(file) == 0;
    // Close stands first in the condition, so that the descriptor is released even when the text
    // is not whole.
    return close(file) == 0 && isWhole;
}

template <class T>
void Set(const std::string& key, const T& value)
{
    State& state = LoadedState();
    const Values json = value;
    const auto found = state.values.find(key);
    // The types are compared too, because the library holds 1 and 1.0 for equal. Otherwise
    // SetFloat(1) over a stored integer 1 would change nothing, and Float would still not find a
    // float there.
    if (found != state.values.end() && found->type() == json.type() && *found == json) return;
    state.values[key] = json;
    state.MarkChanged();
}

void FlushFrame()
{
    // The mark is cleared before the attempt, so a failing disk is not tried again at every frame.
    if (std::exchange(RawState().hasChangedInFrame, false)) Preferences::Flush();
}

void FlushAtPause(bool)
{
    Preferences::Flush();
}

const Values* Find(const std::string& key)
{
    const Values& values = LoadedState().values;
    const auto found = values.find(key);
    return found == values.end() ? nullptr : &*found;
}
}

int Preferences::Int(const std::string& key, int otherwise)
{
    const Values* value = Find(key);
    if (!value || !value->is_number_integer()) return otherwise;
    const auto number = value->get<std::int64_t>();
    // A number in the file may be wider than an int: 3000000000 is above 2147483647 and so reads
    // as `otherwise`.
    const bool fits = number >= std::numeric_limits<int>::min() && number <= std::numeric_limits<int>::max();
    return fits ? static_cast<int>(number) : otherwise;
}

float Preferences::Float(const std::string& key, float otherwise)
{
    const Values* value = Find(key);
    // An integer is refused here. SetFloat(2) is still read back after a restart, since a float is
    // written as 2.0.
    return value && value->is_number_float() ? value->get<float>() : otherwise;
}

std::string Preferences::Text(const std::string& key, const std::string& otherwise)
{
    const Values* value = Find(key);
    return value && value->is_string() ? value->get<std::string>() : otherwise;
}

bool Preferences::Has(const std::string& key)
{
    return Find(key) != nullptr;
}

void Preferences::SetInt(const std::string& key, int value)
{
    Set(key, value);
}

void Preferences::SetFloat(const std::string& key, float value)
{
    Set(key, value);
}

void Preferences::SetText(const std::string& key, const std::string& value)
{
    Set(key, value);
}

void Preferences::Remove(const std::string& key)
{
    State& state = LoadedState();
    if (state.values.erase(key) > 0) state.MarkChanged();
}

void Preferences::Flush()
{
    State& state = RawState();
    if (!state.hasChanged || state.isUntouchable) return;
    const std::string path = FilePath(), unfinished = path + ".new";
    // Bytes that are not UTF-8 are replaced in the file; by default the library would throw on
    // them.
    const std::string text = state.values.dump(2, ' ', false, Values::error_handler_t::replace) + "\n";
    if (WriteWhole(unfinished, text) && std::rename(unfinished.c_str(), path.c_str()) == 0) {
        state.hasChanged = false;
        return;
    }
    Log::Error(path + " cannot be written: " + std::strerror(errno));
    unlink(unfinished.c_str());
}

void Preferences::Load()
{
    FrameLoop::onFrameEnd.AddOnce(&FlushFrame);
    FrameLoop::onPause.AddOnce(&FlushAtPause);
    FrameLoop::onQuit.AddOnce(&Preferences::Flush);

    State& state = RawState();
    state = State{};
    // Set before the file is read, so a missing or unreadable one also counts as loaded and is not
    // tried again at each access.
    state.isLoaded = true;
    const std::string path = FilePath();
    std::error_code unknown;
    if (std::filesystem::exists(path, unknown) && !Read(path, state.values)) state.isUntouchable = !KeepAside(path);
}
