/*
 * Draws boxes, pictures and texts through FrameRenderer, converting units with y up into pixels
 * with y down. Begin sets the transform, alpha, sharpness and clip that the drawing methods then
 * use, so it must come first. Upright content is mostly rounded to whole pixels and copied from
 * textures made for its size, which keeps it sharp. Turned content becomes rotated copies or
 * triangles. Tints stay on a texture after drawing, so each path sets its own before it draws.
 */
#include "engine/widgets/canvas.h"

#include "engine/atlas.h"
#include "engine/font.h"
#include "engine/widgets/frame_renderer.h"
#include "engine/widgets/text_layout.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <vector>

namespace {
// Halves go up for negative values too: -0.5 becomes 0 and -1.5 becomes -1. Moving something by
// whole pixels therefore never changes how it's rounded.
int Rounded(float value)
{
    return static_cast<int>(std::floor(value + 0.5f));
}
Uint8 Byte(float part)
{
    return static_cast<Uint8>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f);
}
SDL_Color ToBytes(Color color, float alpha)
{
    return {Byte(color.r), Byte(color.g), Byte(color.b), Byte(color.a * alpha)};
}
void Tint(SDL_Texture* texture, SDL_Color color)
{
    SDL_SetTextureColorMod(texture, color.r, color.g, color.b);
    SDL_SetTextureAlphaMod(texture, color.a);
}
// At least one pixel, so that a tiny picture still has a texture, and at most 4096, which limits
// its memory.
int PixelsOf(float length, float sharpness)
{
    return std::clamp(Rounded(length * sharpness), 1, 4096);
}
// Returns the picture's texture for a size in units, with `sharpness` pixels per unit.
SDL_Texture* TextureOf(Picture& picture, Vector2 size, float sharpness)
{
    return picture.Texture(PixelsOf(size.x, sharpness), PixelsOf(size.y, sharpness));
}
}

void Canvas::Begin(const DrawItem& shown, float newAlpha, float restingScale)
{
    transform = shown.transform;
    alpha = newAlpha;
    // Depends on `restingScale` and not on the transform, so an object whose transform changes in
    // each frame can keep using the same texture.
    sharpness = restingScale * pixelsPerUnit;
    const Vector2 upperLeft = ToPixels({shown.clip.left, shown.clip.bottom + shown.clip.height});
    const Vector2 lowerRight = ToPixels({shown.clip.left + shown.clip.width, shown.clip.bottom});
    SDL_Rect clip{Rounded(upperLeft.x), Rounded(upperLeft.y), 0, 0};
    // Sizes come from the rounded edges and aren't rounded themselves. Edges at 10.4 and 20.6
    // become 10 and 21, which gives a width of 11, and an area that begins at 20.6 joins without a
    // gap.
    clip.w = Rounded(lowerRight.x) - clip.x;
    clip.h = Rounded(lowerRight.y) - clip.y;
    FrameRenderer::SetClip(clip);
}

// `middle` is the pixel where the units have their origin. With 2 pixels per unit and the middle
// at (270, 480), the point (10, 20) lands on (290, 440).
Vector2 Canvas::ToPixels(Vector2 point) const
{
    return {middle.x + point.x * pixelsPerUnit, middle.y - point.y * pixelsPerUnit};
}

void Canvas::Box(const Rect& box, Color color)
{
    // A fill can only be an upright rectangle of pixels. Any other box is drawn as a stretched
    // white pixel, which takes on the colour through its tint.
    if (!isUpright()) {
        static SDL_Texture* white = nullptr;
        static int whiteGeneration = -1;
        // A texture belongs to the renderer that made it, so it's made anew when `generation` has
        // changed.
        if (whiteGeneration != generation) {
            white = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, 1, 1);
            const Uint32 pixel = 0xffffffff;
            SDL_UpdateTexture(white, nullptr, &pixel, 4);
            SDL_SetTextureBlendMode(white, SDL_BLENDMODE_BLEND);
            whiteGeneration = generation;
        }
        Copy(white, {0, 0, 1, 1}, box, color, false, false);
        return;
    }
    const Vector2 upperLeft = ToPixels(transform * Vector2{box.left, box.bottom + box.height});
    const Vector2 lowerRight = ToPixels(transform * Vector2{box.left + box.width, box.bottom});
    SDL_Rect pixels{Rounded(upperLeft.x), Rounded(upperLeft.y), 0, 0};
    // At least a pixel, so that thin lines stay visible in a small window.
    pixels.w = std::max(1, Rounded(lowerRight.x) - pixels.x);
    pixels.h = std::max(1, Rounded(lowerRight.y) - pixels.y);
    FrameRenderer::Fill(pixels, ToBytes(color, alpha));
}

