// The texts of the game in all languages, from resources/Texts/*.xml. Code and templates refer to a text by its term:
//
//   <Texts category="Culture"><Text term="Common_Yes" zh="确定" en="Yes"/></Texts>
//
// An empty translation counts as missing.
#pragma once

#include <string>
#include <vector>

class Localisation {
public:
    struct Term {
        std::string name, category;
        std::vector<std::string> translations; // in the order of Languages()
    };

    // Returns "Chinese (Simplified)" and "English".
    static const std::vector<std::string>& Languages();
    static const std::string& Language();
    // Does nothing if Languages() doesn't contain this language.
    static void SetLanguage(const std::string& language);

    // Sets `text` to the translation into the current language. Returns false and leaves `text` unchanged if there is
    // none.
    static bool Find(const std::string& term, std::string& text);
    // Returns the text to show for a term: its translation, or the term itself if it has none.
    static std::string Display(const std::string& term);
    // If set, Display() calls this instead. The game's version also fills in line breaks and terms inside the text.
    static inline std::string (*displayOfGame)(const std::string& term) = nullptr;

    static const Term* FindTerm(const std::string& term);
    // Returns the names of all terms of a category, or of all categories, in the order of the files.
    static std::vector<std::string> TermNames(const std::string& category = {});
};
