// Draws puppets. The pieces are put together once for each pose, pixel by pixel, and the result is cached as a texture.
// So a frame draws only one texture for each figure, which can fade and be tinted as a whole.
#include "engine/atlas.h"
#include "engine/game_time.h"
#include "engine/puppet.h"
#include "engine/screen.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/kept_drawings.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <tuple>

namespace {
// A picture in memory. Its colours are premultiplied by their alpha.
struct Pixels {
    int width = 0, height = 0;
    std::vector<Uint32> colours;
};

struct Key {
    const Picture* sheet;
    const AnimationClip* clip;
    int pose, size;
    bool isLeft, isWhite;
    auto operator<=>(const Key&) const = default;
};

struct Kept {
    Puppet::Drawn drawn;
    OwnTexture texture{drawn.texture};
};

auto& kept = *new KeptDrawings<Key, Kept>;
auto& sheets = *new KeptDrawings<std::pair<const Picture*, int>, Pixels>; // the pictures that contain the pieces

// Figures are drawn only in certain sizes. Otherwise a figure that comes nearer would need a new drawing in every
// frame. Size 0 has one pixel per unit, size 4 two, size 8 four, and so on.
constexpr float stepsInDouble = 4;
float Scale(int size)
{
    return std::exp2(static_cast<float>(size) / stepsInDouble);
}

// Multiplies all four parts of a colour by factor / 256.
Uint32 Multiplied(Uint32 colour, Uint32 factor)
{
    return ((((colour & 0xff00ff) * factor) >> 8) & 0xff00ff) | ((((colour >> 8) & 0xff00ff) * factor) & 0xff00ff00);
}

const Pixels& SheetPixels(Picture& sheet, int size)
{
    if (const Pixels* known = sheets.Find({&sheet, size})) return *known;
    Pixels& pixels = sheets.Add({&sheet, size}, {});
    const Vector2 full = sheet.Size() * Scale(size);
    SDL_Surface* drawing = sheet.Pixels(std::max(1, static_cast<int>(full.x)), std::max(1, static_cast<int>(full.y)));
    SDL_Surface* plain = drawing ? SDL_ConvertSurfaceFormat(drawing, SDL_PIXELFORMAT_ARGB8888, 0) : nullptr;
    SDL_FreeSurface(drawing);
    if (!plain) return pixels;
    pixels.width = plain->w;
    pixels.height = plain->h;
    for (int y = 0; y < plain->h; ++y) {
        const auto* row = reinterpret_cast<const Uint32*>(static_cast<const Uint8*>(plain->pixels) + y * plain->pitch);
        for (int x = 0; x < plain->w; ++x) {
            const Uint32 alpha = row[x] >> 24;
            pixels.colours.push_back((Multiplied(row[x], alpha + (alpha >> 7)) & 0xffffff) | alpha << 24);
        }
    }
    SDL_FreeSurface(plain);
    return pixels;
}

// Returns the colour at a point between four pixels, by bilinear interpolation.
Uint32 Sample(const Pixels& from, float x, float y)
{
    const int left = std::clamp(static_cast<int>(x), 0, from.width - 2);
    const int top = std::clamp(static_cast<int>(y), 0, from.height - 2);
    const Uint32* corner = &from.colours[static_cast<std::size_t>(top * from.width + left)];
    if (!(corner[0] | corner[1] | corner[from.width] | corner[from.width + 1])) return 0;
    const auto right = static_cast<Uint32>(std::clamp(x - static_cast<float>(left), 0.0f, 1.0f) * 256);
    const auto low = static_cast<Uint32>(std::clamp(y - static_cast<float>(top), 0.0f, 1.0f) * 256);
    const auto between = [](Uint32 first, Uint32 second, Uint32 share) {
        return Multiplied(first, 256 - share) + Multiplied(second, share);
    };
    return between(between(corner[0], corner[1], right), between(corner[from.width], corner[from.width + 1], right),
                   low);
}

// Where to copy a piece from and to, in pixels. `left` to `height` are its rectangle on the sheet. In the figure,
// `corner` is its upper left corner, from which `along` leads to the upper right one and `down` to the lower left one.
struct Cut {
    float left, top, width, height;
    Vector2 corner, along, down;
};

void Paint(Pixels& to, const Pixels& from, const Cut& cut)
{
    const float area = cut.along.x * cut.down.y - cut.along.y * cut.down.x;
    if (std::abs(area) < 0.01f) return;
    const Vector2 ends[] = {cut.corner, cut.corner + cut.along, cut.corner + cut.down,
                            cut.corner + cut.along + cut.down};
    Vector2 low = ends[0], high = ends[0];
    for (const Vector2 end : ends) {
        low = {std::min(low.x, end.x), std::min(low.y, end.y)};
        high = {std::max(high.x, end.x), std::max(high.y, end.y)};
    }
    const int firstX = std::max(0, static_cast<int>(low.x)), lastX = std::min(to.width - 1, static_cast<int>(high.x));
    const int firstY = std::max(0, static_cast<int>(low.y)), lastY = std::min(to.height - 1, static_cast<int>(high.y));
    // For each pixel of the figure, compute its place in the piece: u goes from 0 to 1 along the upper edge, v along
    // the left one.
    const Vector2 across{cut.down.y / area, -cut.down.x / area}, deep{-cut.along.y / area, cut.along.x / area};
    for (int y = firstY; y <= lastY; ++y) {
        const Vector2 start = Vector2{static_cast<float>(firstX) + 0.5f, static_cast<float>(y) + 0.5f} - cut.corner;
        float u = start.x * across.x + start.y * across.y, v = start.x * deep.x + start.y * deep.y;
        Uint32* below = &to.colours[static_cast<std::size_t>(y * to.width + firstX)];
        for (int x = firstX; x <= lastX; ++x, ++below, u += across.x, v += deep.x) {
            if (u < 0 || u > 1 || v < 0 || v > 1) continue;
            const Uint32 colour = Sample(from, cut.left + u * cut.width - 0.5f, cut.top + v * cut.height - 0.5f);
            const Uint32 alpha = colour >> 24;
            if (alpha) *below = colour + Multiplied(*below, 256 - alpha - (alpha >> 7));
        }
    }
}

SDL_Texture* MakeTexture(Pixels& pixels, bool isWhite)
{
    for (Uint32& colour : pixels.colours) {
        const Uint32 alpha = colour >> 24;
        if (!alpha) continue;
        Uint32 plain = alpha << 24;
        for (const int shift : {0, 8, 16})
            plain |= (isWhite ? 255 : std::min(((colour >> shift) & 255) * 255 / alpha, 255u)) << shift;
        colour = plain;
    }
    SDL_Texture* texture = SDL_CreateTexture(Canvas::renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC,
                                             pixels.width, pixels.height);
    if (!texture) return nullptr;
    SDL_UpdateTexture(texture, nullptr, pixels.colours.data(), pixels.width * 4);
    SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    return texture;
}

// Returns whether another figure may be drawn in this frame. Each new drawing takes time, so only a few are allowed.
bool MayDrawNew()
{
    constexpr int perFrame = 10;
    static std::int64_t frame = -1;
    static int count = 0;
    if (frame != GameTime::frame) count = 0;
    frame = GameTime::frame;
    return ++count <= perFrame;
}

// Returns the cached drawing whose pose in the same clip is nearest, or `nullptr`.
const Kept* FindNeighbour(const Key& key)
{
    const Kept* nearest = nullptr;
    int distance = Puppet::posesInClip;
    const auto& all = kept.Entries();
    for (auto place = all.lower_bound({key.sheet, key.clip, 0, -100, false, false});
         place != all.end() && place->first.sheet == key.sheet && place->first.clip == key.clip; ++place) {
        const Key& other = place->first;
        const int away = std::abs(other.pose - key.pose);
        if (other.size != key.size || other.isLeft != key.isLeft || other.isWhite != key.isWhite || away >= distance)
            continue;
        nearest = &place->second.drawing;
        distance = away;
    }
    return nearest;
}
}

