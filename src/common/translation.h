// Every text that players see comes from here: a term becomes the current language's text, with the
// terms inside it, its line breaks and its arguments in place. A term without a translation shows itself.
//
//   Translation::Get("Common_Yes")                          "确定"
//   Translation::Get("Common_Level_FORMAT", level)          "12 级"
//   <Text term="Both" zh="{{Common_Yes}}/{{Common_No}}"/>    terms inside a text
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

    // What becomes of the line breaks that a text marks with \n or <BR>: blanks, or with MultiLine true
    // breaks in those languages that the interface settings name.
    enum class MessageOption { SingleLine, MultiLine };
    enum class TermSearchOption { First, Last, Random };

    // The words of written-out dates and durations.
    struct Culture {
        static constexpr const char* CATEGORY = "Culture";
        std::string language;
        std::vector<const Localisation::Term*> dictionary;
    };

    // --- texts
    static std::string Get(std::string_view term, MessageOption option = MessageOption::MultiLine);
    // Fills {0}, {1:N0} … (core/format.h).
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
    // The bare translation, as it is written.
    static std::string GetMessage(std::string_view term);
    static bool Exists(std::string_view term);
    // Puts the translations of the terms inside a text in their places. Brackets that don't match, or
    // terms that lead back to themselves, leave the text as it is, with a warning.
    static std::string SubTranslation(std::string_view text);
    static std::string ApplyOption(std::string_view text, MessageOption option);
    // In Korean the particles take the form that fits the syllable before them.
    static std::string GetLocalizedMessage(std::string_view text, std::string_view language);
    // Replaces every word of the culture that the text holds.
    static std::string Replace(std::string_view text, const Culture& culture);

    // --- terms
    static std::string GetFormattedTerm(std::string_view term, std::string_view format);
    static std::string GetContextualTerm(std::string_view key, std::string_view context); // "key/context"
    static std::string GetTerm(std::string_view key, std::string_view context, std::string_view format);
    static const Localisation::Term* GetTermData(std::string_view term);
    // The terms of a category, or of all, that begin with `term`.
    static std::vector<std::string> SearchTerm(std::string_view term, TermSearchOption option,
                                               std::string_view category = {});
    // One of them; `term` itself when it exists, or nothing begins with it.
    static std::string SearchSingleTerm(std::string_view term, TermSearchOption option, std::string_view category = {});

    // The same in the current language, for a text that Get has made in another; any other stays as it is.
    static std::string Again(const std::string& text);

    // --- languages. The player changes his with APP::SetLanguage, which also keeps it and tells everybody.
    static const std::string& language() { return Localisation::Language(); }
    static void SetLanguage(const std::string& language) { Localisation::SetLanguage(language); }
    static const std::vector<std::string>& languageList() { return Localisation::Languages(); }
    static int languageIndex();
    static void SetLanguageIndex(int index); // round and round
    static const std::string& nextLanguage();
    static const std::string& previousLanguage();
    static const Culture& culture() { return GetCulture(); }
    static const Culture& GetCulture();
    static void SetCulture(Culture culture);

private:
    static std::string Fill(std::string_view term, MessageOption option, std::span<const FormatArgument> arguments);
};

struct TranslationExtensions {
    // The translation of `format` in which each token gives way to the translation of its value.
    static std::string Tokenize(std::string_view format, const std::vector<std::string>& tokens,
                                const std::vector<std::string>& values);
};
