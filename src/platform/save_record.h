// One saved value as bytes and back. A class is written field by field in the order of its FIELDS list,
// without names: that list is the save format, so change it only where old saves may be lost.
//
//   SavePackage::Save("Default/Item.txt", "Aldra_1f3c", ToRecord(snapshot));
//   if (!FromRecord(*SavePackage::Load(file, tag), snapshot)) ...   // of another layout, or damaged
//
// Kinds of values: texts, flags, integers, floating-point numbers, points in time, enumerations, and
// classes, arrays and ordered maps of them.
#pragma once

#include "platform/enum.h"
#include "platform/fields.h"
#include "platform/game_time.h"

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
    void WriteCount(std::size_t count); // before the elements of an array or map
};

// Each read answers false, and leaves the value alone, when the bytes don't hold its kind here.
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
bool ReadRecordValue(RecordReader& reader, T& value)
{
    if constexpr (NamedEnum<T>) {
        int number = 0;
        if (!reader.ReadEnum(number)) return false;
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
        bool isRead = true;
        ForEachField(value, [&](const char*, auto& field) { isRead = isRead && ReadRecordValue(reader, field); });
        return isRead;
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
std::string ToRecord(const T& value)
{
    RecordWriter writer;
    writer.bytes.reserve(256); // most records fit
    WriteRecordValue(writer, value);
    return std::move(writer.bytes);
}

// False when the record was written from another list of fields or is damaged; the value is then half read.
template <class T>
bool FromRecord(std::string_view record, T& value)
{
    RecordReader reader(record);
    return ReadRecordValue(reader, value) && reader.isAtEnd();
}
