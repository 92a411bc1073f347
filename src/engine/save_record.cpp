// The format of a record: for each value a letter for its type, then the value itself, lowest byte first. The letters
// reveal a record whose fields aren't the expected ones.
#include "engine/save_record.h"

#include <bit>
#include <cstring>

// Numbers are copied just as they lie in memory. On a machine with another byte order the saves
// would not match the format, so the build fails there.
static_assert(std::endian::native == std::endian::little);

namespace {
// The size of T decides the length of the field, so callers pass types of fixed width. The int32
// value 5 with the letter 'i' becomes five bytes: 'i', 5, 0, 0, 0.
template <class T>
void Append(std::string& bytes, char kind, T value)
{
    char field[1 + sizeof value];
    field[0] = kind;
    std::memcpy(field + 1, &value, sizeof value);
    bytes.append(field, sizeof field);
}
}

void RecordWriter::Write(const std::string& value)
{
    // The length comes first, so the text may contain any bytes, even zeros. "Hi" takes 1 + 4 + 2
    // = 7 bytes.
    Append(bytes, 't', static_cast<std::uint32_t>(value.size()));
    bytes += value;
}

void RecordWriter::Write(bool value)
{
    Append(bytes, 'b', static_cast<std::uint8_t>(value));
}

void RecordWriter::Write(std::int32_t value)
{
    Append(bytes, 'i', value);
}

void RecordWriter::Write(std::int64_t value)
{
    Append(bytes, 'l', value);
}

void RecordWriter::Write(std::uint64_t value)
{
    Append(bytes, 'u', value);
}

void RecordWriter::Write(float value)
{
    Append(bytes, 'f', value);
}

void RecordWriter::Write(double value)
{
    Append(bytes, 'd', value);
}

void RecordWriter::Write(const DateTime& value)
{
    Append(bytes, 'T', WallClock::ToTicks(value));
}

void RecordWriter::WriteEnum(int value)
{
    Append(bytes, 'e', value);
}

void RecordWriter::WriteCount(std::size_t count)
{
    Append(bytes, 'n', static_cast<std::uint32_t>(count));
}

void RecordWriter::WriteFieldCount(std::size_t count)
{
    Append(bytes, 'c', static_cast<std::uint16_t>(count));
}

template <class T>
bool RecordReader::ReadNumber(char kind, T& value)
{
    // The size is checked first, so rest[0] isn't touched at the end of the record. On failure
    // nothing is consumed. The copy below also works for numbers at unaligned addresses.
    if (rest.size() < 1 + sizeof value || rest[0] != kind) return false;
    std::memcpy(&value, rest.data() + 1, sizeof value);
    rest.remove_prefix(1 + sizeof value);
    return true;
}

bool RecordReader::Read(std::string& value)
{
    std::uint32_t size = 0;
    // A damaged length fails here instead of reading past the end. The length itself has been
    // consumed by then, so the caller must give up on the record.
    if (!ReadNumber('t', size) || rest.size() < size) return false;
    value = rest.substr(0, size);
    rest.remove_prefix(size);
    return true;
}

bool RecordReader::Read(bool& value)
{
    std::uint8_t byte = 0;
    if (!ReadNumber('b', byte)) return false;
    value = byte != 0;
    return true;
}

bool RecordReader::Read(std::int32_t& value)
{
    return ReadNumber('i', value);
}

bool RecordReader::Read(std::int64_t& value)
{
    return ReadNumber('l', value);
}

bool RecordReader::Read(std::uint64_t& value)
{
    return ReadNumber('u', value);
}

bool RecordReader::Read(float& value)
{
    return ReadNumber('f', value);
}

bool RecordReader::Read(double& value)
{
    return ReadNumber('d', value);
}

bool RecordReader::Read(DateTime& value)
{
    std::int64_t ticks = 0;
    if (!ReadNumber('T', ticks)) return false;
    value = WallClock::FromTicks(ticks);
    return true;
}

bool RecordReader::ReadEnum(int& value)
{
    return ReadNumber('e', value);
}

bool RecordReader::ReadCount(std::size_t& count)
{
    std::uint32_t number = 0;
    // Each element takes at least one byte. So a count above the number of remaining bytes is damaged, and would create
    // countless elements.
    if (!ReadNumber('n', number) || number > rest.size()) return false;
    count = number;
    return true;
}

bool RecordReader::ReadFieldCount(std::size_t& count)
{
    std::uint16_t number = 0;
    // This count needs no limit, because ReadRecordFields() goes through the fields of the class,
    // not up to this number. With 3 saved fields and a class of 5, the last two keep their values;
    // with 7 saved fields, reading fails.
    if (!ReadNumber('c', number)) return false;
    count = number;
    return true;
}
