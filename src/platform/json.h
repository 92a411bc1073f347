// Reads small JSON texts that come from elsewhere.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

// The members of a JSON object with their values as text, "1.5" and 1.5 alike. None when the text is
// no JSON or no object, or nested beyond all sense.
std::optional<std::map<std::string, std::string>> ReadJsonObject(std::string_view text);
