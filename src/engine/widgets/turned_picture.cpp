#include "engine/widgets/turned_picture.h"

#include "engine/geometry.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/kept_drawings.h"
#include "engine/widgets/render_target.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <memory>
#include <unordered_map>

namespace {
// The pixels of a texture, with a border of transparent pixels that makes its edges smooth. Rows are only read when
// they are needed: when a large battlefield shakes, few of its rows may be visible.
struct Pixels {
    int width = 0, height = 0;
    std::unique_ptr<Uint32[]> list;
    int first = 0, end = 0; // the rows read so far

    Uint32* Row(int number) const { return &list[static_cast<std::size_t>(number) * width]; }
};
std::unordered_map<SDL_Texture*, Pixels> known;

SDL_Texture* result = nullptr; // reused; as large as the largest rotated part so far
int resultWidth = 0, resultHeight = 0, resultGeneration = -1;

Pixels& PixelsOf(SDL_Texture* texture)
{
    Pixels& pixels = known[texture];
    if (pixels.list) return pixels;
    SDL_QueryTexture(texture, nullptr, nullptr, &pixels.width, &pixels.height);
    pixels.width += 2;
    pixels.height += 2;
    pixels.list = std::make_unique_for_overwrite<Uint32[]>(static_cast<std::size_t>(pixels.width) * pixels.height);
    for (const int edge : {0, pixels.height - 1}) std::fill_n(pixels.Row(edge), pixels.width, 0);
    return pixels;
}

// Reads rows of a texture. SDL can't read a texture back, so this paints it into another one that can be read.
void ReadRows(SDL_Texture* texture, Pixels& pixels, int first, int end)
{
    constexpr int rowsAtOnce = 32; // few enough to fit into the processor's cache
    const int width = pixels.width - 2;
    SDL_Renderer* renderer = Canvas::renderer;
    const OwnTexture copy(
        SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, width, rowsAtOnce));
    const RenderTarget target(copy.get());
    SDL_SetTextureColorMod(texture, 255, 255, 255);
    SDL_SetTextureAlphaMod(texture, 255);
    SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_NONE);
    for (int row = first; row < end; row += rowsAtOnce) {
        const SDL_Rect from{0, row - 1, width, std::min(rowsAtOnce, end - row)}, to{0, 0, from.w, from.h};
        SDL_RenderCopy(renderer, texture, &from, &to);
        SDL_RenderReadPixels(renderer, &to, SDL_PIXELFORMAT_ARGB8888, pixels.Row(row) + 1,
                             pixels.width * static_cast<int>(sizeof(Uint32)));
        for (int i = 0; i < from.h; ++i) pixels.Row(row + i)[0] = pixels.Row(row + i)[width + 1] = 0;
    }
}

void NeedRows(SDL_Texture* texture, Pixels& pixels, int first, int end)
{
    first = std::max(first, 1);
    end = std::min(end, pixels.height - 1);
    if (first >= end || (first >= pixels.first && end <= pixels.end)) return;
    if (pixels.first == pixels.end) pixels.first = pixels.end = first;
    if (first < pixels.first) ReadRows(texture, pixels, first, pixels.first);
    if (end > pixels.end) ReadRows(texture, pixels, pixels.end, end);
    pixels.first = std::min(first, pixels.first);
    pixels.end = std::max(end, pixels.end);
}

// Mixes two colours: `part` is the share of the second one in 256ths. Calculates two of the four channels at a time.
Uint32 Mix(Uint32 first, Uint32 second, Uint32 part)
{
    constexpr Uint32 half = 0xff00ff;
    const Uint32 low = first & half, high = (first >> 8) & half;
    const Uint32 newLow = low + ((((second & half) - low) * part) >> 8);
    const Uint32 newHigh = high + (((((second >> 8) & half) - high) * part) >> 8);
    return (newLow & half) | ((newHigh & half) << 8);
}

// Positions in the picture are in 65536ths of a pixel.
constexpr int whole = 1 << 16;

// Narrows the range from `first` to `end`, which is exclusive, to the steps at which a position is at least 0 and below
// `limit`. The position begins at `start` and moves by `step`.
void KeepWithin(std::int64_t start, std::int64_t step, std::int64_t limit, int& first, int& end)
{
    if (step == 0) {
        if (start < 0 || start >= limit) end = first;
        return;
    }
    // Returns the first step at which the position has reached `place`.
    const auto reaches = [&](std::int64_t place) {
        const std::int64_t way = step > 0 ? place - start : start - place, size = std::abs(step);
        return way <= 0 ? 0 : (way + size - 1) / size;
    };
    const std::int64_t enters = step > 0 ? reaches(0) : reaches(limit - 1);
    const std::int64_t leaves = step > 0 ? reaches(limit) : reaches(-1);
    first = static_cast<int>(std::clamp<std::int64_t>(enters, first, end));
    end = static_cast<int>(std::clamp<std::int64_t>(leaves, first, end));
}

