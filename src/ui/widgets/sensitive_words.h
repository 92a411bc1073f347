// Words that nobody may write, starred out. resources/sensitive.txt lists them, with "、" between them.
#pragma once

#include "platform/scene_object.h"

#include <string>
#include <string_view>
#include <vector>

class TextInput;

// Beside a text input: masks while the player types.
class SensitiveWordInput : public Behaviour {
    CLASS(SensitiveWordInput, Behaviour)

    // The list, read once.
    static const std::vector<std::string>& SensitiveWords();
    // The text with the first listed word that occurs in it starred out; empty when none does.
    static std::string Mask(std::string_view text);

    // Masks one word. The input tells of that change too, and so the next word goes.
    void OnInputChange(const std::string& inputStr, TextInput& field);

    void OnStart() override;

private:
    void OnChange();
};

// For code that has a text and no input.
class CheckSensitiveInput : public Behaviour {
    CLASS(CheckSensitiveInput, Behaviour)

    // Empty when there is nothing to mask, not the text itself.
    static std::string OnInputChange(std::string_view inputStr) { return SensitiveWordInput::Mask(inputStr); }
};
