// A message between a RealtimePeer and a RealtimeServer. It consists of a number for the operation, and of values, each
// of which also has a number.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <variant>

using RealtimeValues = std::map<std::uint8_t, std::variant<std::int32_t, std::string>>;

struct RealtimeMessage {
    std::uint8_t operation = 0;
    RealtimeValues values;

    std::string ToBytes() const;
    // Returns `nullopt` if the bytes aren't a complete message or a text isn't valid UTF-8. Anybody can send such
    // bytes.
    static std::optional<RealtimeMessage> FromBytes(std::string_view bytes);
};
