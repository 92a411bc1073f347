#include "engine/atlas.h"

#include "engine/log.h"
#include "engine/resources.h"
#include "engine/screen.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/frame_renderer.h"
#include "engine/widgets/kept_drawings.h"

#include <SDL.h>
#include <SDL_image.h>
#include <pugixml.hpp>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <filesystem>
#include <future>
#include <optional>
#include <sstream>
#include <utility>

namespace {
// A picture that grows or shrinks needs many drawings of different sizes. Each new drawing deletes those that haven't
// been used for this many seconds.
constexpr double secondsWhileItGrows = 2;

bool isVector(const std::string& file)
{
    return file.ends_with(".svg");
}

// Returns the size given in an SVG's top element or, without one, that of its view box.
Vector2 VectorSize(const pugi::xml_node& top)
{
    Vector2 size{top.attribute("width").as_float(), top.attribute("height").as_float()};
    if (size.x <= 0 || size.y <= 0) {
        std::istringstream box(top.attribute("viewBox").as_string());
        float left, upper;
        size = {};
        box >> left >> upper >> size.x >> size.y;
    }
    return size;
}

// Removes what sticks out of the round corners of a picture's background, because SDL_image can't clip.
void CutCorners(SDL_Surface& drawing, float radius)
{
    const auto beyond = [radius](int at, int length) {
        return std::max(0.0f, radius - 0.5f - static_cast<float>(std::min(at, length - 1 - at)));
    };
    for (int y = 0; y < drawing.h; ++y)
        for (int x = 0; x < drawing.w; ++x) {
            const float inside = radius + 0.5f - std::hypot(beyond(x, drawing.w), beyond(y, drawing.h));
            Uint8& alpha = static_cast<Uint8*>(drawing.pixels)[y * drawing.pitch + x * 4 + 3];
            alpha = std::min(alpha, static_cast<Uint8>(std::clamp(inside, 0.0f, 1.0f) * 255));
        }
}

// Draws an SVG file in exactly this size, in pixels. To do so it changes the size in the SVG text, because SDL_image
// can only scale a picture without changing its proportions.
SDL_Surface* DrawVector(const std::string& file, int width, int height)
{
    pugi::xml_document document;
    if (!document.load_file(file.c_str())) return nullptr;
    pugi::xml_node top = document.document_element();
    const Vector2 size = VectorSize(top);
    const auto set = [&top](const char* name, const std::string& value) {
        if (!top.attribute(name)) top.append_attribute(name);
        top.attribute(name).set_value(value.c_str());
    };
    if (!top.attribute("viewBox")) set("viewBox", "0 0 " + std::to_string(size.x) + " " + std::to_string(size.y));
    set("width", std::to_string(width));
    set("height", std::to_string(height));
    set("preserveAspectRatio", "none");
    std::ostringstream text;
    document.save(text, "", pugi::format_raw | pugi::format_no_declaration);
    const std::string changed = text.str();
    SDL_RWops* source = SDL_RWFromConstMem(changed.data(), static_cast<int>(changed.size()));
    SDL_Surface* drawing = IMG_LoadSVG_RW(source);
    SDL_RWclose(source);
    const pugi::xml_node background = top.child("rect");
    const float round = background.attribute("rx").as_float() * static_cast<float>(width) / size.x;
    if (drawing && round > 0 && background.attribute("width").as_float() == size.x) CutCorners(*drawing, round);
    return drawing;
}

// Makes a texture from `pixels` and frees them. `file` is only used for error messages.
OwnTexture MakeTexture(const std::string& file, SDL_Surface* pixels)
{
    SDL_Texture* texture = pixels ? SDL_CreateTextureFromSurface(Canvas::renderer, pixels) : nullptr;
    if (texture) {
        FrameRenderer::Examine(texture, *pixels);
        SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
        SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    } else {
        Log::Error(file + ": " + SDL_GetError());
    }
    SDL_FreeSurface(pixels);
    return OwnTexture(texture);
}
}

struct Picture::Drawings {
    KeptDrawings<std::pair<int, int>, OwnTexture> sizes;

    SDL_Texture* Add(int width, int height, OwnTexture texture)
    {
        sizes.Forget(secondsWhileItGrows);
        return sizes.Add({width, height}, std::move(texture)).get();
    }
    // Returns a texture of similar size to show until a thread has drawn the right one, so that the game doesn't stop
    // when its window is resized. Returns `nullptr` if there is none, or if the picture is so small that it is drawn
    // quickly. Also returns `nullptr` without a window, because tests and tours must not depend on the speed of a
    // thread.
    SDL_Texture* FindSimilar(int width, int height)
    {
        constexpr int small = 40'000; // pixels
        if (!Screen::hasWindow() || width * height < small) return nullptr;
        for (const auto& [size, entry] : sizes.Entries())
            if (entry.drawing && 2 * size.first > width && 2 * size.second > height) return sizes.Find(size)->get();
        return nullptr;
    }

