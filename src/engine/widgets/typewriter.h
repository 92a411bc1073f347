// Shows the text of its object's label character by character, in real time. Begins when it's enabled and whenever the
// text changes.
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
    HandlerList onCharacter; // runs for each character that appears, except blanks
    HandlerList onFinished;  // code may replace it at any time: onFinished.Set(...)

    // Begins again with the label's current text.
    void ToBeginning();
    // Shows the whole text immediately and runs onFinished. Has no effect if it has finished already.
    void Finish();

    void OnEnable() override;
    void OnDisable() override;

private:
    void OnRealTimeUpdate(float realSeconds) override;

    bool writing = false;
    float due = 0; // how many more characters may appear
    std::size_t shown = 0;
    std::string writtenText;
    std::vector<MarkedCharacter> characters;
};
