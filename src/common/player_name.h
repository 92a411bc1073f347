// The names that players choose for themselves.
#pragma once

#include <string>
#include <string_view>

// Returns the name as the game stores it: without invisible characters, and without spaces at its ends. The result is
// empty if nothing visible was typed.
std::string ToPlayerName(std::string_view typed);
