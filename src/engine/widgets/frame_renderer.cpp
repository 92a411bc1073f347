/*
 * Paints frames, and with SDL's software renderer only what has changed. There, the drawing calls
 * are recorded as strokes; End() drops the hidden ones, compares the rest with those of the last
 * frame and repaints the areas that differ. With other renderers, the calls paint at once. A frame
 * is Begin(), then SetClip() and drawing calls, then End(). All state is in variables of this
 * namespace, so there can be only one frame at a time; its `strokes` and `covers` become `before`
 * and `coversBefore` for the next.
 */
#include "engine/widgets/frame_renderer.h"

#include "engine/widgets/canvas.h"
#include "engine/widgets/covers.h"
#include "engine/widgets/known_texture.h"
#include "engine/widgets/turned_picture.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <utility>
#include <vector>

namespace {
enum class Kind { Fill, Copy, Turned, Triangles };

// A call of Fill(), Copy(), CopyTurned() or Triangles(), to be carried out now or in End().
struct Stroke {
    Kind kind = Kind::Fill;
    SDL_Texture* texture = nullptr;
    SDL_Rect clip{}, from{}, to{};
    SDL_FRect place{};
    SDL_Color color{};
    double angle = 0;
    int flip = 0;
    bool isFlat = false, isOpaque = false;
    // Positions in allCorners and allOrders rather than pointers, because those lists may move
    // while they grow.
    int firstCorner = 0, cornerCount = 0, firstOrder = 0, orderCount = 0;
    // `reach`: the area that the stroke may change. `solid`: the area in which it's opaque. `look`: a hash of
    // everything that affects its appearance.
    SDL_Rect reach{}, solid{};
    std::uint64_t look = 0;
    // The index at which the stroke was recorded. It stays when RemoveHidden() takes out others,
    // so it still matches the layers in `covers`.
    int layer = 0;
};

std::vector<Stroke> strokes, before; // of this frame, and of the last one
Covers covers, coversBefore;
// Begin() empties this list and the next, so the strokes in `before` can be compared, but no
// longer painted.
std::vector<SDL_Vertex> allCorners;
std::vector<int> allOrders;
SDL_Rect clip{};
SDL_Color ground{}, groundBefore{};
bool isRecording = false, isScreenKnown = false; // isScreenKnown: the screen still shows the last frame
int knownGeneration = -1, pixelsPainted = 0, frame = 0;

// Hashes values one after the other, so their order counts. Values of up to 8 bytes go in as they
// are in memory. Larger types, such as the rectangles, need an operator that takes them apart, and
// so would types with padding, whose unused bytes may differ between equal values.
class Look {
public:
    template <class T>
    Look& operator<<(const T& value)
    {
        std::uint64_t bits = 0;
        static_assert(sizeof(T) <= sizeof(bits));
        std::memcpy(&bits, &value, sizeof(T));
        sum = (sum ^ bits) * 0x9E3779B97F4A7C15u;
        sum ^= sum >> 29;
        return *this;
    }
    Look& operator<<(const SDL_Rect& rect) { return *this << rect.x << rect.y << rect.w << rect.h; }
    Look& operator<<(const SDL_FRect& rect) { return *this << rect.x << rect.y << rect.w << rect.h; }

