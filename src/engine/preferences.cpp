#include "engine/preferences.h"

#include "engine/application.h"
#include "engine/frame_loop.h"
#include "engine/record_store.h"
#include "engine/save_package.h"

#include <charconv>
#include <memory>
#include <optional>
#include <string_view>

namespace {
const std::string file = "Preferences";

std::unique_ptr<RecordStore>& OpenStore()
{
    static std::unique_ptr<RecordStore> store;
    return store;
}

RecordStore& Store()
{
    if (!OpenStore()) Preferences::Load();
    return *OpenStore();
}

// The first character of a record is its type.
constexpr char intType = 'i', floatType = 'f', textType = 't';

// Returns the record of a value without its type, or `nullopt` if there is none of this type.
std::optional<std::string_view> Read(const std::string& key, char type)
{
    const std::string* record = Store().Load(file, key);
    if (!record || !record->starts_with(type)) return std::nullopt;
    return std::string_view(*record).substr(1);
}

template <class Number>
Number ReadNumber(const std::string& key, char type, Number otherwise)
{
    const auto text = Read(key, type);
    if (!text) return otherwise;
    Number number{};
    std::from_chars(text->data(), text->data() + text->size(), number);
    return number;
}

void Write(const std::string& key, char type, std::string_view value)
{
    if (Read(key, type) != value) Store().Save(file, key, type + std::string(value));
}

template <class Number>
void WriteNumber(const std::string& key, char type, Number value)
{
    char digits[32];
    Write(key, type, {digits, std::to_chars(digits, digits + sizeof digits, value).ptr});
}

// Writes the saves before the preferences. If the game is killed in between, a free gift may be in the save while the
// preferences don't count it yet. The player can then take it twice, but never loses it.
void FlushFrame()
{
    SavePackage::CommitFrame();
    if (OpenStore()) OpenStore()->Write(true);
}

void FlushAtPause(bool)
{
    Preferences::Flush();
}
}

int Preferences::Int(const std::string& key, int otherwise)
{
    return ReadNumber(key, intType, otherwise);
}

float Preferences::Float(const std::string& key, float otherwise)
{
    return ReadNumber(key, floatType, otherwise);
}

std::string Preferences::Text(const std::string& key, const std::string& otherwise)
{
    return std::string(Read(key, textType).value_or(otherwise));
}

bool Preferences::Has(const std::string& key)
{
    return Store().Load(file, key);
}

void Preferences::SetInt(const std::string& key, int value)
{
    WriteNumber(key, intType, value);
}

void Preferences::SetFloat(const std::string& key, float value)
{
    WriteNumber(key, floatType, value);
}

void Preferences::SetText(const std::string& key, const std::string& value)
{
    Write(key, textType, value);
}

void Preferences::Remove(const std::string& key)
{
    Store().Delete(file, key);
}

bool Preferences::isLockedByOther()
{
    return Store().isLockedByOther();
}

bool Preferences::isFailing()
{
    return Store().isFailing();
}

void Preferences::Flush()
{
    if (OpenStore()) OpenStore()->Write();
}

void Preferences::Sync()
{
    Flush();
    if (OpenStore()) OpenStore()->Sync();
}

void Preferences::Load()
{
    FrameLoop::onFrameEnd.AddOnce(&FlushFrame);
    FrameLoop::onPause.AddOnce(&FlushAtPause);
    FrameLoop::onQuit.AddOnce(&Preferences::Sync);

    OpenStore().reset(); // closes the database before it's opened again
    // Without the reservation, two games that start at the same moment would both create the database.
    OpenStore() = std::make_unique<RecordStore>("preferences.db", 0, !Application::ReserveDataFolder());
}
