#include "engine/screen.h"

#include "engine/application.h"
#include "engine/atlas.h"
#include "engine/font.h"
#include "engine/frame_loop.h"
#include "engine/input.h"
#include "engine/log.h"
#include "engine/screen_place.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/coarse_picture.h"
#include "engine/widgets/frame_renderer.h"
#include "engine/widgets/kept_drawings.h"
#include "engine/widgets/text_layout.h"
#include "engine/widgets/widget.h"
#include "engine/window_events.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <string_view>
#include <utility>

namespace {
SDL_Window* window = nullptr;
SDL_Surface* surface = nullptr; // replaces the window in OpenHeadless()
bool usesGraphicsCard = false;

// Returns false for software OpenGL drivers, too: SDL's own software renderer is faster.
bool hasGraphicsCard()
{
    constexpr unsigned rendererName = 0x1F01;
    SDL_RendererInfo info{};
    if (SDL_GetRendererInfo(Canvas::renderer, &info) != 0 || info.flags & SDL_RENDERER_SOFTWARE) return false;
    const auto getString = reinterpret_cast<const char* (*)(unsigned)>(SDL_GL_GetProcAddress("glGetString"));
    const char* name =
        getString && std::string_view(info.name).starts_with("opengl") ? getString(rendererName) : nullptr;
    if (!name) return true;
    const std::string_view driver = name;
    return driver.find("llvmpipe") == driver.npos && driver.find("softpipe") == driver.npos &&
           driver.find("Software") == driver.npos;
}

SDL_Color GroundColor()
{
    const auto part = [](float value) { return static_cast<Uint8>(value * 255 + 0.5f); };
    return {part(Screen::ground.r), part(Screen::ground.g), part(Screen::ground.b), 255};
}

void SetIcon()
{
    const Picture* picture = Picture::Find("Icon");
    SDL_Surface* pixels = picture ? picture->Pixels(128, 128) : nullptr;
    if (pixels) SDL_SetWindowIcon(window, pixels);
    SDL_FreeSurface(pixels);
}

// Sets the scale for which a widget's texts and pictures are drawn. New drawings cost time. So this scale doesn't
// change while the widget is growing or shrinking, nor for a small difference such as that of a pressed button.
void UpdateRestingScale(float scale, float& restingScale, float& lastScale)
{
    const bool isFarOff = std::abs(scale - restingScale) > 0.08f * restingScale || scale == 1;
    if (scale == lastScale && scale != restingScale && isFarOff && scale > 0.01f) restingScale = scale;
    lastScale = scale;
}
}

void Screen::ChooseHeight(int width, int height)
{
    static bool isChosen = false;
    if (std::exchange(isChosen, true)) return;
    constexpr float step = 20; // rounds down, so that a window that is a pixel too high gets the usual height
    const float wanted = size.x * static_cast<float>(height) / static_cast<float>(width);
    size.y = std::clamp(std::floor(wanted / step) * step, shortest, longest);
    area = {-size.x / 2, -size.y / 2, size.x, size.y};
}

