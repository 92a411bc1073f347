/*
 * Reveals the label's text character by character, starting anew when enabled or when the text
 * changes, and runs `onFinished` once at the end of each run.
 */
#include "platform/widgets/typewriter.h"

DEFINE_CLASS(Typewriter)

void Typewriter::OnEnable()
{
    ToBeginning();
}

void Typewriter::OnDisable()
{
    StopMoving();
}

void Typewriter::ToBeginning()
{
    auto* label = object().Get<Label>();
    if (!label) return;
    writing = true;
    written = 0;
    shown = 0;
    writtenText = label->text;
    characters = ParseMarkup(writtenText);
    label->visibleCharacters = 0;
    StartMoving();
}

void Typewriter::Finish()
{
    if (!writing) return;
    writing = false;
    if (auto* label = object().Get<Label>()) label->visibleCharacters = -1;
    onFinished.Execute();
}

void Typewriter::OnMotion(float realSeconds)
{
    auto* label = object().Get<Label>();
    if (!label) return;
    if (label->text != writtenText) ToBeginning();
    if (!writing) return;
    // Fractions carry over between frames: at 10 characters per second, 0.25 seconds give 2.5, so
    // two characters show and the third waits for 3.
    written += charactersPerSecond * realSeconds;
    // `writing` is checked each time because a listener of `onCharacter` may call Finish.
    while (writing && static_cast<float>(shown) + 1 <= written && shown < characters.size()) {
        const char32_t character = characters[shown++].character;
        label->visibleCharacters = static_cast<int>(shown);
        if (character == ' ' || character == '\n' || character == 0x3000) {
            written += 1; // blanks take no time
            continue;
        }
        onCharacter.Execute();
    }
    if (writing && shown >= characters.size()) Finish();
}