    // A drawing that was started by BeginTexture().
    struct Begun {
        int width, height;
        std::future<SDL_Surface*> pixels;

        bool isDone() const { return pixels.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }
    };
    std::optional<Begun> begun;

    ~Drawings()
    {
        if (begun) SDL_FreeSurface(begun->pixels.get());
    }
};

Picture::Picture(std::string file) : file(std::move(file)), drawings(std::make_unique<Drawings>()) {}
Picture::~Picture() = default;

Picture* Picture::Find(const std::string& path)
{
    static std::map<std::string, std::unique_ptr<Picture>> pictures;
    const auto [place, isNew] = pictures.try_emplace(path);
    if (isNew) {
        for (const char* ending : {".svg", ".png"}) {
            const std::string file = Resources::Folder() + "/" + path + ending;
            if (!place->second && std::filesystem::exists(file)) place->second = std::make_unique<Picture>(file);
        }
    }
    return place->second.get();
}

Vector2 Picture::Size() const
{
    if (size.x >= 0) return size;
    size = {};
    if (isVector(file)) {
        pugi::xml_document document;
        const auto result = document.load_file(file.c_str());
        if (result) size = VectorSize(document.document_element());
        if (size.x <= 0 || size.y <= 0)
            Resources::Fatal(Resources::Place(file, Resources::ReadFile(file).value_or(""), result.offset) +
                             (result ? "the picture has no size" : result.description()));
    } else if (SDL_Surface* pixels = IMG_Load(file.c_str())) {
        size = {static_cast<float>(pixels->w), static_cast<float>(pixels->h)};
        SDL_FreeSurface(pixels);
    } else {
        Log::Error(file + ": " + IMG_GetError());
    }
    if (size.x <= 0 || size.y <= 0) size = {};
    return size;
}

SDL_Surface* Picture::Pixels(int width, int height) const
{
    return isVector(file) ? DrawVector(file, width, height) : IMG_Load(file.c_str());
}

bool Picture::BeginTexture(int width, int height)
{
    if (!isVector(file) || drawings->sizes.Find({width, height})) return true;
    auto& begun = drawings->begun;
    if (begun && begun->isDone()) {
        Drawings::Begun done = *std::exchange(begun, std::nullopt);
        drawings->Add(done.width, done.height, MakeTexture(file, done.pixels.get()));
        if (done.width == width && done.height == height) return true;
    }
    if (!begun) begun = {width, height, std::async(std::launch::async, DrawVector, file, width, height)};
    return false;
}

SDL_Surface* Picture::TakePixels(int width, int height)
{
    auto& begun = drawings->begun;
    if (!begun) return Pixels(width, height);
    SDL_Surface* pixels = begun->pixels.get();
    const bool isWanted = begun->width == width && begun->height == height;
    begun.reset();
    if (isWanted) return pixels;
    SDL_FreeSurface(pixels);
    return Pixels(width, height);
}

SDL_Texture* Picture::Texture(int width, int height)
{
    if (Size() == Vector2{}) return nullptr;
    if (!isVector(file)) width = height = 0; // a PNG has only one size, so cache it only once
    auto& sizes = drawings->sizes;
    if (const OwnTexture* texture = sizes.Find({width, height})) return texture->get();
    if (SDL_Texture* similar = drawings->FindSimilar(width, height))
        return BeginTexture(width, height) ? sizes.Find({width, height})->get() : similar;
    return drawings->Add(width, height, MakeTexture(file, TakePixels(width, height)));
}

std::unique_ptr<Atlas> Atlas::Load(const std::string& folder)
{
    std::error_code error;
    if (!std::filesystem::is_directory(folder, error)) return nullptr;
    auto atlas = std::make_unique<Atlas>();
    for (const auto& entry : std::filesystem::directory_iterator(folder, error)) {
        const auto& path = entry.path();
        if (path.extension() == ".svg" || path.extension() == ".png")
            atlas->pictures.emplace(path.stem().string(), std::make_unique<Picture>(path.string()));
    }
    return atlas;
}

Vector2 Atlas::Size(std::string_view sprite) const
{
    const Picture* picture = Find(sprite);
    return picture ? picture->Size() : Vector2{};
}

Picture* Atlas::Find(std::string_view sprite) const
{
    const auto place = pictures.find(sprite);
    return place == pictures.end() ? nullptr : place->second.get();
}
