/*
 * Looks up translations in a table that the first lookup builds from all files in Texts and that
 * doesn't change afterwards. Each term holds one translation per row of `languages`, in the same
 * order, and `current` is the index into both. A change of language therefore only sets this index
 * and affects later lookups, not texts already returned.
 */
#include "engine/localisation.h"

#include "engine/resources.h"

#include <algorithm>
#include <cstring>
#include <deque>
#include <pugixml.hpp>
#include <unordered_map>

namespace {
struct LanguageColumn {
    const char* name;
    const char* attribute;
};
// The row number is the language's index everywhere in this file. The first row is also the
// language at the start, because `current` begins at 0.
constexpr LanguageColumn languages[] = {{"Chinese (Simplified)", "zh"}, {"English", "en"}};

std::size_t current = 0;

struct Terms {
    // `byName` points into this list. A deque doesn't move its elements when one is added at the
    // end; a vector would, and leave the pointers dangling.
    std::deque<Localisation::Term> list;
    std::unordered_map<std::string, const Localisation::Term*> byName;
};

void ReadTerms(const std::string& path, Terms& terms)
{
    const std::string text = Resources::Text(path).value_or("");
    // The callers skip the faulty file or entry after a report, so that nothing of it gets into
    // the table if Fatal() returns.
    const auto report = [&](std::ptrdiff_t offset, const std::string& problem) {
        Resources::Fatal(Resources::Place(Resources::FileName(path), text, offset) + problem);
    };

    pugi::xml_document document;
    const pugi::xml_parse_result result = document.load_buffer(text.data(), text.size());
    if (!result) return report(result.offset, result.description());
    for (const pugi::xml_node entry : document.child("Texts").children()) {
        const std::string name = entry.attribute("term").value();
        if (std::strcmp(entry.name(), "Text") != 0 || name.empty()) {
            report(entry.offset_debug(), "a <Text term=\"…\"/> is expected here");
            continue;
        }
        if (terms.byName.contains(name)) {
            report(entry.offset_debug(), "the term " + name + " is there already");
            continue;
        }
        Localisation::Term term{name, entry.parent().attribute("category").value(), {}};
        // A missing attribute adds an empty string, so that the indices still match `languages`
        // and translations[current] is always in range.
        for (const LanguageColumn& language : languages)
            term.translations.emplace_back(entry.attribute(language.attribute).value());
        terms.byName[name] = &terms.list.emplace_back(std::move(term));
    }
}

const Terms& AllTerms()
{
    static const Terms all = [] {
        Terms terms;
        for (const auto& path : Resources::List("Texts")) ReadTerms(path, terms);
        return terms;
    }();
    return all;
}
}

const std::vector<std::string>& Localisation::Languages()
{
    static const std::vector<std::string> names = [] {
        std::vector<std::string> list;
        for (const LanguageColumn& language : languages) list.emplace_back(language.name);
        return list;
    }();
    return names;
}

const std::string& Localisation::Language()
{
    return Languages()[current];
}

void Localisation::SetLanguage(const std::string& language)
{
    const auto& names = Languages();
    const auto found = std::find(names.begin(), names.end(), language);
    if (found != names.end()) current = static_cast<std::size_t>(found - names.begin());
}

bool Localisation::Find(const std::string& term, std::string& text)
{
    const Term* found = FindTerm(term);
    // There is no fallback to another language: a term with only a `zh` text isn't found while
    // English is current.
    if (!found || found->translations[current].empty()) return false;
    text = found->translations[current];
    return true;
}

std::string Localisation::Display(const std::string& term)
{
    if (displayOfGame) return displayOfGame(term);
    std::string text = term;
    Find(term, text);
    return text;
}

const Localisation::Term* Localisation::FindTerm(const std::string& term)
{
    const auto& byName = AllTerms().byName;
    const auto found = byName.find(term);
    return found == byName.end() ? nullptr : found->second;
}

std::vector<std::string> Localisation::TermNames(const std::string& category)
{
    std::vector<std::string> names;
    // Walks the list because `byName` has no defined order.
    for (const Term& term : AllTerms().list)
        if (category.empty() || term.category == category) names.push_back(term.name);
    return names;
}
