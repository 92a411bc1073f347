#include "engine/widgets/text_input.h"

#include "engine/box_collider.h"
#include "engine/game_time.h"
#include "engine/input.h"
#include "engine/localisation.h"
#include "engine/screen.h"
#include "engine/utf8.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/current.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>

DEFINE_CLASS(TextInput)

namespace {
Ref<TextInput> focused;
int caret = 0;        // the number of characters before the caret
int selectedFrom = 0; // the characters from here to the caret are selected

// Removes line breaks and other control characters.
std::string Visible(const std::string& text)
{
    std::string visible;
    std::copy_if(text.begin(), text.end(), std::back_inserter(visible),
                 [](char byte) { return static_cast<unsigned char>(byte) >= ' ' && byte != 127; });
    return visible;
}

int Count(const std::string& text)
{
    return static_cast<int>(CharacterCount(text));
}

// Replaces the selected characters, if there are any, and puts the caret behind the new text.
void ReplaceSelection(TextInput& input, const std::string& text)
{
    const std::string& value = input.Value();
    const auto before = FirstCharacters(value, static_cast<std::size_t>(selectedFrom));
    const auto gone = FirstCharacters(value, static_cast<std::size_t>(caret));
    caret = selectedFrom += Count(text);
    input.SetValue(std::string(before) + text + value.substr(gone.size()));
}
}

void TextInput::OnWake()
{
    object().GetOrAdd<BoxCollider>();
    if (!label) label = object().GetBelow<Label>();
    if (label) label->markup = false;
    Show();
}

TextInput* TextInput::Focused()
{
    return focused;
}

void TextInput::Focus()
{
    if (focused != this) {
        if (focused) focused->Blur();
        focused = this;
        focusedFor = 0;
        caret = Count(value);
        selectedFrom = 0;
        Show();
    }
    if (!Screen::hasWindow()) return;
    PlaceInputMethod();
    SDL_StartTextInput(); // even if it has the focus already: the player may have closed the on-screen keyboard
}

void TextInput::Blur()
{
    if (focused != this) return;
    focused = nullptr;
    composition.clear();
    if (Screen::hasWindow()) SDL_StopTextInput();
    Show();
}

void TextInput::OnClick()
{
    Focus();
    selectedFrom = caret;
}

// Tells the system where to open the input method's list of candidates.
void TextInput::PlaceInputMethod() const
{
    const auto pixels = [](float units) { return static_cast<int>(std::lround(units * Canvas::pixelsPerUnit)); };
    const Vector2 half = object().size * 0.5f;
    const Vector3 corner = object().ToWorld({-half.x, half.y, 0});
    const SDL_Rect place{static_cast<int>(Canvas::middle.x) + pixels(corner.x),
                         static_cast<int>(Canvas::middle.y) - pixels(corner.y), pixels(object().size.x),
                         pixels(object().size.y)};
    SDL_SetTextInputRect(&place);
}

void TextInput::SetValue(const std::string& text)
{
    if (text == value) return;
    value = text;
    if (focused == this) {
        caret = std::min(caret, Count(value));
        selectedFrom = std::min(selectedFrom, caret);
    }
    Show();
    RunHandlers(onChange);
}

void TextInput::RunHandlers(const HandlerList& handlers)
{
    const Current<TextInput> scope(current, this);
    handlers.Execute();
}

void TextInput::Type(const std::string& text)
{
    if (!focused) return;
    focused->composition.clear();
    std::string added = Visible(text);
    const int room = focused->maxLength - Count(focused->value) + caret - selectedFrom;
    if (focused->maxLength > 0) added = FirstCharacters(added, static_cast<std::size_t>(std::max(room, 0)));
    if (!added.empty()) ReplaceSelection(*focused, added);
    if (focused) focused->Show();
}

void TextInput::Compose(const std::string& unfinished)
{
    if (!focused) return;
    focused->composition = unfinished;
    if (!unfinished.empty()) ReplaceSelection(*focused, "");
    if (focused) focused->Show();
}

void TextInput::PressKey(int key)
{
    if (!focused || !focused->composition.empty()) return; // the input method handles the key
    const Ref<TextInput> input = focused;
    const int end = Count(input->value);
    input->focusedFor = 0; // shows the caret at its new position
    switch (key) {
    // With a selection, the caret moves to its beginning.
    case SDLK_LEFT: caret = std::max(std::min(selectedFrom, caret - 1), 0); break;
    case SDLK_RIGHT: caret = std::min(caret + 1, end); break;
    case SDLK_HOME: caret = 0; break;
    case SDLK_END: caret = end; break;
    case Input::eraseKey:
        if (selectedFrom == caret) selectedFrom = std::max(caret - 1, 0);
        return ReplaceSelection(*input, "");
    case SDLK_DELETE:
        if (selectedFrom == caret) caret = std::min(caret + 1, end);
        return ReplaceSelection(*input, "");
    case Input::enterKey: input->Blur(); return input->RunHandlers(input->onSubmit);
    default: return; // keeps the selection: the Shift key, for example, comes before the letter that it belongs to
    }
    selectedFrom = caret;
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
    const bool isSelected = focused == this && selectedFrom < caret;
    if (focused == this && !isSelected) {
        // The caret always takes up space, so that the text doesn't move when it blinks. It only blinks at the end of
        // the text.
        const std::string before(FirstCharacters(value, static_cast<std::size_t>(caret)));
        label->text = before + composition + "|" + value.substr(before.size());
        if (before.size() == value.size() && std::fmod(focusedFor, 1.0f) >= 0.5f)
            label->visibleCharacters = Count(label->text) - 1;
    } else if (value.empty()) {
        label->text = placeholder;
        Localisation::Find(placeholder, label->text);
        label->alpha = 0.5f;
    } else {
        label->text = value;
    }
    if (!selection) return;
    selection->SetActive(isSelected);
    selection->size.x = label->TextSize().x;
}
