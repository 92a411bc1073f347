/*
 * Turns a term into the text to display in a fixed sequence: look up its message, resolve
 * bracketed terms, settle line breaks, insert arguments and fit the grammar of the language. Fill
 * runs this sequence and passes the result to Remember, whose entries let Retranslate repeat it
 * after a change of language. Terms within a text go back through Get, so the calls recurse, and a
 * depth counter shared by them ends the recursion. Other functions search term names, step through
 * the languages and cache calendar names for the current language.
 */
#include "common/translation.h"

#include "common/ui_settings.h"
#include "core/collections.h"
#include "core/env.h"
#include "core/korean_particles.h"
#include "core/strings.h"
#include "engine/log.h"
#include "engine/utf8.h"

#include <algorithm>
#include <unordered_map>

namespace {
// Returns the installed settings. Before they are installed, and in some tests, returns the defaults.
const UISettings& Settings()
{
    static const UISettings defaults;
    return UISettings::i ? *UISettings::i : defaults;
}

std::string Replaced(std::string_view text, std::string_view part, std::string_view replacement)
{
    return StringManipulationExtension::Replace(text, part, replacement);
}

// How deeply terms may contain other terms. This limit also stops terms that contain themselves.
constexpr int deepestTerm = 16;
int depth = 0;
// Set at the limit and then seen by each enclosing ReplaceTerms, which gives up in turn. The
// outermost SubTranslation clears it.
bool isTooDeep = false;

Translation::Culture currentCulture;

// The term and the arguments from which a text was made, for translating it again after a change of language.
struct TextSource {
    std::string term;
    Translation::MessageOption option;
    // In a stored entry, their text still refers to the caller's characters, so Retranslate
    // redirects it to `texts` before use.
    std::vector<FormatArgument> arguments;
    std::vector<std::string> texts; // what the arguments point to
};
constexpr std::size_t mostRecentTexts = 10000;
std::unordered_map<std::string, TextSource> recentTexts;

void Remember(const std::string& text, std::string_view term, Translation::MessageOption option,
              std::span<const FormatArgument> arguments)
{
    // Skips texts with arguments that may no longer exist later. Also skips texts that equal one of their arguments,
    // since the argument has an entry of its own.
    if (text == term || std::ranges::count(arguments, FormatArgument::Kind::Other, &FormatArgument::kind) ||
        std::ranges::count(arguments, text, &FormatArgument::text))
        return;
    if (const auto known = recentTexts.find(text); known != recentTexts.end() && known->second.term == term) return;
    // Retranslate returns the dropped texts unchanged until they are made again.
    if (recentTexts.size() >= mostRecentTexts) recentTexts.clear();
    TextSource& source = recentTexts[text];
    source = {std::string(term), option, {arguments.begin(), arguments.end()}, {}};
    for (const FormatArgument& argument : arguments) source.texts.emplace_back(argument.text);
}

// Replaces the terms within a text. Returns false if brackets don't match or terms are nested too deeply.
bool ReplaceTerms(std::string& text)
{
    const std::string &left = Settings().stringIdentifier.leftBracket,
                      &right = Settings().stringIdentifier.rightBracket;
    for (;;) {
        const auto start = text.find(left);
        if (start == std::string::npos) return true;
        // The search for the right bracket starts at the beginning of the text, so one that stands
        // before the left bracket counts as a mismatch. In "{{Common_Yes}}/{{Common_No}}",
        // `inside` is 2 and `end` is 12, which gives "Common_Yes"; the next pass finds the second
        // term.
        const auto inside = start + left.size(), end = text.find(right);
        if (end == std::string::npos || end < inside) return false;
        const std::string term = text.substr(inside, end - inside);
        const std::string translation = Translation::Get(term);
        if (isTooDeep) return false;
        text = Replaced(text, left + term + right, translation);
    }
}
}

std::string Translation::Get(std::string_view term, MessageOption option)
{
    return Fill(term, option, {});
}

std::string Translation::Fill(std::string_view term, MessageOption option, std::span<const FormatArgument> arguments)
{
    // Terms are resolved before arguments are inserted, so brackets in an argument, such as a
    // player's name, are left as they are. Grammar comes last because a Korean particle depends on
    // the sound before it, which an argument may supply.
    std::string text = ApplyOption(SubTranslation(GetMessage(term)), option);
    if (!arguments.empty()) text = FormatList(text, arguments);
    text = GetLocalizedMessage(text, language());
    Remember(text, term, option, arguments);
    return text;
}

std::string Translation::Retranslate(const std::string& text)
{
    const auto found = recentTexts.find(text);
    if (found == recentTexts.end()) return text;
    // A copy, because Fill below can clear recentTexts and would leave a reference dangling.
    TextSource source = found->second;
    // An argument may itself be a translated text, such as an item's name, and is translated
    // first. Storing the result in `texts` keeps its characters alive until Fill has read them.
    for (std::size_t i = 0; i < source.arguments.size(); ++i)
        source.arguments[i].text = source.texts[i] = Retranslate(source.texts[i]);
    return Fill(source.term, source.option, source.arguments);
}

std::string Translation::GetMessage(std::string_view term)
{
    std::string text(term);
    Localisation::Find(text, text);
    return text;
}

