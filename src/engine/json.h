// Reads and writes small JSON texts, such as answers of web services.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Returns the members of a JSON object by name. All values become strings: both "1.5" and 1.5 are returned as "1.5".
// Returns `nullopt` if the text isn't a JSON object or is nested more than 100 levels deep.
std::optional<std::map<std::string, std::string>> ReadJsonObject(std::string_view text);
// Returns the members like ReadJsonObject(), but in the order of the text.
std::optional<std::vector<std::pair<std::string, std::string>>> ReadJsonMembers(std::string_view text);

// Returns the elements of a JSON array as strings, or an empty list if the text isn't a JSON array.
std::vector<std::string> ReadJsonList(std::string_view text);

// Return a JSON object with these members. Of several members with the same name only the first is written.
std::string WriteJsonObject(const std::vector<std::pair<std::string, int>>& members); // keeps the order
std::string WriteJsonObject(const std::map<std::string, std::string>& members);
