// Constants that everybody shares, new identifiers and time stamps.
#pragma once

#include <string>
#include <string_view>

struct Env {
    static constexpr const char* version = "0.1"; // of the game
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
    // How translated texts write a line break.
    static constexpr std::string_view NEW_LINE_ESCAPED = "\\n";
    static constexpr std::string_view NEW_LINE_ESCAPED_BR = "<BR>";
    static constexpr std::string_view NEW_LINE = "\n";
};

struct Get {
    // A new random identifier, such as "3f0c9a1e-…": 36 characters.
    static std::string GUID();
    // Milliseconds since 1970-01-01 UTC, with their fraction.
    static double timestamp();
};
