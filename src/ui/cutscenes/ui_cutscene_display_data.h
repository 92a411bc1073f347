// What the texts of cutscenes may say of the player: "{Account.Nickname}" becomes his name.
#pragma once

#include <string>
#include <utility>
#include <vector>

class UICutsceneDisplayData {
public:
    std::vector<std::pair<std::string, std::string (*)()>> property; // a token, and what stands in its place

    // What the account knows.
    static inline std::string (*Nickname)() = [] { return std::string(); };

    UICutsceneDisplayData();

    // The translation of a term or text, with its tokens replaced.
    std::string Tokenize(const std::string& format) const;
};
