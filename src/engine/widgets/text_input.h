// A line of text for the player to type, with support for the input methods that Chinese needs.
#pragma once

#include "engine/handler_list.h"
#include "engine/widgets/label.h"

class TextInput : public Behaviour {
    CLASS(TextInput, Behaviour)
    FIELDS_OF(Super, value, label, selection, placeholder, maxLength, onChange, onSubmit)
    HANDLERS(Focus, Blur)

    Ref<Label> label;           // shows the value; by default the first label on or below the object
    Ref<SceneObject> selection; // marks the selected text; gets the text's width
    std::string placeholder;    // a text or a localisation term, shown while the value is empty
    int maxLength = 0;          // in characters; 0: no limit
    HandlerList onChange;       // runs at every change, including those made by code
    HandlerList onSubmit;       // runs when the player presses Enter

    const std::string& Value() const { return value; }
    void SetValue(const std::string& text);

    // Returns the text input that receives typing, or `nullptr`. It loses the focus when the player taps elsewhere.
    static TextInput* Focused();
    // Gives the input the focus and selects its text, so that typing replaces the text. A tap on the input gives it the
    // focus without selecting anything.
    void Focus();
    void Blur();

    // The text input whose handlers are running, or `nullptr`.
    static inline Ref<TextInput> current;

    void OnWake() override;
    void OnDisable() override { Blur(); }
    void OnUpdate() override;
    void OnClick() override;

private:
    friend class Input;
    static void Type(const std::string& text);
    static void Compose(const std::string& unfinished);
    static void PressKey(int key);
    void RunHandlers(const HandlerList& handlers);
    void Show();
    void PlaceInputMethod() const;

    std::string value;
    std::string composition; // the part that the input method hasn't finished yet
    float focusedFor = 0;    // seconds; makes the caret blink
};
