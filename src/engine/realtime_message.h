// A message between a RealtimePeer and a RealtimeServer: the code of an operation, and values that are numbers or
// texts. Each value has a code, too, which says what it means.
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
