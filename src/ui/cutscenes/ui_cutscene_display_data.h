// Replaces tokens in the texts of cutscenes: "{Account.Nickname}" becomes the player's name.
#pragma once

#include <string>
#include <utility>
#include <vector>

class UICutsceneDisplayData {
public:
    // Each token, with a function that returns its replacement.
    std::vector<std::pair<std::string, std::string (*)()>> property;

    // Returns the player's name. Set by the application.
    static inline std::string (*Nickname)() = [] { return std::string(); };

    UICutsceneDisplayData();

    // Translates a term or text and replaces its tokens.
    std::string Tokenize(const std::string& format) const;
};