    std::uint64_t sum = 1;
};

// Reads the tint when a stroke is made, because the texture may have another by the time End()
// paints. Paint() sets it again.
SDL_Color TintOf(SDL_Texture* texture)
{
    SDL_Color tint{};
    SDL_GetTextureColorMod(texture, &tint.r, &tint.g, &tint.b);
    SDL_GetTextureAlphaMod(texture, &tint.a);
    return tint;
}

void FillDirectly(const SDL_Rect& place, SDL_Color color)
{
    SDL_Renderer* renderer = Canvas::renderer;
    SDL_SetRenderDrawBlendMode(renderer, color.a == 255 ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
    SDL_SetRenderDrawColor(renderer, color.r, color.g, color.b, color.a);
    SDL_RenderFillRect(renderer, &place);
}

// SDL2 may be emulated by SDL3, which then reports version 2.32.50 or later. Its software renderer blends textures
// without alpha in groups of four columns, and draws the remaining columns wrong. So with SDL3, painted areas begin and
// end at multiples of four.
const int columnsAtOnce = [] {
    SDL_version version{};
    SDL_GetVersion(&version);
    return version.patch >= 50 ? 4 : 1;
}();

// Rounds down to a multiple of columnsAtOnce, for x from 0 up. With 4, ColumnBefore(13) is 12 and
// ColumnAfter(13) is 16, while 12 stays 12 in both.
int ColumnBefore(int x)
{
    return x / columnsAtOnce * columnsAtOnce;
}
int ColumnAfter(int x)
{
    return ColumnBefore(x + columnsAtOnce - 1);
}

// Fills an area with a translucent colour, by copying a tile: the software renderer copies three times faster than it
// fills.
void FillTranslucent(const SDL_Rect& place, SDL_Color color)
{
    constexpr int size = 128;
    static SDL_Texture* tile = nullptr;
    static int tileGeneration = -1;
    static std::vector<Uint32> pixels;
    SDL_Renderer* renderer = Canvas::renderer;
    // The tile belongs to one renderer, so a new generation needs a new tile. The former went with
    // its renderer and isn't destroyed here.
    if (std::exchange(tileGeneration, Canvas::generation) != Canvas::generation)
        tile = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGB888, SDL_TEXTUREACCESS_STREAMING, size, size);
    SDL_Rect visible;
    SDL_RenderGetClipRect(renderer, &visible);
    if (!SDL_IntersectRect(&place, &visible, &visible)) return;
    // Tiles go only on whole groups of columns, and FillDirectly() takes the rest at both sides.
    // With groups of 4, an area from 5 to 25 gets tiles from 8 to 24, and edges from 5 to 8 and 24
    // to 25. One from 5 to 7 has no whole group: `first` and `last` are both 7, and the left edge
    // fills it all.
    const int end = visible.x + visible.w;
    const int first = std::min(ColumnAfter(visible.x), end), last = std::max(ColumnBefore(end), first);
    for (const SDL_Rect& edge : {SDL_Rect{visible.x, visible.y, first - visible.x, visible.h},
                                 SDL_Rect{last, visible.y, end - last, visible.h}})
        if (edge.w > 0) FillDirectly(edge, color); // for an empty rectangle, SDL would still fill a column
    if (first == last) return;
    visible.x = first;
    visible.w = last - first;
    const SDL_Rect used{0, 0, std::min(size, visible.w), std::min(size, visible.h)};
    pixels.assign(static_cast<std::size_t>(used.w * used.h),
                  static_cast<Uint32>(color.r) << 16 | static_cast<Uint32>(color.g) << 8 | color.b);
    SDL_UpdateTexture(tile, &used, pixels.data(), used.w * static_cast<int>(sizeof(Uint32)));
    SDL_SetTextureBlendMode(tile, SDL_BLENDMODE_BLEND);
    SDL_SetTextureAlphaMod(tile, color.a);
    for (int y = 0; y < visible.h; y += size)
        for (int x = 0; x < visible.w; x += size) {
            const SDL_Rect from{0, 0, std::min(size, visible.w - x), std::min(size, visible.h - y)};
            const SDL_Rect to{visible.x + x, visible.y + y, from.w, from.h};
            SDL_RenderCopy(renderer, tile, &from, &to);
        }
}

// Carries out a stroke within the renderer's current clip. Tint and blending are set anew each
// time, since strokes that share a texture may differ in them. isRecording stands for the software
// renderer here, which gets other ways to fill, tint and turn.
void Paint(const Stroke& stroke)
{
    SDL_Renderer* renderer = Canvas::renderer;
    if (stroke.texture) {
        SDL_SetTextureColorMod(stroke.texture, stroke.color.r, stroke.color.g, stroke.color.b);
        SDL_SetTextureAlphaMod(stroke.texture, stroke.color.a);
        // Copying without blending is many times faster.
        SDL_SetTextureBlendMode(stroke.texture, stroke.isOpaque ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
    }
    switch (stroke.kind) {
    case Kind::Fill:
        if (isRecording && stroke.color.a < 255)
            FillTranslucent(stroke.to, stroke.color);
        else
            FillDirectly(stroke.to, stroke.color);
        break;
    case Kind::Copy:
        SDL_RenderCopy(renderer,
                       isRecording && stroke.isOpaque ? KnownTexture::Tinted(stroke.texture, stroke.color, frame)
                                                      : stroke.texture,
                       &stroke.from, &stroke.to);
        break;
    case Kind::Turned:
        if (SDL_Rect visible; isRecording && KnownTexture::Find(stroke.texture)) {
            SDL_RenderGetClipRect(renderer, &visible);
            if (SDL_IntersectRect(&visible, &stroke.reach, &visible))
                TurnedPicture::Paint(stroke.texture, stroke.from, stroke.place, stroke.angle, stroke.flip, visible);
            break;
        }
        SDL_RenderCopyExF(renderer, stroke.texture, &stroke.from, &stroke.place, stroke.angle, nullptr,
                          static_cast<SDL_RendererFlip>(stroke.flip));
        break;
    case Kind::Triangles:
        SDL_RenderGeometry(renderer, stroke.texture, allCorners.data() + stroke.firstCorner, stroke.cornerCount,
                           allOrders.data() + stroke.firstOrder, stroke.orderCount);
    }
}

// Paints the visible part of a flat piece. Takes at least one pixel of the picture, because SDL skips an empty part.
void PaintFlat(Stroke stroke, const SDL_Rect& visible)
{
    const SDL_Rect whole = stroke.to;
    if (!SDL_IntersectRect(&whole, &visible, &stroke.to)) return;
    const auto cut = [](int first, int length, int wholeFirst, int wholeLength, int& source, int& sourceLength) {
        // If a picture 10 pixels wide covers 100 on the screen, the visible columns 95 to 100 give
        // before = 9 and a length of 5 * 10 / 100 = 0, raised to 1: the picture's last column. The
        // min below keeps a raised length from reaching beyond the picture.
        const int full = sourceLength, before = (first - wholeFirst) * full / wholeLength;
        sourceLength = std::clamp(length * full / wholeLength, 1, full);
        source += std::min(before, full - sourceLength);
    };
    cut(stroke.to.x, stroke.to.w, whole.x, whole.w, stroke.from.x, stroke.from.w);
    cut(stroke.to.y, stroke.to.h, whole.y, whole.h, stroke.from.y, stroke.from.h);
    Paint(stroke);
}

// Removes the strokes that are completely covered.
void RemoveHidden()
{
    // Goes from the top down, as Covers::Add() needs, so a stroke is compared only with those
    // above it. Triangles and turned pictures have an empty `solid` and hide nothing.
    covers.Clear();
    for (auto stroke = strokes.rbegin(); stroke != strokes.rend(); ++stroke) {
        if (covers.isHidden(stroke->layer, stroke->reach))
            stroke->reach = {};
        else
            covers.Add(stroke->layer, stroke->solid);
    }
    std::erase_if(strokes, [](const Stroke& stroke) { return stroke.reach.w == 0; });
}

// Paints everything in an area of the screen.
void PaintPlace(const SDL_Rect& place)
{
    SDL_Renderer* renderer = Canvas::renderer;
    SDL_RenderSetClipRect(renderer, &place);
    // The opaque ground comes first, since translucent strokes would otherwise blend with the last
    // frame. Begin() relies on this too: it calls this while there are no strokes, to paint just
    // the ground.
    SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_NONE);
    SDL_SetRenderDrawColor(renderer, ground.r, ground.g, ground.b, 255);
    SDL_RenderFillRect(renderer, &place);
    for (const Stroke& stroke : strokes) {
        SDL_Rect visible;
        if (!SDL_IntersectRect(&stroke.reach, &place, &visible) || covers.isHidden(stroke.layer, visible)) continue;
        // The stroke's own clip, cut to the place: outside it the old pixels remain, and a
        // translucent stroke would be blended over them a second time.
        SDL_IntersectRect(&stroke.clip, &place, &visible);
        SDL_RenderSetClipRect(renderer, &visible);
        stroke.isFlat ? PaintFlat(stroke, visible) : Paint(stroke);
    }
    pixelsPainted += place.w * place.h;
}

SDL_Rect WholeScreen()
{
    SDL_Rect whole{};
    SDL_GetRendererOutputSize(Canvas::renderer, &whole.w, &whole.h);
    return whole;
}

// Adds an area, and merges it with those that it overlaps, so that no pixel is painted twice.
void AddPlace(std::vector<SDL_Rect>& places, SDL_Rect place)
{
    if (place.w <= 0 || place.h <= 0) return;
    // Widens the area to whole groups of columns, but not beyond the screen: with groups of 4 and
    // a screen 1366 wide, an end at 1365 becomes 1366 instead of 1368.
    const int end = std::min(ColumnAfter(place.x + place.w), WholeScreen().w);
    place.x = ColumnBefore(place.x);
    place.w = end - place.x;
    for (std::size_t i = 0; i < places.size();) {
        if (!SDL_HasIntersection(&places[i], &place)) {
            ++i;
            continue;
        }
        SDL_UnionRect(&places[i], &place, &place);
        places.erase(places.begin() + static_cast<std::ptrdiff_t>(i));
        // The union is larger and may overlap areas already passed, so the search starts over. It
        // ends, since each merge removes an area from the list.
        i = 0;
    }
    places.push_back(place);
}

// Enlarges the areas to be painted, so that none of them contains only a part of a stretched picture: SDL rounds
// differently when it stretches a part. Large backgrounds are exempt, since the difference doesn't show in them.
void KeepStretchedWhole(std::vector<SDL_Rect>& places)
{
    const SDL_Rect screen = WholeScreen();
    const auto isTornBy = [](const Stroke& stroke, const SDL_Rect& place) {
        SDL_Rect common;
        return SDL_IntersectRect(&stroke.reach, &place, &common) && !SDL_RectEquals(&common, &stroke.reach) &&
               !covers.isHidden(stroke.layer, common);
    };
    for (std::size_t i = 0; i < strokes.size(); ++i) {
        const Stroke& stroke = strokes[i];
        const bool isStretched =
            stroke.kind == Kind::Triangles ||
            (stroke.kind == Kind::Copy && (stroke.from.w != stroke.to.w || stroke.from.h != stroke.to.h));
        // Flat pieces are exempt because PaintFlat() cuts them itself. On a screen of 1920 x 1080,
        // the limit is 259,200 pixels, so a picture of 600 x 500 is exempt too.
        if (!isStretched || stroke.isFlat || stroke.reach.w * stroke.reach.h > screen.w * screen.h / 8) continue;
        const auto torn = std::ranges::find_if(places, [&](const SDL_Rect& place) { return isTornBy(stroke, place); });
        if (torn == places.end()) continue;
        AddPlace(places, stroke.reach);
        // The loop's ++i turns this into 0. The loop ends, because areas only grow, and a reach
        // that was added once stays whole within one of them.
        i = static_cast<std::size_t>(-1); // start again: the larger area may cut other pictures
    }
}

// Returns the areas in which this frame differs from the last one. Walks both lists of strokes in order; a stroke that
// only one of them has marks a change.
std::vector<SDL_Rect> FindChanges()
{
    constexpr std::size_t farthest = 64;
    std::vector<SDL_Rect> places;
    std::size_t now = 0, old = 0;
    const auto isSame = [&](std::size_t further, std::size_t older) {
        return now + further < strokes.size() && old + older < before.size() &&
               strokes[now + further].look == before[old + older].look;
    };
    while (now < strokes.size() || old < before.size()) {
        if (isSame(0, 0)) {
            ++now, ++old;
            continue;
        }
        // One added and one gone means that a stroke replaced another. Otherwise, this searches up
        // to 63 strokes ahead for the place where the lists agree again: with A B C before and A X
        // B C now, X meets B, isSame(1, 0) finds B, and only X counts as added. Without a match,
        // one stroke of each list counts as changed, and the walk goes on.
        std::size_t added = 1, gone = 1;
        for (std::size_t way = 1; way < farthest && !isSame(added, gone); ++way) {
            if (isSame(way, 0)) added = way, gone = 0;
            if (isSame(0, way)) added = 0, gone = way;
        }
        const auto add = [&places](const Stroke& stroke, const Covers& above) {
            for (const SDL_Rect& part : above.VisibleParts(stroke.layer, stroke.reach)) AddPlace(places, part);
        };
        for (; added > 0 && now < strokes.size(); --added) add(strokes[now++], covers);
        // Strokes of the last frame are checked against that frame's covers: where they were
        // hidden, their disappearance changes nothing.
        for (; gone > 0 && old < before.size(); --gone) add(before[old++], coversBefore);
    }
    KeepStretchedWhole(places);
    return places;
}

void Record(Stroke stroke, const SDL_FRect& reach, Look look)
{
    // A pixel more on each side, because smoothed edges reach beyond the box.
    const int left = static_cast<int>(std::floor(reach.x)) - 1, top = static_cast<int>(std::floor(reach.y)) - 1;
    const SDL_Rect around{left, top, static_cast<int>(std::ceil(reach.x + reach.w)) + 1 - left,
                          static_cast<int>(std::ceil(reach.y + reach.h)) + 1 - top};
    stroke.clip = clip;
    if (!SDL_IntersectRect(&around, &clip, &stroke.reach)) return;
    SDL_IntersectRect(&stroke.solid, &clip, &stroke.solid);
    stroke.layer = static_cast<int>(strokes.size());
    // The layer isn't part of the look, so a stroke inserted below doesn't make those above it
    // count as changed.
    stroke.look = (look << stroke.kind << KnownTexture::NumberOf(stroke.texture) << stroke.color << clip).sum;
    strokes.push_back(stroke);
}

bool isWithin(const SDL_Rect& inner, const SDL_Rect& outer)
{
    SDL_Rect common;
    return SDL_IntersectRect(&inner, &outer, &common) && SDL_RectEquals(&common, &inner);
}

// Returns the area in which a copied picture is opaque. Where that area ends inside the picture, its edge pixels are
// blended with transparent ones, so they don't count.
SDL_Rect SolidPlace(const Stroke& stroke, const SDL_Rect& solidPart)
{
    SDL_Rect part{}, solid{};
    if (stroke.color.a < 255 || !SDL_IntersectRect(&solidPart, &stroke.from, &part)) return {};
    const auto stretch = [](int first, int length, int from, int fromLength, int to, int toLength, int& start,
                            int& size) {
        const double scale = static_cast<double>(toLength) / fromLength;
        const int before = first - from, after = fromLength - length - before;
        // Skips the columns before the solid part and one more, the blended edge. With 10 columns
        // stretched to 100 and solid ones from 2 to 8, start is 3 * 10 = 30 and end is 100 - 30 =
        // 70. A solid part that reaches the edge of `from` loses nothing there.
        start = to + (before > 0 ? static_cast<int>(std::ceil((before + 1) * scale)) : 0);
        const int end = to + toLength - (after > 0 ? static_cast<int>(std::ceil((after + 1) * scale)) : 0);
        size = std::max(0, end - start);
    };
    stretch(part.x, part.w, stroke.from.x, stroke.from.w, stroke.to.x, stroke.to.w, solid.x, solid.w);
    stretch(part.y, part.h, stroke.from.y, stroke.from.h, stroke.to.y, stroke.to.h, solid.y, solid.h);
    return solid;
}

// If a picture is stretched beyond the size of the screen, reduces `from` and `to` to its visible part, because SDL
// would stretch all of it. `from` consists of whole pixels, so a little more than that part may remain.
void CropToVisible(const SDL_Rect& visible, SDL_Rect& from, SDL_Rect& to)
{
    const SDL_Rect screen = WholeScreen();
    SDL_Rect shown;
    if ((from.w == to.w && from.h == to.h) || to.w * to.h <= screen.w * screen.h ||
        !SDL_IntersectRect(&visible, &to, &shown))
        return;
    const auto cut = [](int shown, int shownLength, int& from, int& fromLength, int& to, int& toLength) {
        const double scale = static_cast<double>(toLength) / fromLength;
        // Rounds outwards to whole pixels of the picture and then places `to` by them, so that the
        // scale stays the same. With 10 pixels stretched from 0 to 4000, of which 1000 to 2000 is
        // visible, first = 2, end = 5 and start = 800: 3 pixels cover 800 to 2000.
        const int first = static_cast<int>((shown - to) / scale);
        const int end = std::min(fromLength, static_cast<int>(std::ceil((shown + shownLength - to) / scale)));
        const int start = static_cast<int>(std::lround(first * scale));
        from += first;
        fromLength = end - first;
        to += start;
        toLength = static_cast<int>(std::lround(end * scale)) - start;
    };
    cut(shown.x, shown.w, from.x, from.w, to.x, to.w);
    cut(shown.y, shown.h, from.y, from.h, to.y, to.h);
}

SDL_FRect Exact(const SDL_Rect& rect)
{
    return {static_cast<float>(rect.x), static_cast<float>(rect.y), static_cast<float>(rect.w),
            static_cast<float>(rect.h)};
}
}

