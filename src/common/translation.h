// Translates all texts that players see. A term is the key of a text in resources/Texts/. If a term has no translation,
// the result is the term itself.
//
//   Translation::Get("Common_Yes")                          "确定"
//   Translation::Get("Common_Level_FORMAT", level)          "12 级"
//   <Text term="Both" zh="{{Common_Yes}}/{{Common_No}}"/>    a text that contains other terms
#pragma once

#include "core/format.h"
#include "engine/localisation.h"

#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class Translation {
public:
    static constexpr std::string_view TERM_STRUCTURE = "{0}/{1}";

    // Texts mark line breaks with \n or <BR>. MultiLine keeps them, but only in the languages that UISettings lists. In
    // all other cases, blanks replace them.
    enum class MessageOption { SingleLine, MultiLine };
    enum class TermSearchOption { First, Last, Random };

    // The names of days and months, for dates and durations.
    struct Culture {
        static constexpr const char* CATEGORY = "Culture";
        std::string language;
        std::vector<const Localisation::Term*> dictionary;
    };

    // --- texts

    // Translates a term.
    static std::string Get(std::string_view term, MessageOption option = MessageOption::MultiLine);
    // Translates a term and replaces {0}, {1:N0} and so on by the arguments (see core/format.h).
    template <class First, class... Rest>
    static std::string Get(std::string_view term, MessageOption option, const First& first, const Rest&... rest)
    {
        const std::initializer_list<FormatArgument> arguments = {FormatArgument(first), FormatArgument(rest)...};
        return Fill(term, option, {arguments.begin(), arguments.size()});
    }
    template <class First, class... Rest>
    requires(!std::same_as<First, MessageOption>) static std::string
        Get(std::string_view term, const First& first, const Rest&... rest)
    {
        return Get(term, MessageOption::MultiLine, first, rest...);
    }
    // Returns the text exactly as it is written in the file.
    static std::string GetMessage(std::string_view term);
    static bool Exists(std::string_view term);
    // Replaces the terms within a text by their translations. If brackets don't match or terms contain each other, logs
    // a warning and returns the text unchanged.
    static std::string SubTranslation(std::string_view text);
    static std::string ApplyOption(std::string_view text, MessageOption option);
    // Applies grammar rules of the language. So far, only Korean has some (see core/korean_particles.h).
    static std::string GetLocalizedMessage(std::string_view text, std::string_view language);
    // Translates the names of days and months within a text.
    static std::string Replace(std::string_view text, const Culture& culture);

    // --- terms
    static std::string GetFormattedTerm(std::string_view term, std::string_view format);
    static std::string GetContextualTerm(std::string_view key, std::string_view context); // "key/context"
    static std::string GetTerm(std::string_view key, std::string_view context, std::string_view format);
    static const Localisation::Term* GetTermData(std::string_view term);
    // Returns all terms that begin with `term`, in one category or in all. `option` has no effect.
    static std::vector<std::string> SearchTerm(std::string_view term, TermSearchOption option,
                                               std::string_view category = {});
    // Returns the first, the last or a random term that begins with `term`. If `term` itself exists, or no other term
    // begins with it, returns `term`.
    static std::string SearchSingleTerm(std::string_view term, TermSearchOption option, std::string_view category = {});

    // Translates a text again that Get() has returned in another language. Returns other texts unchanged.
    static std::string Retranslate(const std::string& text);

    // --- languages. To change the player's language, call APP::SetLanguage(): it also saves it and updates the screen.
    static const std::string& language() { return Localisation::Language(); }
    static void SetLanguage(const std::string& language) { Localisation::SetLanguage(language); }
    static const std::vector<std::string>& languageList() { return Localisation::Languages(); }
    static int languageIndex();
    static void SetLanguageIndex(int index); // after the last language, begins again at the first
    static const std::string& nextLanguage();
    static const std::string& previousLanguage();
    static const Culture& culture() { return GetCulture(); }
    static const Culture& GetCulture();
    static void SetCulture(Culture culture);

private:
    static std::string Fill(std::string_view term, MessageOption option, std::span<const FormatArgument> arguments);
};

struct TranslationExtensions {
    // Translates `format` and then replaces each token in it by the translation of the value with the same index.
    static std::string Tokenize(std::string_view format, const std::vector<std::string>& tokens,
                                const std::vector<std::string>& values);
};
