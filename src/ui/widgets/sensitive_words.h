// Words that nobody may write, starred out. resources/sensitive.txt lists them, with "、" between them.
#pragma once

#include "engine/scene_object.h"

#include <string>
#include <string_view>
#include <vector>

class TextInput;

struct CheckSensitiveInput {
    // The list, read once.
    static const std::vector<std::string>& SensitiveWords();
    // The text with the first listed word that occurs in it starred out; empty when none does.
    static std::string OnInputChange(std::string_view inputStr);
};

// Beside a text input: masks while the player types.
class SensitiveWordInput : public Behaviour {
    CLASS(SensitiveWordInput, Behaviour)

    // Masks one word. The input tells of that change too, and so the next word goes.
    void OnInputChange(const std::string& inputStr, TextInput& field);

    void OnStart() override;

private:
    void OnChange();
};
