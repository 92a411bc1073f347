// Serialization: converts values to the bytes of a saved record and back. The fields of a class are written in the
// order of its FIELDS, without their names. So add new fields only at the end of that list: when an old save is loaded,
// they keep their default values. After any other change, players' saves can't be read. Enumerations are written as
// numbers, so they may only grow at the end, too.
//
//   SavePackage::Save("Default/Unit.txt", "Aldra_1f3c", ToRecord(snapshot));
//   if (!FromRecord(*SavePackage::Load(file, tag), snapshot)) ...   // damaged, or saved with other fields
//
// Supported types are texts, bool, integers, floating-point numbers, DateTime and enumerations, and also classes,
// vectors and ordered maps that consist of these.
#pragma once

#include "engine/enum.h"
#include "engine/fields.h"
#include "engine/game_time.h"

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class RecordWriter {
public:
    std::string bytes;

    void Write(const std::string& value);
    void Write(bool value);
    void Write(std::int32_t value);
    void Write(std::int64_t value);
    void Write(std::uint64_t value);
    void Write(float value);
    void Write(double value);
    void Write(const DateTime& value);
    void WriteEnum(int value);
    void WriteCount(std::size_t count);      // before the elements of an array or map
    void WriteFieldCount(std::size_t count); // before the fields of a class
};

// Each function reads the next value of a record. If the record has a value of another type there, the function returns
// false and leaves its argument unchanged.
class RecordReader {
public:
    explicit RecordReader(std::string_view bytes) : rest(bytes) {}

    bool Read(std::string& value);
    bool Read(bool& value);
    bool Read(std::int32_t& value);
    bool Read(std::int64_t& value);
    bool Read(std::uint64_t& value);
    bool Read(float& value);
    bool Read(double& value);
    bool Read(DateTime& value);
    bool ReadEnum(int& value);
    bool ReadCount(std::size_t& count);
    bool ReadFieldCount(std::size_t& count);
    bool isAtEnd() const { return rest.empty(); }

private:
    template <class T>
    bool ReadNumber(char kind, T& value);

    std::string_view rest;
};

template <class Map>
concept RecordMap = requires(Map& map, typename Map::Entry& entry)
{
    map.Add(entry.first, entry.second);
};

template <class T>
void WriteRecordValue(RecordWriter& writer, const T& value)
{
    if constexpr (NamedEnum<T>) {
        writer.WriteEnum(static_cast<int>(value));
    } else if constexpr (RecordMap<T>) {
        writer.WriteCount(value.size());
        for (const auto& [key, element] : value) {
            WriteRecordValue(writer, key);
            WriteRecordValue(writer, element);
        }
    } else if constexpr (requires { value.VisitFields([](const char*, auto) {}); }) {
        std::size_t count = 0;
        ForEachField(value, [&](auto&&...) { ++count; });
        writer.WriteFieldCount(count);
        ForEachField(value, [&](const char*, const auto& field) { WriteRecordValue(writer, field); });
    } else {
        writer.Write(value);
    }
}

template <class T>
void WriteRecordValue(RecordWriter& writer, const std::vector<T>& value)
{
    writer.WriteCount(value.size());
    for (const T& element : value) WriteRecordValue(writer, element);
}

template <class T>
bool ReadRecordValue(RecordReader& reader, std::vector<T>& value);
template <class T>
bool ReadRecordFields(RecordReader& reader, T& value);

template <class T>
bool ReadRecordValue(RecordReader& reader, T& value)
{
    if constexpr (NamedEnum<T>) {
        int number = 0;
        if (!reader.ReadEnum(number) || EnumName(static_cast<T>(number)).empty()) return false;
        value = static_cast<T>(number);
        return true;
    } else if constexpr (RecordMap<T>) {
        std::size_t count = 0;
        if (!reader.ReadCount(count)) return false;
        T map;
        for (; count > 0; --count) {
            std::remove_const_t<typename T::Entry::first_type> key{};
            typename T::Entry::second_type element{};
            if (!ReadRecordValue(reader, key) || !ReadRecordValue(reader, element) || map.Contains(key)) return false;
            map.Add(std::move(key), std::move(element));
        }
        value = std::move(map);
        return true;
    } else if constexpr (requires { value.VisitFields([](const char*, auto) {}); }) {
        return ReadRecordFields(reader, value);
    } else {
        return reader.Read(value);
    }
}

template <class T>
bool ReadRecordValue(RecordReader& reader, std::vector<T>& value)
{
    std::size_t count = 0;
    if (!reader.ReadCount(count)) return false;
    std::vector<T> list;
    for (; count > 0; --count) {
        T element{};
        if (!ReadRecordValue(reader, element)) return false;
        list.push_back(std::move(element));
    }
    value = std::move(list);
    return true;
}

template <class T>
bool ReadRecordFields(RecordReader& reader, T& value)
{
    std::size_t saved = 0, place = 0;
    bool isRead = reader.ReadFieldCount(saved);
    ForEachField(value, [&](const char*, auto& field) {
        isRead = isRead && (place >= saved || ReadRecordValue(reader, field));
        ++place;
    });
    return isRead && saved <= place;
}

template <class T>
std::string ToRecord(const T& value)
{
    RecordWriter writer;
    writer.bytes.reserve(256); // enough for most records
    WriteRecordValue(writer, value);
    return std::move(writer.bytes);
}

// Reads a value from a whole record. Returns false if the record is damaged or was written with other or more fields.
// Then some fields of `value` may already have changed.
template <class T>
bool FromRecord(std::string_view record, T& value)
{
    RecordReader reader(record);
    return ReadRecordValue(reader, value) && reader.isAtEnd();
}
