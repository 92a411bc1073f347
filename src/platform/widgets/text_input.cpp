/*
 * Keeps at most one input focused, in a reference that all inputs share, and sends it typed text,
 * compositions and keys through static functions that do nothing without a focus. Focus and Blur
 * hand this reference over and, if there is a window, start and stop SDL's text input. Typing and
 * erasing go through SetValue, which redraws before it tells the listeners. Show rebuilds the
 * label from value, composition and caret.
 */
#include "platform/widgets/text_input.h"

#include "platform/box_collider.h"
#include "platform/game_time.h"
#include "platform/localisation.h"
#include "platform/screen.h"
#include "platform/touch.h"
#include "platform/utf8.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/current.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>

DEFINE_CLASS(TextInput)

namespace {
Ref<TextInput> focused;

// One line: no line breaks and no other signs that can't be seen.
std::string Visible(const std::string& text)
{
    std::string visible;
    // The bytes of a UTF-8 character beyond ASCII are 128 or more. As a signed char they would be
    // negative and get lost, hence the cast.
    std::copy_if(text.begin(), text.end(), std::back_inserter(visible),
                 [](char byte) { return static_cast<unsigned char>(byte) >= ' ' && byte != 127; });
    return visible;
}
}

void TextInput::OnWake()
{
    object().GetOrAdd<BoxCollider>();
    if (!label) label = object().GetBelow<Label>();
    // What the player types must appear as it is, even if it looks like markup.
    if (label) label->markup = false;
    Show();
}

TextInput* TextInput::Focused()
{
    return focused;
}

void TextInput::Focus()
{
    if (focused == this) return;
    if (focused) focused->Blur();
    focused = this;
    focusedFor = 0;
    if (Screen::hasWindow()) {
        PlaceInputMethod();
        SDL_StartTextInput();
    }
    Show();
}

void TextInput::Blur()
{
    if (focused != this) return;
    // Cleared before Show, which draws the caret for as long as this input is the focused one.
    focused = nullptr;
    composition.clear();
    if (Screen::hasWindow()) SDL_StopTextInput();
    Show();
}

// The list of candidates opens beside the input.
void TextInput::PlaceInputMethod() const
{
    const auto pixels = [](float units) { return static_cast<int>(std::lround(units * Canvas::pixelsPerUnit)); };
    const Vector2 half = object().size * 0.5f;
    const Vector3 corner = object().ToWorld({-half.x, half.y, 0});
    // World y grows upwards and window y downwards, so the corner's y is subtracted.
    const SDL_Rect place{static_cast<int>(Canvas::middle.x) + pixels(corner.x),
                         static_cast<int>(Canvas::middle.y) - pixels(corner.y), pixels(object().size.x),
                         pixels(object().size.y)};
    SDL_SetTextInputRect(&place);
}

void TextInput::SetValue(const std::string& text)
{
    if (text == value) return;
    value = text;
    Show();
    Tell(onChange);
}

void TextInput::Tell(const EventList& listeners)
{
    const Current<TextInput> scope(current, this);
    listeners.Execute();
}

void TextInput::Type(const std::string& text)
{
    if (!focused) return;
    focused->composition.clear();
    std::string longer = focused->value + Visible(text);
    const auto limit = static_cast<std::size_t>(focused->maxLength);
    // Counts characters, not bytes, and a limit of 0 means none. With a limit of 5, "abcd" and a
    // typed "xyz" become "abcdx".
    if (limit > 0 && CharacterCount(longer) > limit) longer = FirstCharacters(longer, limit);
    focused->SetValue(longer);
    // SetValue draws nothing if the value stayed the same, but the cleared composition must still
    // disappear. A listener may have taken the focus away, so it is checked again.
    if (focused) focused->Show();
}

void TextInput::Compose(const std::string& unfinished)
{
    if (!focused) return;
    focused->composition = unfinished;
    focused->Show();
}

void TextInput::PressKey(int key)
{
    if (!focused || !focused->composition.empty()) return; // the input method uses the key itself
    if (key == Touch::eraseKey && !focused->value.empty())
        focused->SetValue(std::string(FirstCharacters(focused->value, CharacterCount(focused->value) - 1)));
    if (key == Touch::enterKey) {
        // Blur empties `focused`, so the input is kept here to tell its listeners afterwards.
        const Ref<TextInput> input = focused;
        input->Blur();
        input->Tell(input->onSubmit);
    }
}

void TextInput::OnUpdate()
{
    if (focused != this) return;
    focusedFor += GameTime::realDelta;
    Show();
}

void TextInput::Show()
{
    if (!label) return;
    label->visibleCharacters = -1;
    label->alpha = 1;
    if (focused == this) {
        // The caret always has its place, so that the text doesn't move when it blinks.
        label->text = value + composition + "|";
        // The caret shows in the first half of each second. At 1.7 seconds the remainder is 0.7,
        // so "ab|" shows only 2 characters.
        if (std::fmod(focusedFor, 1.0f) >= 0.5f)
            label->visibleCharacters = static_cast<int>(CharacterCount(label->text)) - 1;
    } else if (value.empty()) {
        label->text = placeholder;
        Localisation::Find(placeholder, label->text);
        label->alpha = 0.5f;
    } else {
        label->text = value;
    }
}
