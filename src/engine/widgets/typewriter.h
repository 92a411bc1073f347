// Writes the text of the label on its object character by character, in real time, from the moment it
// is enabled or the text changes.
#pragma once

#include "engine/handler_list.h"
#include "engine/real_time_update.h"
#include "engine/text_markup.h"
#include "engine/widgets/label.h"

class Typewriter : public Behaviour, private RealTimeUpdate {
    CLASS(Typewriter, Behaviour)
    FIELDS_OF(Super, charactersPerSecond, onCharacter, onFinished)
    HANDLERS(ToBeginning, Finish)

    float charactersPerSecond = 30;
    HandlerList onCharacter; // for each that appears, blanks aside
    HandlerList onFinished;  // may be replaced at any time: onFinished.Set(...)

    // Starts over with the label's text.
    void ToBeginning();
    // Shows all at once and runs onFinished, unless it has finished already.
    void Finish();

    void OnEnable() override;
    void OnDisable() override;

private:
    void OnRealTimeUpdate(float realSeconds) override;

    bool writing = false;
    float due = 0; // characters that may appear
    std::size_t shown = 0;
    std::string writtenText;
    std::vector<MarkedCharacter> characters;
};
