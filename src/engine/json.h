// Small JSON texts that come from elsewhere or go there.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// The members of a JSON object with their values as text, "1.5" and 1.5 alike. None when the text is
// no JSON or no object, or nested beyond all sense.
std::optional<std::map<std::string, std::string>> ReadJsonObject(std::string_view text);
// The same in the order in which the text has them.
std::optional<std::vector<std::pair<std::string, std::string>>> ReadJsonMembers(std::string_view text);

// The elements of a JSON array as text; none when the text is something else.
std::vector<std::string> ReadJsonList(std::string_view text);

// An object of these names and values. Each name may come once.
std::string WriteJsonObject(const std::vector<std::pair<std::string, int>>& members); // in this order
std::string WriteJsonObject(const std::map<std::string, std::string>& members);