// Rounds upright pieces to whole pixels. A piece that is less than a pixel larger or smaller than its source isn't
// stretched.
void Canvas::Copy(SDL_Texture* texture, const SDL_Rect& from, const Rect& box, Color color, bool flipX, bool flipY)
{
    Tint(texture, ToBytes(color, alpha));
    const Vector2 center = ToPixels(transform * box.Center());
    // The lengths of the transform's axes are its scale, whatever the rotation.
    const float width = box.width * transform.right.Length() * pixelsPerUnit;
    const float height = box.height * transform.up.Length() * pixelsPerUnit;
    if (isUpright() && !flipX && !flipY) {
        SDL_Rect to;
        // A width of 64.6 for a source of 64 pixels stays 64, so the pixels are copied one to one.
        // At 66 the piece is stretched.
        to.w = std::abs(width - static_cast<float>(from.w)) < 1 ? from.w : Rounded(width);
        to.h = std::abs(height - static_cast<float>(from.h)) < 1 ? from.h : Rounded(height);
        // Uses the final size, so a piece that kept its source's size remains centred: 64 pixels
        // around 100.3 start at 68.
        to.x = Rounded(center.x - static_cast<float>(to.w) / 2);
        to.y = Rounded(center.y - static_cast<float>(to.h) / 2);
        FrameRenderer::Copy(texture, from, to);
        return;
    }
    // SDL can't mirror by rotation, so a mirrored object is drawn flipped.
    if (transform.right.x * transform.up.y - transform.right.y * transform.up.x < 0) flipY = !flipY;
    const SDL_FRect to{center.x - width / 2, center.y - height / 2, width, height};
    // SDL turns clockwise and takes degrees, while the units have y up, hence the minus.
    const double angle = -std::atan2(transform.right.y, transform.right.x) / degreesToRadians;
    const int flip = (flipX ? SDL_FLIP_HORIZONTAL : 0) | (flipY ? SDL_FLIP_VERTICAL : 0);
    FrameRenderer::CopyTurned(texture, from, to, angle, flip);
}

void Canvas::Draw(Picture& picture, const Rect& box, Color color, const Rect& part, bool flipX, bool flipY)
{
    // Also keeps the divisions by the size of the part below from dividing by zero.
    if (box.width <= 0 || box.height <= 0 || part.width <= 0 || part.height <= 0) return;
    // The texture holds the whole picture, so its size is derived from the part: if half of the
    // width fills a box of 50 units, the picture is made for 100.
    SDL_Texture* texture = TextureOf(picture, {box.width / part.width, box.height / part.height}, sharpness);
    if (!texture) return;
    int fullWidth = 0, fullHeight = 0;
    SDL_QueryTexture(texture, nullptr, nullptr, &fullWidth, &fullHeight);
    const auto along = [](float part, int full) { return Rounded(part * static_cast<float>(full)); };
    SDL_Rect source;
    source.x = along(part.left, fullWidth);
    // Parts are measured from the lower edge and texture rows from the upper one. For the lowest
    // quarter of 100 rows, the source starts at 75 and is 25 high.
    source.y = along(1 - part.bottom - part.height, fullHeight);
    source.w = along(part.left + part.width, fullWidth) - source.x;
    source.h = along(1 - part.bottom, fullHeight) - source.y;
    if (source.w > 0 && source.h > 0) Copy(texture, source, box, color, flipX, flipY);
}

// Without a renderer there is nothing to wait for, so that counts as ready. The size is rounded as
// for drawing, so the same size and sharpness lead to the same texture.
bool Canvas::PrepareAsync(Picture& picture, Vector2 size, float sharpness)
{
    return !renderer || picture.BeginTexture(PixelsOf(size.x, sharpness), PixelsOf(size.y, sharpness));
}

void Canvas::Draw(SDL_Texture* texture, const Rect& box, Color color)
{
    SDL_Rect source{};
    // The query fails for a missing texture, and then nothing is drawn.
    if (SDL_QueryTexture(texture, nullptr, nullptr, &source.w, &source.h) == 0)
        Copy(texture, source, box, color, false, false);
}