// Returns the size in which to draw the figure. Keeps the previous size as long as it is about right, because all
// figures grow and shrink a little when the camera shakes.
int Puppet::SizeFor(float pixelsPerUnit)
{
    const float wanted = std::log2(pixelsPerUnit) * stepsInDouble;
    if (wanted > static_cast<float>(shownSize) + 0.6f || wanted < static_cast<float>(shownSize) - 1.2f)
        shownSize = std::clamp(static_cast<int>(std::ceil(wanted - 0.2f)), -16, 12);
    return shownSize;
}

Puppet::Drawn Puppet::Draw(float pixelsPerUnit, bool white)
{
    if (!sheet || pixelsPerUnit <= 0) return {};
    const int size = SizeFor(pixelsPerUnit);
    const Key key{sheet.Get(), clip, pose, size, side < 0, white};
    if (const Kept* known = kept.Find(key)) return Moved(known->drawn);
    // In a window, showing a similar pose for a moment is better than a frame that takes too long.
    const Kept* neighbour = Screen::hasWindow() && !MayDrawNew() ? FindNeighbour(key) : nullptr;
    return Moved(neighbour ? neighbour->drawn : kept.Add(key, {PutTogether(size, key.isLeft, white)}).drawn);
}

Puppet::Drawn Puppet::PutTogether(int size, bool isLeft, bool isWhite) const
{
    const float scale = Scale(size);
    const Pixels& from = SheetPixels(*sheet, size);
    if (from.colours.empty() || pieces.empty()) return {};
    std::vector<Cut> cuts;
    Vector2 low{1e6f, 1e6f}, high{-1e6f, -1e6f};
    for (const bool isOver : {false, true})
        for (std::size_t i = 0; i < pieces.size(); ++i) {
            const auto bone = static_cast<std::size_t>(pieceBones[i]);
            if (bends[bone].isOver != isOver) continue;
            const Piece& piece = pieces[i];
            const auto corner = [&](float right, float up) {
                Vector2 at = placings[bone] * (piece.at + Vector2{piece.size.x * right, piece.size.y * up});
                if (isLeft) at.x = -at.x;
                low = {std::min(low.x, at.x), std::min(low.y, at.y)};
                high = {std::max(high.x, at.x), std::max(high.y, at.y)};
                return at;
            };
            const Vector2 upperLeft = corner(0, 1), upperRight = corner(1, 1), lowerLeft = corner(0, 0);
            corner(1, 0);
            cuts.push_back({piece.on.x * scale, (sheet->Size().y - piece.on.y - piece.size.y) * scale,
                            piece.size.x * scale, piece.size.y * scale, upperLeft, upperRight - upperLeft,
                            lowerLeft - upperLeft});
        }
    Pixels to;
    to.width = static_cast<int>((high.x - low.x) * scale) + 2;
    to.height = static_cast<int>((high.y - low.y) * scale) + 2;
    to.colours.resize(static_cast<std::size_t>(to.width * to.height));
    const Vector2 full{static_cast<float>(to.width) / scale, static_cast<float>(to.height) / scale};
    for (Cut& cut : cuts) {
        cut.corner = {(cut.corner.x - low.x) * scale, (high.y - cut.corner.y) * scale};
        cut.along = {cut.along.x * scale, -cut.along.y * scale};
        cut.down = {cut.down.x * scale, -cut.down.y * scale};
        Paint(to, from, cut);
    }
    return {MakeTexture(to, isWhite), {low.x, high.y - full.y, full.x, full.y}};
}

// While the figure turns, makes the drawing narrower, but never as thin as paper. After a hit, pushes it back.
Puppet::Drawn Puppet::Moved(Drawn drawn) const
{
    const float width = std::max(std::abs(side), 0.6f);
    drawn.box.left *= width;
    drawn.box.left -= 14 * hurt * side;
    drawn.box.width *= width;
    return drawn;
}
