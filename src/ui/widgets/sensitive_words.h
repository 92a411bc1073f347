// Replaces offensive words by asterisks. They are listed in resources/sensitive.txt, separated by "、".
#pragma once

#include "engine/scene_object.h"

#include <string>
#include <string_view>
#include <vector>

class TextInput;

struct CheckSensitiveInput {
    // Returns the list of words, which is only read once.
    static const std::vector<std::string>& SensitiveWords();
    // Searches the text for the first word of the list that occurs in it, and returns the text with that word replaced
    // everywhere. Returns an empty text if no word of the list occurs.
    static std::string OnInputChange(std::string_view inputStr);
};

// Masks offensive words while the player types into the text input on the same object.
class SensitiveWordInput : public Behaviour {
    CLASS(SensitiveWordInput, Behaviour)

    // Masks one word. That changes the text, which calls this function again for the next word.
    void OnInputChange(const std::string& inputStr, TextInput& field);

    void OnStart() override;

private:
    void OnChange();
};