// Cuts the picture into nine pieces. The four corners keep their proportions, the edges stretch in
// one direction and the middle stretches in both. `corner` is in units, for the picture as well as
// for the box.
void Canvas::DrawSliced(Picture& picture, const Rect& box, float corner, Color color)
{
    const Vector2 size = picture.Size();
    SDL_Texture* texture = TextureOf(picture, size, sharpness);
    if (!texture || box.width <= 0 || box.height <= 0) return;
    int width = 0, height = 0;
    SDL_QueryTexture(texture, nullptr, nullptr, &width, &height);
    // Converts the corner to texture pixels: 10 units of a picture 40 units wide are 20 pixels in
    // a texture of 80. The limit of half the texture keeps opposite corners from overlapping.
    const int edge = std::min({Rounded(corner * static_cast<float>(width) / size.x), width / 2, height / 2});
    const int sourceX[4] = {0, edge, width - edge, width}, sourceY[4] = {0, edge, height - edge, height};

    if (isUpright()) {
        // Neighbouring pieces share their edges to the pixel, so that no gap shows.
        const Vector2 upperLeft = ToPixels(transform * Vector2{box.left, box.bottom + box.height});
        const Vector2 lowerRight = ToPixels(transform * Vector2{box.left + box.width, box.bottom});
        const int left = Rounded(upperLeft.x), top = Rounded(upperLeft.y);
        const int right = Rounded(lowerRight.x), bottom = Rounded(lowerRight.y);
        const float cornerPixels = corner * transform.right.x * pixelsPerUnit;
        // If the corners are within a pixel of their source, they keep its size and stay
        // unstretched.
        int shownEdge = std::abs(cornerPixels - static_cast<float>(edge)) < 1 ? edge : Rounded(cornerPixels);
        // In a box 30 pixels wide, corners of 20 shrink to 15 each. The middle column is then
        // empty and is skipped below.
        shownEdge = std::min({shownEdge, (right - left) / 2, (bottom - top) / 2});
        const int x[4] = {left, left + shownEdge, right - shownEdge, right};
        const int y[4] = {top, top + shownEdge, bottom - shownEdge, bottom};
        Tint(texture, ToBytes(color, alpha));
        for (int row = 0; row < 3; ++row)
            for (int column = 0; column < 3; ++column) {
                // The middle of a round bar may have no pixels of its own. It then repeats the next one.
                const SDL_Rect from{sourceX[column], sourceY[row], std::max(sourceX[column + 1] - sourceX[column], 1),
                                    std::max(sourceY[row + 1] - sourceY[row], 1)};
                const SDL_Rect to{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
                if (to.w > 0 && to.h > 0) FrameRenderer::Copy(texture, from, to, true);
            }
        return;
    }
    // Rotated pieces are drawn as one mesh: separate ones would show gaps between them.
    corner = std::min({corner, box.width / 2, box.height / 2});
    const float x[4] = {box.left, box.left + corner, box.left + box.width - corner, box.left + box.width};
    const float top = box.bottom + box.height;
    // Runs from the upper edge down, in the same order as the texture's rows.
    const float y[4] = {top, top - corner, box.bottom + corner, box.bottom};
    SDL_Vertex corners[16];
    // Nine pieces of two triangles with three corners each make 54 entries.
    int triangles[54], count = 0;
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 4; ++column) {
            const int here = row * 4 + column;
            const Vector2 point = ToPixels(transform * Vector2{x[column], y[row]});
            corners[here] = {{point.x, point.y},
                             ToBytes(color, alpha),
                             {static_cast<float>(sourceX[column]) / static_cast<float>(width),
                              static_cast<float>(sourceY[row]) / static_cast<float>(height)}};
            // The last row and column only close the pieces before them and start none.
            if (row == 3 || column == 3) continue;
            // A step of 4 leads to the corner below, as each row has four. From corner 5 this
            // gives the triangles 5, 6, 9 and 6, 10, 9.
            for (const int next : {0, 1, 4, 1, 5, 4}) triangles[count++] = here + next;
        }
    Tint(texture, {255, 255, 255, 255}); // the corners contain the colour
    FrameRenderer::Triangles(texture, corners, {triangles, static_cast<std::size_t>(count)});
}

// If the corners show the whole picture in the size of its texture, such as the land of a battle, copies it to whole
// pixels. Otherwise returns false and draws nothing.
static bool CopyWhole(SDL_Texture* texture, const SDL_Vertex* corner)
{
    int width = 0, height = 0;
    SDL_QueryTexture(texture, nullptr, nullptr, &width, &height);
    // The corners go around the piece, so 0 and 2 are opposite each other. The tests below expect
    // a rectangle, with 1 next to 0 along the top and 3 below 0.
    const SDL_FPoint start = corner[0].position, end = corner[2].position;
    const SDL_FPoint first = corner[0].tex_coord, last = corner[2].tex_coord;
    const bool isUpright = corner[1].position.y == start.y && corner[3].position.x == start.x;
    const bool isWhole = first.x == 0 && first.y == 0 && last.x == 1 && last.y == 1;
    const auto isAsMade = [](float length, int made) { return std::abs(length - static_cast<float>(made)) < 0.5f; };
    // The lengths keep their sign, so a mirrored piece fails here: -64 is 128 away from a texture
    // width of 64.
    if (!isUpright || !isWhole || !isAsMade(end.x - start.x, width) || !isAsMade(end.y - start.y, height)) return false;
    // One corner's colour stands for the piece, as DrawPieces gives all corners the same tint.
    Tint(texture, corner->color);
    FrameRenderer::Copy(texture, {0, 0, width, height}, {Rounded(start.x), Rounded(start.y), width, height});
    return true;
}

