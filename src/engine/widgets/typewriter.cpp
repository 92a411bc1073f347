/*
 * Turns passing time into an allowance of characters and spends it by raising the label's
 * visibleCharacters. ToBeginning parses the text and resets the count, OnRealTimeUpdate reveals
 * characters, and Finish ends the run.
 */
#include "engine/widgets/typewriter.h"

DEFINE_CLASS(Typewriter)

void Typewriter::OnEnable()
{
    ToBeginning();
}

void Typewriter::OnDisable()
{
    StopRealTimeUpdate();
}

void Typewriter::ToBeginning()
{
    auto* label = object().Get<Label>();
    if (!label) return;
    writing = true;
    due = 0;
    shown = 0;
    writtenText = label->text;
    characters = ParseMarkup(writtenText);
    label->visibleCharacters = 0;
    StartRealTimeUpdate();
}

void Typewriter::Finish()
{
    if (!writing) return;
    // Cleared before the handlers run, so a handler that calls Finish again returns at once.
    writing = false;
    if (auto* label = object().Get<Label>()) label->visibleCharacters = -1;
    onFinished.Execute();
}

void Typewriter::OnRealTimeUpdate(float realSeconds)
{
    auto* label = object().Get<Label>();
    if (!label) return;
    if (label->text != writtenText) ToBeginning();
    if (!writing) return;
    // At 30 characters per second, a frame of 0.1 seconds adds 3; fractions carry over to the next
    // frame.
    due += charactersPerSecond * realSeconds;
    while (writing && shown < characters.size()) {
        const char32_t character = characters[shown].character;
        const bool isBlank = character == ' ' || character == '\n' || character == 0x3000; // blanks take no time
        if (!isBlank && due < 1) return;
        label->visibleCharacters = static_cast<int>(++shown);
        if (isBlank) continue;
        due -= 1;
        onCharacter.Execute();
    }
    if (writing && shown >= characters.size()) Finish();
}
