/*
 * Replaces tokens in cutscene texts and asks for the values anew each time.
 */
#include "ui/cutscenes/ui_cutscene_display_data.h"

#include "common/translation.h"

// The lambda reads Nickname when it is called, so a function that is set later is used too.
UICutsceneDisplayData::UICutsceneDisplayData() : property{{"{Account.Nickname}", [] { return Nickname(); }}} {}

std::string UICutsceneDisplayData::Tokenize(const std::string& format) const
{
    std::vector<std::string> tokens, values;
    for (const auto& [token, value] : property) {
        tokens.push_back(token);
        values.push_back(value());
    }
    return TranslationExtensions::Tokenize(format, tokens, values);
}