// Draws a piece as a rotated copy instead of triangles, which look rougher without a graphics card. That works for
// rotated pieces that are neither sheared nor mirrored, and for large upright ones: if a copy is partly covered by
// something that moves, only that part is painted again. Returns false for any other piece.
static bool CopyTurned(SDL_Texture* texture, const SDL_Vertex* corner)
{
    const Vector2 along{corner[1].position.x - corner[0].position.x, corner[1].position.y - corner[0].position.y};
    const Vector2 down{corner[3].position.x - corner[0].position.x, corner[3].position.y - corner[0].position.y};
    const float width = along.Length(), height = down.Length();
    const bool isLarge = width > 150 * Canvas::pixelsPerUnit;
    // The second condition asks for sides at right angles: their dot product divided by both
    // lengths is the cosine of the angle, and 0.01 allows a deviation of about half a degree. A
    // piece without area fails, as 0 isn't less than 0.
    const bool isTurned =
        (std::abs(along.y) > 0.5f || isLarge) && std::abs(along.x * down.x + along.y * down.y) < 0.01f * width * height;
    // With y down, the cross product is positive for a normal piece and negative for a mirrored
    // one.
    if (!isTurned || along.x * down.y - along.y * down.x < 0) return false;
    int fullWidth = 0, fullHeight = 0;
    SDL_QueryTexture(texture, nullptr, nullptr, &fullWidth, &fullHeight);
    const auto pixel = [](float part, int full) { return Rounded(part * static_cast<float>(full)); };
    const SDL_FPoint first = corner[0].tex_coord, last = corner[2].tex_coord;
    // Texture coordinates may run backwards, but a source rectangle can't. If x goes from 1 to 0,
    // the source still starts at 0, and the flip below restores the direction.
    const SDL_Rect from{pixel(std::min(first.x, last.x), fullWidth), pixel(std::min(first.y, last.y), fullHeight),
                        pixel(std::abs(last.x - first.x), fullWidth), pixel(std::abs(last.y - first.y), fullHeight)};
    // The piece is described as it would lie before turning: same centre and side lengths, but
    // upright.
    const Vector2 center{corner[0].position.x + (along.x + down.x) / 2, corner[0].position.y + (along.y + down.y) / 2};
    const SDL_FRect to{center.x - width / 2, center.y - height / 2, width, height};
    const int flip = (last.x < first.x ? SDL_FLIP_HORIZONTAL : 0) | (last.y < first.y ? SDL_FLIP_VERTICAL : 0);
    Tint(texture, corner->color);
    // The corners are already in pixels with y down, so unlike in Canvas::Copy the angle needs no
    // minus.
    FrameRenderer::CopyTurned(texture, from, to, std::atan2(along.y, along.x) / degreesToRadians, flip);
    return true;
}

// Returns the scale at which a picture is sharp enough for the pieces shown. Rounds the scale up to fixed steps, so
// that a growing picture doesn't need a new texture in each frame.
static float Detail(std::span<const PictureCorner> corners, Vector2 size)
{
    constexpr float stepsInDouble = 2, tolerance = 0.2f;
    const Vector2 on = corners[1].on - corners[0].on;
    // Compares the first edge's length on the picture with its length on the object. This one edge
    // decides for all pieces, which share one texture.
    const float made = Vector2{on.x * size.x, on.y * size.y}.Length(), shown = (corners[1].at - corners[0].at).Length();
    // Without a length there is no ratio, and its logarithm would be useless.
    if (made <= 0 || shown <= 0) return 1;
    // There are two steps in each doubling: 1, 1.41, 2 and so on. A ratio of 1.5 gives 1.41 and
    // one of 1.6 gives 2. The tolerance lets a ratio exceed a step by about 7% before the next one
    // is taken.
    return std::exp2(std::ceil(std::log2(shown / made) * stepsInDouble - tolerance) / stepsInDouble);
}

