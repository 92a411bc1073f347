// The terms of all texts with their translations, read from resources/Texts/*.xml:
//   <Texts category="Culture"><Text term="Common_Yes" zh="确定" en="Yes"/></Texts>
// A translation that is missing or empty is none. The log names each mistake by file and line.
#pragma once

#include <string>
#include <vector>

class Localisation {
public:
    struct Term {
        std::string name, category;
        std::vector<std::string> translations; // in the order of Languages
    };

    // "Chinese (Simplified)" and "English".
    static const std::vector<std::string>& Languages();
    static const std::string& Language();
    // An unknown language changes nothing.
    static void SetLanguage(const std::string& language);

    // The translation into the current language; false, and `text` untouched, when there is none.
    static bool Find(const std::string& term, std::string& text);
    // The text to show for a term: its translation, or the term itself when there is none.
    static std::string Display(const std::string& term);
    // What else the game makes of it, such as line breaks and terms inside the text.
    static inline std::string (*displayOfGame)(const std::string& term) = nullptr;

    static const Term* FindTerm(const std::string& term);
    // Of one category, or with an empty one all, in the order of the files.
    static std::vector<std::string> TermNames(const std::string& category = {});
};
