// A line of text that the player types, also with an input method for Chinese.
#pragma once

#include "engine/handler_list.h"
#include "engine/widgets/label.h"

class TextInput : public Behaviour {
    CLASS(TextInput, Behaviour)
    FIELDS_OF(Super, value, label, placeholder, maxLength, onChange, onSubmit)
    HANDLERS(Focus, Blur)

    Ref<Label> label;        // shows the value; the first one below when not given
    std::string placeholder; // a localisation term or a text, shown while the value is empty
    int maxLength = 0;       // in characters; 0: no limit
    HandlerList onChange;    // told of every change, also of one made by a listener
    HandlerList onSubmit;    // the player pressed Enter

    const std::string& Value() const { return value; }
    void SetValue(const std::string& text);

    // The one that is typed into; a tap elsewhere takes the focus away.
    static TextInput* Focused();
    void Focus();
    void Blur();

    // The text input whose handlers run now; none outside of one.
    static inline Ref<TextInput> current;

    void OnWake() override;
    void OnDisable() override { Blur(); }
    void OnUpdate() override;
    void OnClick() override { Focus(); }

private:
    friend class Input;
    static void Type(const std::string& text);
    static void Compose(const std::string& unfinished);
    static void PressKey(int key);
    void Tell(const HandlerList& listeners);
    void Show();
    void PlaceInputMethod() const;

    std::string value;
    std::string composition; // what the input method hasn't finished yet
    float focusedFor = 0;    // seconds, for the blinking of the caret
};