void FrameRenderer::Begin(SDL_Color newGround)
{
    SDL_RendererInfo info{};
    SDL_GetRendererInfo(Canvas::renderer, &info);
    isRecording = info.flags & SDL_RENDERER_SOFTWARE;
    ++frame;
    ground = newGround;
    clip = WholeScreen();
    strokes.clear();
    allCorners.clear();
    allOrders.clear();
    pixelsPainted = 0;
    // Without recording, the calls that follow paint at once, so the ground has to be there before
    // them.
    if (!isRecording) PaintPlace(clip);
}

void FrameRenderer::End()
{
    if (isRecording) {
        RemoveHidden();
        // Comparing makes sense only if the same renderer still shows the last frame, on ground of
        // the same colour. Otherwise the whole screen is painted.
        isScreenKnown = isScreenKnown && knownGeneration == Canvas::generation &&
                        std::memcmp(&ground, &groundBefore, sizeof(ground)) == 0;
        if (isScreenKnown)
            for (const SDL_Rect& place : FindChanges()) PaintPlace(place);
        else
            PaintPlace(WholeScreen());
        before.swap(strokes);
        std::swap(covers, coversBefore);
        isScreenKnown = true;
        knownGeneration = Canvas::generation;
        groundBefore = ground;
    }
    SDL_RenderSetClipRect(Canvas::renderer, nullptr);
    SDL_RenderFlush(Canvas::renderer);
}

