/*
 * Masks the listed words in a text input, one word per pass. OnStart() binds OnChange(), which
 * hands the current text to CheckSensitiveInput. A masked text is written back to the field, and
 * that change starts the next pass, until no word is found.
 */
#include "ui/widgets/sensitive_words.h"

#include "core/strings.h"
#include "engine/resources.h"
#include "engine/utf8.h"
#include "engine/widgets/text_input.h"

DEFINE_CLASS(SensitiveWordInput)

const std::vector<std::string>& CheckSensitiveInput::SensitiveWords()
{
    static const std::vector<std::string> words = [] {
        constexpr std::string_view separator = "、";
        const std::string text = Resources::Text("sensitive").value_or("");
        std::string_view rest = StringManipulationExtension::TrimHard(text);
        std::vector<std::string> list;
        for (;;) {
            const auto end = rest.find(separator);
            // An empty entry would be found in every text, so it's left out: "a、、b" gives "a" and
            // "b". After the last separator `end` is `npos`, and substr() takes the whole rest.
            if (end != 0 && !rest.empty()) list.emplace_back(rest.substr(0, end));
            if (end == std::string_view::npos) return list;
            rest.remove_prefix(end + separator.size());
        }
    }();
    return words;
}

std::string CheckSensitiveInput::OnInputChange(std::string_view inputStr)
{
    // The mask has one asterisk for each character, not for each byte, so a word of two Chinese
    // characters becomes "**".
    for (const std::string& word : SensitiveWords())
        if (inputStr.find(word) != std::string_view::npos)
            return StringManipulationExtension::Replace(inputStr, word, std::string(CharacterCount(word), '*'));
    return {};
}

void SensitiveWordInput::OnInputChange(const std::string& inputStr, TextInput& field)
{
    const std::string masked = CheckSensitiveInput::OnInputChange(inputStr);
    if (!masked.empty()) field.SetValue(masked);
}

void SensitiveWordInput::OnStart()
{
    if (auto* input = object().Get<TextInput>()) input->onChange.Add(Bind<&SensitiveWordInput::OnChange>(this));
}

void SensitiveWordInput::OnChange()
{
    TextInput& input = *object().Get<TextInput>();
    OnInputChange(input.Value(), input);
}
