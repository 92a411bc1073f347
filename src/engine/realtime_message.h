// What two ends of a realtime connection tell each other: one operation, with values by one-byte codes.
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
    // None unless every byte makes sense and every text is sound UTF-8: what comes in is a stranger's.
    static std::optional<RealtimeMessage> FromBytes(std::string_view bytes);
};