void FrameRenderer::Examine(SDL_Texture* texture, const SDL_Surface& pixels)
{
    KnownTexture::Examine(texture, pixels);
}

void FrameRenderer::Destroy(SDL_Texture* texture)
{
    // What is stored under this pointer has to go too, since a later texture may get the same
    // address.
    if (texture) {
        KnownTexture::Forget(texture);
        TurnedPicture::Forget(texture);
    }
    SDL_DestroyTexture(texture);
}

void FrameRenderer::Forget()
{
    isScreenKnown = false;
}

int FrameRenderer::PixelsPainted()
{
    return pixelsPainted;
}

void FrameRenderer::SetClip(const SDL_Rect& newClip)
{
    clip = newClip;
    if (!isRecording) SDL_RenderSetClipRect(Canvas::renderer, &clip);
}

void FrameRenderer::Fill(const SDL_Rect& place, SDL_Color color)
{
    if (color.a == 0) return; // such as the transparent middle of a frame
    Stroke stroke{.kind = Kind::Fill, .to = place, .color = color};
    if (color.a == 255) stroke.solid = place;
    isRecording ? Record(stroke, Exact(place), Look() << place) : Paint(stroke);
}

void FrameRenderer::Copy(SDL_Texture* texture, const SDL_Rect& from, const SDL_Rect& to, bool isFlat)
{
    Stroke stroke{.kind = Kind::Copy, .texture = texture, .from = from, .to = to, .color = TintOf(texture)};
    stroke.isFlat = isFlat;
    // Has to come before SolidPlace(), which works with the cropped `from` and `to`. Flat pieces
    // are left whole here, since PaintFlat() cuts them later.
    if (isRecording && !isFlat) CropToVisible(clip, stroke.from, stroke.to);
    if (const KnownTexture* known = KnownTexture::Find(texture)) {
        const auto tinted = [](Uint8 part, Uint8 tint) { return static_cast<Uint8>(part * tint / 255); };
        const SDL_Color colour = known->colour, tint = stroke.color;
        // A part that has only one colour becomes a fill in the tinted colour, which Fill() drops
        // if it's fully transparent.
        if (isWithin(from, known->plain))
            return Fill(to, {tinted(colour.r, tint.r), tinted(colour.g, tint.g), tinted(colour.b, tint.b),
                             tinted(colour.a, tint.a)});
        stroke.isOpaque = tint.a == 255 && isWithin(from, known->solid);
        stroke.solid = SolidPlace(stroke, known->solid);
    }
    isRecording ? Record(stroke, Exact(stroke.to), Look() << stroke.from << stroke.to) : Paint(stroke);
}