void FillRow(Uint32* row, int length, const Pixels& pixels, std::int64_t x, std::int64_t y, std::int64_t stepX,
             std::int64_t stepY)
{
    int first = 0, end = length;
    KeepWithin(x, stepX, static_cast<std::int64_t>(pixels.width - 1) * whole, first, end);
    KeepWithin(y, stepY, static_cast<std::int64_t>(pixels.height - 1) * whole, first, end);
    std::fill(row, row + first, 0);
    std::fill(row + end, row + length, 0);
    int placeX = static_cast<int>(x + stepX * first), placeY = static_cast<int>(y + stepY * first);
    for (int i = first; i < end; ++i) {
        const Uint32* upper = pixels.Row(placeY >> 16) + (placeX >> 16);
        const Uint32* lower = upper + pixels.width;
        const Uint32 partX = (placeX >> 8) & 255, partY = (placeY >> 8) & 255;
        row[i] = (upper[0] | upper[1] | lower[0] | lower[1]) >> 24 == 0
                     ? 0
                     : Mix(Mix(upper[0], upper[1], partX), Mix(lower[0], lower[1], partX), partY);
        placeX += static_cast<int>(stepX);
        placeY += static_cast<int>(stepY);
    }
}

bool MakeRoom(int width, int height)
{
    if (resultGeneration != Canvas::generation) { // all textures were destroyed with their renderer
        result = nullptr;
        resultWidth = resultHeight = 0;
        resultGeneration = Canvas::generation;
    }
    if (width <= resultWidth && height <= resultHeight) return true;
    if (result) SDL_DestroyTexture(result);
    resultWidth = std::max(width, resultWidth);
    resultHeight = std::max(height, resultHeight);
    result = SDL_CreateTexture(Canvas::renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STREAMING, resultWidth,
                               resultHeight);
    return result;
}
}

void TurnedPicture::Paint(SDL_Texture* texture, const SDL_Rect& from, const SDL_FRect& to, double angle, int flip,
                          const SDL_Rect& visible)
{
    if (to.w <= 0 || to.h <= 0 || !MakeRoom(visible.w, visible.h)) return;

    // The way from a pixel on the screen back to its position in the picture.
    const double radians = angle * degreesToRadians, along = std::cos(radians), across = std::sin(radians);
    const double scaleX = from.w / to.w * (flip & SDL_FLIP_HORIZONTAL ? -whole : whole),
                 scaleY = from.h / to.h * (flip & SDL_FLIP_VERTICAL ? -whole : whole);
    const double right = visible.x + 0.5 - (to.x + to.w / 2), down = visible.y + 0.5 - (to.y + to.h / 2);
    const double x = (right * along + down * across) * scaleX + (from.x + from.w / 2.0 + 0.5) * whole,
                 y = (down * along - right * across) * scaleY + (from.y + from.h / 2.0 + 0.5) * whole;
    const auto step = [](double way) { return static_cast<std::int64_t>(std::lround(way)); };

    SDL_Color tint{};
    SDL_GetTextureColorMod(texture, &tint.r, &tint.g, &tint.b);
    SDL_GetTextureAlphaMod(texture, &tint.a);
    Pixels& pixels = PixelsOf(texture);
    const double ahead = -across * scaleY * visible.w, below = along * scaleY * visible.h;
    const auto [upper, lower] = std::minmax({y, y + ahead, y + below, y + ahead + below});
    const auto row = [&](double place) { return std::clamp<int>(std::lround(place / whole), 0, pixels.height); };
    NeedRows(texture, pixels, row(upper) - 1, row(lower) + 3);

    const SDL_Rect made{0, 0, visible.w, visible.h};
    void* rows = nullptr;
    int pitch = 0;
    if (SDL_LockTexture(result, &made, &rows, &pitch) != 0) return;
    for (int row = 0; row < made.h; ++row)
        FillRow(reinterpret_cast<Uint32*>(static_cast<char*>(rows) + row * pitch), made.w, pixels,
                step(x + across * scaleX * row), step(y + along * scaleY * row), step(along * scaleX),
                step(-across * scaleY));
    SDL_UnlockTexture(result);

    SDL_SetTextureColorMod(result, tint.r, tint.g, tint.b);
    SDL_SetTextureAlphaMod(result, tint.a);
    SDL_SetTextureBlendMode(result, SDL_BLENDMODE_BLEND);
    SDL_RenderCopy(Canvas::renderer, result, &made, &visible);
}

void TurnedPicture::Forget(SDL_Texture* texture)
{
    known.erase(texture);
}
