/*
 * Reads a JSON object as names with values in text form, and writes one from names and integers.
 * Both readers share ReadMembers: the map sorts by name, the vector keeps the order of the text.
 */
#include "platform/json.h"

#include <nlohmann/json.hpp>

template <class Json, class Members>
static std::optional<Members> ReadMembers(std::string_view text)
{
    // Writing a value back takes some stack for each level.
    constexpr int deepest = 100;
    bool isTooDeep = false;
    // Once set, the flag stays, and whatever is parsed afterwards is dropped.
    const auto isWanted = [&](int depth, auto, const auto&) { return !(isTooDeep |= depth > deepest); };
    // With false, a malformed text throws nothing but gives a discarded value, which isn't an
    // object.
    const auto json = Json::parse(text, isWanted, false);
    if (isTooDeep || !json.is_object()) return std::nullopt;
    Members members;
    for (const auto& [name, value] : json.items())
        members.insert(members.end(), {name, value.is_string() ? value.template get<std::string>() : value.dump()});
    return members;
}

std::optional<std::map<std::string, std::string>> ReadJsonObject(std::string_view text)
{
    return ReadMembers<nlohmann::json, std::map<std::string, std::string>>(text);
}

std::optional<std::vector<std::pair<std::string, std::string>>> ReadJsonMembers(std::string_view text)
{
    return ReadMembers<nlohmann::ordered_json, std::vector<std::pair<std::string, std::string>>>(text);
}

std::string WriteJsonObject(const std::vector<std::pair<std::string, int>>& members)
{
    nlohmann::ordered_json json = nlohmann::ordered_json::object();
    // A repeated name keeps its first number.
    for (const auto& [name, number] : members) json.emplace(name, number);
    // Invalid UTF-8 in a name is replaced instead of throwing.
    return json.dump(-1, ' ', false, nlohmann::ordered_json::error_handler_t::replace);
}
