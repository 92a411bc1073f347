// Shared constants, and functions for new identifiers and time stamps.
#pragma once

#include <string>
#include <string_view>

struct Env {
    static constexpr const char* version = "0.1"; // of the game
    // In tables, these four words (even "All") mean that there is no value. See StringValidationExtension.
    static constexpr std::string_view STRING_KEYWORD_ALL = "All";
    static constexpr std::string_view STRING_KEYWORD_NULL = "Null";
    static constexpr std::string_view STRING_KEYWORD_NONE = "None";
    static constexpr std::string_view STRING_KEYWORD_EMPTY = "Empty";
    static constexpr char ARRAY_CHAR_DELIMITER = ',';
    static constexpr std::string_view ARRAY_STRING_DELIMITER = ",";
    static constexpr std::string_view STRING_REPEAT_STRUCTURE = "{0}{1}";
    static constexpr int REALTIME_ORIGIN_YEAR = 1970, REALTIME_ORIGIN_MONTH = 1, REALTIME_ORIGIN_DAY = 1;
    static constexpr int GAMETIME_HOURS_PER_GLOBAL_TICK = 5;
    static constexpr int GAMETIME_ORIGIN_YEAR = 1970, GAMETIME_ORIGIN_MONTH = 1, GAMETIME_ORIGIN_DAY = 1;
    static constexpr std::string_view DIFF_SIGN_PLUS = "+";
    static constexpr std::string_view DIFF_SIGN_MINUS = "-";
    static constexpr std::string_view DIFF_SIGN_UPWARD = "", DIFF_SIGN_DOWNWARD = "", DIFF_SIGN_PARALLEL = "";
    // Translated texts write a line break in either of these ways.
    static constexpr std::string_view NEW_LINE_ESCAPED = "\\n";
    static constexpr std::string_view NEW_LINE_ESCAPED_BR = "<BR>";
    static constexpr std::string_view NEW_LINE = "\n";
};

struct Get {
    // Returns a new random identifier of 36 characters, such as "3f0c9a1e-…".
    static std::string GUID();
    // Returns the milliseconds since 1970-01-01 UTC, including fractions.
    static double timestamp();
};
