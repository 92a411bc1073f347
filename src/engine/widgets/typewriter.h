// Writes the text of the label on its object character by character, in real time, from the moment it
// is enabled or the text changes.
#pragma once

#include "engine/event_list.h"
#include "engine/motion.h"
#include "engine/text_markup.h"
#include "engine/widgets/label.h"

class Typewriter : public Behaviour, private Moving {
    CLASS(Typewriter, Behaviour)
    FIELDS_OF(Super, charactersPerSecond, onCharacter, onFinished)
    HANDLERS(ToBeginning, Finish)

    float charactersPerSecond = 30;
    EventList onCharacter; // for each that appears, blanks aside
    EventList onFinished;  // may be replaced at any time: onFinished.Set(...)

    // Starts over with the label's text.
    void ToBeginning();
    // Shows all at once and runs onFinished, unless it has finished already.
    void Finish();

    void OnEnable() override;
    void OnDisable() override;

private:
    void OnMotion(float realSeconds) override;

    bool writing = false;
    float due = 0; // characters that may appear
    std::size_t shown = 0;
    std::string writtenText;
    std::vector<MarkedCharacter> characters;
};