// Each group of four corners is a piece. Corners left over after the last full group aren't drawn.
void Canvas::DrawPieces(Picture& picture, std::span<const PictureCorner> corners, Color color)
{
    const Vector2 size = picture.Size();
    if (corners.size() < 4) return;
    SDL_Texture* texture = TextureOf(picture, size, Detail(corners, size) * sharpness);
    if (!texture) return;
    // Static, so that the memory is reused by later calls. `points` is refilled in each call,
    // while `triangles` is kept.
    static std::vector<SDL_Vertex> points;
    static std::vector<int> triangles;
    points.clear();
    const SDL_Color tint = ToBytes(color, alpha);
    for (const PictureCorner& corner : corners) {
        const Vector2 point = ToPixels(transform * corner.at);
        points.push_back({{point.x, point.y}, tint, {corner.on.x, corner.on.y}});
    }
    // Both try to draw a single piece as a copy, the exact one first. If neither fits, they have
    // drawn nothing and the triangles follow.
    if (points.size() == 4 && (CopyWhole(texture, points.data()) || CopyTurned(texture, points.data()))) return;
    // The indices of a piece depend only on its place, so the list just grows when a call has more
    // pieces than those before. With 12 entries for two pieces, it goes on at point 8.
    for (int first = static_cast<int>(triangles.size() / 6) * 4; first < static_cast<int>(points.size()); first += 4)
        for (const int next : {0, 1, 2, 0, 2, 3}) triangles.push_back(first + next);
    Tint(texture, {255, 255, 255, 255}); // the corners contain the colour
    // The list may be longer than needed after an earlier, larger call, so only the part for these
    // pieces is passed on.
    FrameRenderer::Triangles(texture, points, std::span(triangles).first(points.size() / 4 * 6));
}

// `corner` is the text's upper left corner. The layout's positions are whole pixels from there
// with y down, in the resolution for which it was made.
void Canvas::Text(const TextLayout& layout, Vector2 corner, Color color, float outline, int visible, bool ownColors)
{
    Font& font = Font::OfSize(layout.fontPixels);
    const float made = layout.request.pixelsPerUnit; // the layout's pixels per unit
    const bool isBold = layout.request.font >= boldFrom;
    // A thin outline gets at least one pixel, or rounding would make it vanish at small sizes.
    const int outlinePixels = outline > 0 ? std::max(1, Rounded(outline * made)) : 0;
    const float scale = transform.right.x * pixelsPerUnit / made; // from the layout's pixels to those of the screen
    // Glyphs can be copied pixel by pixel only if the layout was made for the present scale and
    // both axes are scaled alike.
    const bool isExact = isUpright() && std::abs(scale - 1) < 0.001f && transform.up.y == transform.right.x;
    const Vector2 start = ToPixels(transform * corner);
    // The start is rounded once and whole pixels are added to it, so the distances between the
    // letters stay as the layout made them.
    const int startX = Rounded(start.x), startY = Rounded(start.y);
    // Adds all glyphs to their pages first: a page that changes between two characters would be sent to the renderer
    // again.
    for (const TextLayout::Character& character : layout.characters)
        font.Find(character.character, outlinePixels, isBold);
    for (const TextLayout::Character& character : layout.characters) {
        // A negative `visible` shows everything, and 3 shows the indices 0 to 2. Hidden characters
        // are skipped without ending the loop, so the order of the indices doesn't matter.
        if (visible >= 0 && character.index >= visible) continue;
        const Glyph& glyph = font.Find(character.character, outlinePixels, isBold);
        if (glyph.page < 0) continue;
        SDL_Texture* page = Font::Page(glyph.page);
        // A character's own colour replaces that of the text, but the alpha values are multiplied,
        // so the whole text fades together.
        const Color shown =
            ownColors && character.color ? character.color->WithAlpha(character.color->a * color.a) : color;
        const int x = character.x + glyph.left, y = character.y + glyph.top;
        const SDL_Rect from{glyph.x, glyph.y, glyph.width, glyph.height};
        if (isExact) {
            Tint(page, ToBytes(shown, alpha));
            const SDL_Rect to{startX + x, startY + y, glyph.width, glyph.height};
            FrameRenderer::Copy(page, from, to);
        } else {
            // Converts back to units with y up, where a box starts at its lower edge. With 2
            // pixels per unit, a glyph 20 pixels high at y = 10 in a text at 50 goes from 35 to
            // 45.
            const Rect box{corner.x + static_cast<float>(x) / made,
                           corner.y - static_cast<float>(y + glyph.height) / made,
                           static_cast<float>(glyph.width) / made, static_cast<float>(glyph.height) / made};
            Copy(page, from, box, shown, false, false);
        }
    }
}