bool Screen::Open(const std::string& title)
{
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    SDL_SetHint(SDL_HINT_APP_NAME, title.c_str()); // the desktop names it as the reason why the computer doesn't sleep
    // Otherwise, some desktops switch off their effects for all windows.
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1"); // otherwise SDL splits long compositions
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");        // otherwise the first finger also counts as a mouse
    // Without this variable there is no Wayland, and trying it would print an error.
    if (!SDL_getenv("XDG_RUNTIME_DIR")) SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11,KMSDRM");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
    // Without a display SDL may choose a driver with an invisible window. Only tests want that, and they set
    // SDL_VIDEODRIVER.
    const std::string driver = SDL_GetCurrentVideoDriver();
    if ((driver == "offscreen" || driver == "dummy") && !SDL_getenv("SDL_VIDEODRIVER")) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return false;
    }
    SDL_Rect usable{0, 0, 1080, 1920};
    SDL_GetDisplayUsableBounds(0, &usable);
    // Fill the display of a phone. On a desktop, open a window with the proportions of a phone.
    const bool isLong = usable.h * 9 > usable.w * 16;
    // A multiple of 16, because otherwise a line at the window's edge would stay empty.
    const int height = isLong ? usable.h : std::min(usable.h * 9 / 10, 1920) / 16 * 16;
    const int width = isLong ? usable.w : height * 9 / 16;
    const auto open = [&](Uint32 kind) {
        window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                                  SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
        Canvas::renderer = window ? SDL_CreateRenderer(window, -1, kind) : nullptr;
    };
    open(SDL_RENDERER_PRESENTVSYNC);
    usesGraphicsCard = hasGraphicsCard();
    if (window && !usesGraphicsCard) {
        if (Canvas::renderer) SDL_DestroyRenderer(Canvas::renderer);
        SDL_DestroyWindow(window);
        // Copy pictures to the window without OpenGL. Under Wayland, SDL can't do that.
        if (driver != "wayland") SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
        open(SDL_RENDERER_SOFTWARE);
    }
    if (!window) return false;
    SDL_SetWindowMinimumSize(window, 270, 480);
    SetIcon();
    if (!Canvas::renderer) {
        Log::Error(std::string("Nothing can be drawn here: ") + SDL_GetError());
        Close();
        return false;
    }
    ++Canvas::generation;
    SDL_StopTextInput(); // SDL starts it automatically, but it should only be on while a TextInput has the focus
    ChooseHeight(width, height);
    ScreenPlace::FitToWindow();
    FrameLoop::onInput.Add(&Screen::ReadEvents);
    FrameLoop::onDraw.Add(&Screen::DrawAndPresent);
    Input::Connect();
    return true;
}

void Screen::OpenHeadless(int width, int height)
{
    Close();
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    surface = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_ARGB8888);
    Canvas::renderer = SDL_CreateSoftwareRenderer(surface);
    ++Canvas::generation;
    ChooseHeight(width, height);
    ScreenPlace::FitInto(width, height);
}

void Screen::Close()
{
    if (window) {
        FrameLoop::onInput.Remove(&Screen::ReadEvents);
        FrameLoop::onDraw.Remove(&Screen::DrawAndPresent);
    }
    DrawingKeeper::ClearAll();
    if (Canvas::renderer) SDL_DestroyRenderer(Canvas::renderer); // also destroys all textures
    if (window) SDL_DestroyWindow(window);
    SDL_FreeSurface(surface);
    Canvas::renderer = nullptr;
    ++Canvas::generation;
    window = nullptr;
    surface = nullptr;
    usesGraphicsCard = false;
    ScreenPlace::FitInto(1080, 1920);
}

bool Screen::isOpen()
{
    return Canvas::renderer != nullptr;
}
bool Screen::hasWindow()
{
    return window != nullptr;
}

bool Screen::ShowAndWait(const std::string& text)
{
    if (!window) return false;
    if (SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED) SDL_RestoreWindow(window);
    constexpr Color cream{0.96f, 0.92f, 0.85f, 1};
    const auto isAnswer = [start = SDL_GetTicks()](const SDL_Event& event) {
        constexpr Uint32 readingTime = 1000; // milliseconds; an earlier tap or click wasn't meant for this text
        const bool isTap =
            event.type == SDL_MOUSEBUTTONDOWN || event.type == SDL_FINGERDOWN || event.type == SDL_KEYDOWN;
        return (isTap || event.type == SDL_QUIT) && SDL_GetTicks() - start > readingTime;
    };
    SDL_SetRenderTarget(Canvas::renderer, nullptr);
    SDL_Event event;
    do {
        ScreenPlace::FitToWindow();
        const TextLayout shown = LayOut({.text = text,
                                         .markup = false,
                                         .font = 40,
                                         .box = {size.x - 160, 0},
                                         .pixelsPerUnit = Canvas::pixelsPerUnit});
        FrameRenderer::Begin(GroundColor());
        Canvas canvas;
        canvas.Begin({.object = nullptr, .transform = {}, .alpha = 1, .clip = area}, 1, 1);
        canvas.Text(shown, {-shown.Size().x / 2, shown.Size().y / 2}, cream);
        FrameRenderer::End();
        SDL_RenderPresent(Canvas::renderer);
    } while (SDL_WaitEvent(&event) && !isAnswer(event));
    if (event.type == SDL_QUIT) Application::Quit(); // even if the game was about to restart
    return event.type != SDL_QUIT;
}
int Screen::Width()
{
    return testSize == Vector2{} ? ScreenPlace::drawn.w : static_cast<int>(testSize.x);
}
int Screen::Height()
{
    return testSize == Vector2{} ? ScreenPlace::drawn.h : static_cast<int>(testSize.y);
}