void FrameRenderer::CopyTurned(SDL_Texture* texture, const SDL_Rect& from, const SDL_FRect& to, double angle, int flip)
{
    const Stroke stroke{.kind = Kind::Turned,
                        .texture = texture,
                        .from = from,
                        .place = to,
                        .color = TintOf(texture),
                        .angle = angle,
                        .flip = flip};
    if (!isRecording) return Paint(stroke);
    const float across = std::hypot(to.w, to.h);
    // The square around the circle on which the corners turn, so it fits at any angle. A box of 30
    // x 40 has a diagonal of 50: the reach goes 10 beyond its left and right sides, and 5 beyond
    // its top and bottom.
    const SDL_FRect reach{to.x + (to.w - across) / 2, to.y + (to.h - across) / 2, across, across};
    Record(stroke, angle == 0 ? to : reach, Look() << from << to << angle << flip);
}

void FrameRenderer::Triangles(SDL_Texture* texture, std::span<const SDL_Vertex> corners, std::span<const int> order)
{
    if (corners.empty()) return;
    Stroke stroke{.kind = Kind::Triangles, .texture = texture, .color = TintOf(texture)};
    // The corners are copied, since the caller's span may be gone when End() paints. The entries
    // of `order` can stay as they are, because Paint() passes the address of the stroke's first
    // corner.
    stroke.firstCorner = static_cast<int>(allCorners.size());
    stroke.cornerCount = static_cast<int>(corners.size());
    stroke.firstOrder = static_cast<int>(allOrders.size());
    stroke.orderCount = static_cast<int>(order.size());
    allCorners.insert(allCorners.end(), corners.begin(), corners.end());
    allOrders.insert(allOrders.end(), order.begin(), order.end());
    if (!isRecording) return Paint(stroke);
    Look look;
    float left = corners[0].position.x, top = corners[0].position.y, right = left, bottom = top;
    for (const SDL_Vertex& corner : corners) {
        look << corner.position << corner.color << corner.tex_coord;
        left = std::min(left, corner.position.x), right = std::max(right, corner.position.x);
        top = std::min(top, corner.position.y), bottom = std::max(bottom, corner.position.y);
    }
    for (const int corner : order) look << corner;
    Record(stroke, {left, top, right - left, bottom - top}, look);
}
