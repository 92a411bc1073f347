/*
 * Empties SDL's event queue once per call of Read and turns each event into calls to Input,
 * ScreenPlace or Application. Places from fingers and mouse both pass through FromWindow, as
 * shares of the window. Loss of focus is only noted while the queue is read; afterwards
 * WaitForFocus may block in a loop of its own, which takes its events from the same queue.
 */
#include "engine/window_events.h"

#include "engine/application.h"
#include "engine/frame_loop.h"
#include "engine/input.h"
#include "engine/screen.h"
#include "engine/screen_place.h"
#include "engine/widgets/canvas.h"

#include <SDL.h>

namespace {
// Converts a place in the window to screen units. Both numbers go from 0 to 1, starting at the upper left corner.
Vector2 FromWindow(float right, float down)
{
    int width = 1, height = 1;
    // Works in output pixels. For an output 1920 wide, a share of 0.5 is pixel 960, which becomes
    // 0 if the canvas's middle is there too. The vertical difference is reversed because the
    // window counts downwards and the interface upwards.
    SDL_GetRendererOutputSize(Canvas::renderer, &width, &height);
    return {(right * static_cast<float>(width) - Canvas::middle.x) / Canvas::pixelsPerUnit,
            (Canvas::middle.y - down * static_cast<float>(height)) / Canvas::pixelsPerUnit};
}
// Converts the mouse's place, which isn't measured in pixels: on a high-resolution display its units are larger.
Vector2 FromMouse(SDL_Window* window, int x, int y)
{
    // Starting from 1 keeps the divisions below defined if SDL leaves the values untouched.
    int width = 1, height = 1;
    SDL_GetWindowSize(window, &width, &height);
    return FromWindow(static_cast<float>(x) / static_cast<float>(width),
                      static_cast<float>(y) / static_cast<float>(height));
}

void OnFinger(const SDL_TouchFingerEvent& event, void (*action)(Vector2, int))
{
    // SDL already gives a finger's place as shares of the window. Its number is shifted past the
    // mouse's, so finger 0 becomes Input::mouse + 1.
    action(FromWindow(event.x, event.y), static_cast<int>(event.fingerId) + Input::mouse + 1);
}

void OnKey(const SDL_KeyboardEvent& event)
{
    const SDL_Keysym& key = event.keysym;
    if (key.sym == SDLK_v && (key.mod & (KMOD_CTRL | KMOD_GUI))) {
        // SDL allocates this text for the caller, who has to free it with SDL_free.
        char* text = SDL_GetClipboardText();
        Input::Type(text);
        SDL_free(text);
        return;
    }
    const bool isBack = key.sym == SDLK_AC_BACK || key.sym == SDLK_ESCAPE;
    if (event.repeat && isBack) return; // holding the key closes one window, not all of them
    // Other keys keep their SDL code, and their repeats pass too.
    Input::PressKey(isBack ? Input::backKey : key.sym == SDLK_KP_ENTER ? Input::enterKey : key.sym);
}

void WaitForFocus()
{
    // Remembered so that the screen saver is only disabled again at the end if it was disabled
    // before.
    const bool keepsAwake = !SDL_IsScreenSaverEnabled();
    SDL_EnableScreenSaver(); // the computer may sleep while nobody plays
    FrameLoop::ReportPause(true);
    Screen::DrawAndPresent(); // the window that took the focus may have made this one smaller
    SDL_Event event;
    // Blocks until an event arrives, so no frame runs meanwhile. A failed wait returns 0 and ends
    // the loop too. The click or touch that ends the wait is used up here and doesn't reach
    // Input::Press.
    while (!Application::isQuitting() && SDL_WaitEvent(&event)) {
        if (event.type == SDL_QUIT) Application::Quit();
        if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) break;
        // Some desktops don't give the focus to a window that is clicked.
        if (event.type == SDL_MOUSEBUTTONDOWN || event.type == SDL_FINGERDOWN) break;
        if (event.type == SDL_WINDOWEVENT &&
            (event.window.event == SDL_WINDOWEVENT_EXPOSED || event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED)) {
            ScreenPlace::FitToWindow();
            Screen::DrawAndPresent();
        }
    }
    if (keepsAwake) SDL_DisableScreenSaver();
    ScreenPlace::FitToWindow();
    FrameLoop::ReportPause(false);
}
}

void WindowEvents::Read(SDL_Window* window)
{
    bool hasLostFocus = false;
    SDL_Event event;
    while (SDL_PollEvent(&event)) switch (event.type) {
        case SDL_QUIT: Application::Quit(); break;
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button == SDL_BUTTON_LEFT) Input::Press(FromMouse(window, event.button.x, event.button.y));
            break;
        case SDL_MOUSEMOTION:
            if (event.motion.state & SDL_BUTTON_LMASK) Input::Drag(FromMouse(window, event.motion.x, event.motion.y));
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT)
                Input::Release(FromMouse(window, event.button.x, event.button.y));
            break;
        case SDL_FINGERDOWN: OnFinger(event.tfinger, &Input::Press); break;
        case SDL_FINGERMOTION: OnFinger(event.tfinger, &Input::Drag); break;
        case SDL_FINGERUP: OnFinger(event.tfinger, &Input::Release); break;
        case SDL_MOUSEWHEEL: {
            // The wheel event supplies only the amount; the place is asked from SDL, in the window
            // units that FromMouse expects.
            int x = 0, y = 0;
            SDL_GetMouseState(&x, &y);
            Input::Wheel(FromMouse(window, x, y), event.wheel.preciseY);
            break;
        }
        case SDL_KEYDOWN: OnKey(event.key); break;
        case SDL_TEXTINPUT: Input::Type(event.text.text); break;
        case SDL_TEXTEDITING: Input::Compose(event.edit.text); break;
        // Long compositions come in a buffer that SDL leaves to the receiver to free, unlike the
        // fixed array in SDL_TEXTEDITING.
        case SDL_TEXTEDITING_EXT:
            Input::Compose(event.editExt.text);
            SDL_free(event.editExt.text);
            break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) ScreenPlace::FitToWindow();
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) {
                hasLostFocus = true;
                Input::LoseAll();
            }
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) hasLostFocus = false;
        }
    // Decided only when the queue is empty, so focus that is lost and regained within one batch
    // doesn't pause the game.
    if (hasLostFocus && !Application::runsInBackground) WaitForFocus();
}
