#include "platform/json.h"

#include <nlohmann/json.hpp>

std::optional<std::map<std::string, std::string>> ReadJsonObject(std::string_view text)
{
    const auto json = nlohmann::json::parse(text, nullptr, false);
    if (!json.is_object()) return std::nullopt;
    std::map<std::string, std::string> members;
    for (const auto& [name, value] : json.items())
        members[name] = value.is_string() ? value.get<std::string>() : value.dump();
    return members;
}
