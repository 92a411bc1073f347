/*
 * Converts between JSON texts and strings through values of the nlohmann library. Parse() turns
 * every failure into null, so the readers reject bad input just by checking the type. The `Json`
 * parameter decides the order of members: nlohmann::json sorts them by name, ordered_json keeps
 * them as they come.
 */
#include "engine/json.h"

#include <nlohmann/json.hpp>

// Returns the JSON value null if the text isn't valid JSON or is nested too deeply.
template <class Json>
static Json Parse(std::string_view text)
{
    // The library converts a value to text recursively, so more levels could overflow the stack.
    constexpr int deepest = 100;
    bool isTooDeep = false;
    // Returning false drops a part of the value. The flag stays set, so all that follows the first
    // part that is too deep is dropped too.
    const auto isWanted = [&](int depth, auto, const auto&) { return !(isTooDeep |= depth > deepest); };
    Json json = Json::parse(text, isWanted, false);
    return isTooDeep || json.is_discarded() ? Json() : json;
}

template <class Json>
static std::string ToText(const Json& value)
{
    // dump() would put a string in quotes. Other values become JSON text: 1.50 gives 1.5, and null
    // gives the word null.
    return value.is_string() ? value.template get<std::string>() : value.dump();
}

template <class Json, class Members>
static std::optional<Members> ReadMembers(std::string_view text)
{
    const Json json = Parse<Json>(text);
    if (!json.is_object()) return std::nullopt;
    Members members;
    for (const auto& [name, value] : json.items()) members.insert(members.end(), {name, ToText(value)});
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

std::vector<std::string> ReadJsonList(std::string_view text)
{
    std::vector<std::string> list;
    const auto json = Parse<nlohmann::json>(text);
    if (json.is_array())
        for (const auto& element : json) list.push_back(ToText(element));
    return list;
}

template <class Json, class Members>
static std::string WriteMembers(const Members& members)
{
    // Without this, an empty list of members would be written as null instead of {}.
    Json json = Json::object();
    for (const auto& [name, value] : members) json.emplace(name, value);
    // Writes a single line. Bytes that aren't valid UTF-8 are replaced, where the default handler
    // would throw an exception.
    return json.dump(-1, ' ', false, Json::error_handler_t::replace);
}

std::string WriteJsonObject(const std::vector<std::pair<std::string, int>>& members)
{
    return WriteMembers<nlohmann::ordered_json>(members);
}

std::string WriteJsonObject(const std::map<std::string, std::string>& members)
{
    return WriteMembers<nlohmann::json>(members);
}
