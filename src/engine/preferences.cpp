#include "engine/preferences.h"

#include "engine/application.h"
#include "engine/frame_loop.h"
#include "engine/record_store.h"
#include "engine/save_package.h"

#include <charconv>
#include <map>
#include <memory>
#include <variant>

namespace {
using Value = std::variant<int, float, std::string>;

const std::string file = "Preferences";

struct State {
    std::map<std::string, Value> values;
    std::unique_ptr<RecordStore> store;
};

State& RawState()
{
    static State state;
    return state;
}

State& LoadedState()
{
    if (!RawState().store) Preferences::Load();
    return RawState();
}

// The first character of a record is a letter for the type of the value: int, float or text.
constexpr std::string_view kinds = "ift";

std::string ToRecord(const Value& value)
{
    std::string record(1, kinds[value.index()]);
    std::visit(
        [&](const auto& content) {
            if constexpr (requires { record += content.c_str(); }) {
                record += content;
            } else {
                char digits[32];
                record.append(digits, std::to_chars(digits, digits + sizeof digits, content).ptr);
            }
        },
        value);
    return record;
}

template <class Number>
Value ReadNumber(std::string_view text)
{
    Number number{};
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

Value FromRecord(std::string_view record)
{
    const auto text = record.substr(std::min<std::size_t>(1, record.size()));
    if (record.starts_with('i')) return ReadNumber<int>(text);
    if (record.starts_with('f')) return ReadNumber<float>(text);
    return std::string(text);
}

void Set(const std::string& key, Value value)
{
    State& state = LoadedState();
    const auto [found, isNew] = state.values.try_emplace(key, value);
    if (!isNew && found->second == value) return;
    state.store->Save(file, key, ToRecord(value));
    found->second = std::move(value);
}

template <class T>
T Read(const std::string& key, const T& otherwise)
{
    const auto& values = LoadedState().values;
    const auto found = values.find(key);
    const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
    return value ? *value : otherwise;
}

// Writes the saves before the preferences. If the game is killed in between, a free gift may be in the save while the
// preferences don't count it yet. The player can then take it twice, but never loses it.
void FlushFrame()
{
    SavePackage::CommitFrame();
    if (RawState().store) RawState().store->Write(true);
}

void FlushAtPause(bool)
{
    Preferences::Flush();
}
}

int Preferences::Int(const std::string& key, int otherwise)
{
    return Read(key, otherwise);
}

float Preferences::Float(const std::string& key, float otherwise)
{
    return Read(key, otherwise);
}

std::string Preferences::Text(const std::string& key, const std::string& otherwise)
{
    return Read(key, otherwise);
}

bool Preferences::Has(const std::string& key)
{
    return LoadedState().values.contains(key);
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
    state.values.erase(key);
    state.store->Delete(file, key);
}

bool Preferences::isLockedByOther()
{
    return LoadedState().store->isLockedByOther();
}

bool Preferences::isFailing()
{
    return LoadedState().store->isFailing();
}

void Preferences::Flush()
{
    if (RawState().store) RawState().store->Write();
}

void Preferences::Sync()
{
    Flush();
    if (RawState().store) RawState().store->Sync();
}

void Preferences::Load()
{
    FrameLoop::onFrameEnd.AddOnce(&FlushFrame);
    FrameLoop::onPause.AddOnce(&FlushAtPause);
    FrameLoop::onQuit.AddOnce(&Preferences::Sync);

    State& state = RawState();
    state = State{}; // closes the database before it's opened again
    // Without the reservation, two games that start at the same moment would both create the database.
    state.store = std::make_unique<RecordStore>("preferences.db", 0, !Application::ReserveDataFolder());
    for (const std::string& key : state.store->Tags(file))
        state.values[key] = FromRecord(*state.store->Load(file, key));
}