bool Translation::Exists(std::string_view term)
{
    std::string text;
    return Localisation::Find(std::string(term), text);
}

std::string Translation::SubTranslation(std::string_view text)
{
    const std::string original(text);
    if (original.find(Settings().stringIdentifier.leftBracket) == std::string::npos) return original;
    // Only texts with a left bracket count. They are resolved at depths 0 to 15, and a seventeenth
    // nested one stops here.
    if (depth == deepestTerm) {
        isTooDeep = true;
        return original;
    }
    ++depth;
    std::string resolved = original;
    const bool isResolved = ReplaceTerms(resolved);
    --depth;
    if (isResolved) return resolved;
    // If terms are nested too deeply, only logs the outermost text.
    if (!isTooDeep || depth == 0) Log::Warning("Text Bracket Error: " + original);
    if (depth == 0) isTooDeep = false;
    return original;
}

std::string Translation::ApplyOption(std::string_view text, MessageOption option)
{
    const auto& languages = Settings().multiLineLanguages;
    const bool keepsBreaks = option == MessageOption::MultiLine &&
                             std::find(languages.begin(), languages.end(), language()) != languages.end();
    const std::string_view lineBreak = keepsBreaks ? Env::NEW_LINE : " ";
    return Replaced(Replaced(text, Env::NEW_LINE_ESCAPED, lineBreak), Env::NEW_LINE_ESCAPED_BR, lineBreak);
}

std::string Translation::GetLocalizedMessage(std::string_view text, std::string_view language)
{
    return ToLower(language) == "korean" ? FitKoreanParticles(text) : std::string(text);
}

std::string Translation::Replace(std::string_view text, const Culture& culture)
{
    std::string replaced(text);
    // Each name is replaced in the result of the previous step, so where one name contains
    // another, as "Monday" contains "Mon", their order in the dictionary matters. The culture
    // supplies only the names; translations come from the current language.
    for (const Localisation::Term* term : culture.dictionary)
        replaced = Replaced(replaced, term->name, GetMessage(term->name));
    return replaced;
}

std::string Translation::GetFormattedTerm(std::string_view term, std::string_view format)
{
    return FormatText(format, term);
}

std::string Translation::GetContextualTerm(std::string_view key, std::string_view context)
{
    return FormatText(TERM_STRUCTURE, key, context);
}

std::string Translation::GetTerm(std::string_view key, std::string_view context, std::string_view format)
{
    return FormatText(format, GetContextualTerm(key, context));
}

const Localisation::Term* Translation::GetTermData(std::string_view term)
{
    return Localisation::FindTerm(std::string(term));
}

std::vector<std::string> Translation::SearchTerm(std::string_view term, TermSearchOption, std::string_view category)
{
    std::vector<std::string> names = Localisation::TermNames(std::string(category));
    std::erase_if(names, [&](const std::string& name) { return !name.starts_with(term); });
    return names;
}

std::string Translation::SearchSingleTerm(std::string_view term, TermSearchOption option, std::string_view category)
{
    const std::vector<std::string> names = SearchTerm(term, TermSearchOption::First, category);
    // Past this line there is at least one name, as front() and back() require. An exact match
    // wins over longer names: with "Hero" and "Hero_2", searching for "Hero" returns "Hero" even
    // with Last.
    if (names.empty() || std::find(names.begin(), names.end(), term) != names.end()) return std::string(term);
    switch (option) {
    case TermSearchOption::First: return names.front();
    case TermSearchOption::Last: return names.back();
    case TermSearchOption::Random: return ListExtension::GetRandomElement(names);
    }
    return std::string(term);
}

int Translation::languageIndex()
{
    return ListExtension::IndexOf(languageList(), language());
}

void Translation::SetLanguageIndex(int index)
{
    if (index != languageIndex()) SetLanguage(ListExtension::GetRoulette(languageList(), index));
}

const std::string& Translation::nextLanguage()
{
    return ListExtension::GetRoulette(languageList(), languageIndex() + 1);
}

const std::string& Translation::previousLanguage()
{
    return ListExtension::GetRoulette(languageList(), languageIndex() - 1);
}

const Translation::Culture& Translation::GetCulture()
{
    // The names are collected again on the first use after a change of language. A culture from
    // SetCulture therefore lasts only while its language is the current one.
    if (currentCulture.language != language()) {
        Culture culture{language(), {}};
        for (const auto& name : Localisation::TermNames(Culture::CATEGORY))
            culture.dictionary.push_back(Localisation::FindTerm(name));
        SetCulture(std::move(culture));
    }
    return currentCulture;
}

void Translation::SetCulture(Culture culture)
{
    currentCulture = std::move(culture);
}

std::string TranslationExtensions::Tokenize(std::string_view format, const std::vector<std::string>& tokens,
                                            const std::vector<std::string>& values)
{
    std::string text = Translation::Get(format);
    // Tokens are replaced one after another, so a later token is also replaced inside values
    // already inserted. Too few values make at() throw std::out_of_range, while surplus values are
    // ignored.
    for (std::size_t i = 0; i < tokens.size(); ++i) text = Replaced(text, tokens[i], Translation::Get(values.at(i)));
    return text;
}
