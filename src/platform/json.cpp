#include "platform/json.h"

#include <nlohmann/json.hpp>

std::optional<std::map<std::string, std::string>> ReadJsonObject(std::string_view text)
{
    // Writing a value back takes some stack for each level.
    constexpr int deepest = 100;
    bool isTooDeep = false;
    const auto isWanted = [&](int depth, auto, const auto&) { return !(isTooDeep |= depth > deepest); };
    const auto json = nlohmann::json::parse(text, isWanted, false);
    if (isTooDeep || !json.is_object()) return std::nullopt;
    std::map<std::string, std::string> members;
    for (const auto& [name, value] : json.items())
        members[name] = value.is_string() ? value.get<std::string>() : value.dump();
    return members;
}
