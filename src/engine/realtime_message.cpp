#include "engine/realtime_message.h"

#include "engine/utf8.h"

// The format of a message: one byte for the operation, then the values. Each value has a byte for its code, a letter
// for its type, and a number of four bytes, lowest byte first. For a text, this number is the length, and the text
// follows.
static constexpr char numberKind = 'i', textKind = 't';

static void AppendNumber(std::string& bytes, std::uint32_t number)
{
    for (int shift = 0; shift < 32; shift += 8) bytes += static_cast<char>(number >> shift & 0xff);
}

static std::uint32_t NumberAt(std::string_view bytes)
{
    std::uint32_t number = 0;
    for (int i = 0; i < 4; ++i) number |= static_cast<std::uint32_t>(static_cast<unsigned char>(bytes[i])) << 8 * i;
    return number;
}

std::string RealtimeMessage::ToBytes() const
{
    std::string bytes(1, static_cast<char>(operation));
    for (const auto& [code, value] : values) {
        const auto* text = std::get_if<std::string>(&value);
        bytes += static_cast<char>(code);
        bytes += text ? textKind : numberKind;
        AppendNumber(bytes, static_cast<std::uint32_t>(text ? text->size() : std::get<std::int32_t>(value)));
        if (text) bytes += *text;
    }
    return bytes;
}

std::optional<RealtimeMessage> RealtimeMessage::FromBytes(std::string_view bytes)
{
    constexpr std::size_t valueSize = 6;
    if (bytes.empty()) return std::nullopt;
    RealtimeMessage message{static_cast<std::uint8_t>(bytes.front()), {}};
    bytes.remove_prefix(1);
    while (!bytes.empty()) {
        if (bytes.size() < valueSize) return std::nullopt;
        const auto code = static_cast<std::uint8_t>(bytes[0]);
        const char kind = bytes[1];
        const std::uint32_t number = NumberAt(bytes.substr(2));
        bytes.remove_prefix(valueSize);
        if (kind == numberKind) {
            message.values[code] = static_cast<std::int32_t>(number);
            continue;
        }
        if (kind != textKind || number > bytes.size()) return std::nullopt;
        const std::string_view text = bytes.substr(0, number);
        if (FindBrokenByte(text) != std::string_view::npos) return std::nullopt;
        message.values[code] = std::string(text);
        bytes.remove_prefix(number);
    }
    return message;
}