void Screen::ReadEvents()
{
    WindowEvents::Read(window);
}

void Screen::Draw()
{
    if (!isOpen()) return;
    Font::Tidy();
    FrameRenderer::Begin(GroundColor());
    Canvas canvas;
    CoarsePicture coarse;
    for (const DrawItem& shown : BuildDrawList()) {
        if (shown.alpha <= 0) continue;
        const Vector2 size = shown.object->size;
        // Skip objects that can't be seen. Shadows and outlines reach up to 32 units beyond an object's size, and an
        // object without a size may draw anywhere.
        const Rect reach = shown.transform.Around({-size.x / 2 - 32, -size.y / 2 - 32, size.x + 64, size.y + 64});
        const Rect visible = Intersection(reach, shown.clip);
        if (size != Vector2{} && (visible.width <= 0 || visible.height <= 0)) continue;
        for (const auto& behaviour : shown.object->Behaviours()) {
            if (!behaviour->isActive()) continue;
            auto* widget = dynamic_cast<Widget*>(behaviour.get());
            if (!widget || widget->alpha <= 0) continue;
            // Without a graphics card, stretching a coarse picture takes longer than drawing the whole screen.
            coarse.Use(usesGraphicsCard ? shown.resolution : 1);
            UpdateRestingScale(shown.transform.right.Length(), widget->restingScale, widget->lastScale);
            canvas.Begin(shown, shown.alpha * widget->alpha, widget->restingScale);
            widget->Draw(canvas);
        }
    }
    coarse.Use(1);
    FrameRenderer::End();
    DrawingKeeper::TidyAll();
}

void Screen::DrawAndPresent()
{
    if (Application::isQuitting()) return; // if the Wayland session has ended, SDL would wait for ever
    if (SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED) return; // the game may be running in the background
    Draw();
    SDL_RenderPresent(Canvas::renderer);
}

bool Screen::SavePicture(const std::string& path)
{
    if (!isOpen()) {
        Log::Error(path + ": no picture without a screen");
        return false;
    }
    // Draw twice: widgets that have just stopped growing or shrinking are only sharp in the second drawing.
    Draw();
    Draw();
    SDL_Surface* picture =
        SDL_CreateRGBSurfaceWithFormat(0, ScreenPlace::drawn.w, ScreenPlace::drawn.h, 32, SDL_PIXELFORMAT_ARGB8888);
    SDL_RenderSetClipRect(Canvas::renderer, nullptr);
    bool isSaved = SDL_RenderReadPixels(Canvas::renderer, &ScreenPlace::drawn, picture->format->format, picture->pixels,
                                        picture->pitch) == 0;
    std::error_code error;
    if (const auto folder = std::filesystem::path(path).parent_path(); !folder.empty())
        std::filesystem::create_directories(folder, error);
    isSaved = isSaved && IMG_SavePNG(picture, path.c_str()) == 0;
    SDL_FreeSurface(picture);
    if (!isSaved) Log::Error(path + ": the picture can't be written: " + SDL_GetError());
    return isSaved;
}
