/*
 * Finds the pictures of both widgets and draws them into the object's box. Each lookup is kept
 * together with the name it was made for, even when it failed, so drawing every frame neither
 * searches nor logs again until the name changes. Waking gives an object without a size that of
 * its picture. Drawing then works with two rectangles: the box in units, and the visible part of
 * the picture in shares from 0 to 1.
 */
#include "engine/widgets/sprite.h"

#include "engine/log.h"
#include "engine/resources.h"
#include "engine/screen.h"
#include "engine/widgets/canvas.h"

#include <algorithm>

DEFINE_CLASS(Sprite)
DEFINE_CLASS(Texture)

namespace {
bool isFlippedX(Flip flip)
{
    return flip == Flip::Horizontally || flip == Flip::Both;
}
bool isFlippedY(Flip flip)
{
    return flip == Flip::Vertically || flip == Flip::Both;
}

// Shortens a length to the share `part`, keeping its beginning or, with `fromEnd`, its end.
void Shorten(float& start, float& length, float part, bool fromEnd)
{
    // Keeping 0.25 of a length of 100 that starts at 0 gives 75 to 100 from the end, or else 0 to
    // 25.
    if (fromEnd) start += length * (1 - part);
    length *= part;
}
}

Picture* Sprite::Find() const
{
    if (atlas == foundAtlas && sprite == foundSprite) return picture; // a missing sprite is only logged once
    foundAtlas = atlas;
    foundSprite = sprite;
    picture = nullptr;
    if (sprite.empty()) return nullptr;
    if (const Atlas* found = Resources::LoadAtlas(atlas)) {
        picture = found->Find(sprite);
        if (!picture) Log::Error(object().name + ": no sprite " + sprite + " in the atlas " + atlas);
    }
    return picture;
}

Vector2 Sprite::NaturalSize() const
{
    const Picture* found = Find();
    return found ? found->Size() : Vector2{};
}

std::string Sprite::FieldProblem() const
{
    // Looks the sprite up directly instead of through Find(), so that a check neither logs an
    // error nor changes what is remembered.
    const Atlas* found = sprite.empty() ? nullptr : Resources::LoadAtlas(atlas);
    return sprite.empty() || (found && found->Has(sprite)) ? "" : "no sprite '" + sprite + "' in the atlas " + atlas;
}

void Sprite::OnWake()
{
    if (object().size == Vector2{}) object().size = NaturalSize();
}

void Sprite::Draw(Canvas& canvas)
{
    Picture* found = Find();
    const float part = std::clamp(fill, 0.0f, 1.0f);
    if (!found || part <= 0) return;
    Rect box = BoxAround({}, object().size), shown{0, 0, 1, 1};
    const bool isSideways = fillFrom == FillFrom::Left || fillFrom == FillFrom::Right;
    const bool fromEnd = fillFrom == FillFrom::Right || fillFrom == FillFrom::Top;
    if (sliced) {
        // At least as long as both ends together, so that a round bar stays round.
        const Vector2 size = found->Size();
        const float edge = std::min({corner, size.x / 2, size.y / 2});
        const float length = isSideways ? box.width : box.height;
        // A bar 100 long with an edge of 20 keeps at least 0.4 of its length, so a fill of 0.1
        // still shows 40 units. A length of 0 would otherwise be divided by.
        const float least = length > 0 ? std::min(1.0f, 2 * edge / length) : 1;
        const float kept = part == 1 ? 1 : std::max(part, least);
        isSideways ? Shorten(box.left, box.width, kept, fromEnd) : Shorten(box.bottom, box.height, kept, fromEnd);
        canvas.DrawSliced(*found, box, edge, color);
        return;
    }
    isSideways ? Shorten(box.left, box.width, part, fromEnd) : Shorten(box.bottom, box.height, part, fromEnd);
    // The picture loses the same share as the box; otherwise the whole picture would be squeezed
    // into the shorter box.
    isSideways ? Shorten(shown.left, shown.width, part, fromEnd) : Shorten(shown.bottom, shown.height, part, fromEnd);
    canvas.Draw(*found, box, color, shown, isFlippedX(flip), isFlippedY(flip));
}

Picture* Texture::Find() const
{
    if (picture != foundPath) {
        foundPath = picture;
        found = picture.empty() ? nullptr : Picture::Find(picture);
        if (!found && !picture.empty()) Log::Error(object().name + ": there is no picture " + picture);
    }
    return found;
}

void Texture::Show(Picture& own)
{
    // Marks the current path as already looked up, so that Find() returns this picture until the
    // path changes.
    foundPath = picture;
    found = &own;
}

std::string Texture::FieldProblem() const
{
    return picture.empty() || Picture::Find(picture) ? "" : "there is no picture '" + picture + "'";
}

void Texture::OnWake()
{
    if (object().size == Vector2{})
        if (const Picture* shown = Find()) object().size = shown->Size();
}

// Returns which part of a picture with the size `natural` is visible: all of it or, with `cover`, what isn't cut off.
Rect Texture::VisiblePart(Vector2 natural) const
{
    const Vector2 size = object().size;
    if (!cover || size.x <= 0 || size.y <= 0 || natural.x <= 0 || natural.y <= 0) return {0, 0, 1, 1};
    // The larger ratio makes the picture fill both directions. For a box of 100 x 100 and a
    // picture of 200 x 100 it is 1, so the middle half of the width shows, from 0.25 to 0.75.
    const float scale = std::max(size.x / natural.x, size.y / natural.y);
    return BoxAround({0.5f, 0.5f}, {size.x / (natural.x * scale), size.y / (natural.y * scale)});
}

void Texture::PrepareAsync() const
{
    Picture* shown = Find();
    if (!shown) return;
    const Rect part = VisiblePart(shown->Size());
    Canvas::PrepareAsync(*shown, {object().size.x / part.width, object().size.y / part.height});
}

void Texture::Draw(Canvas& canvas)
{
    Picture* shown = Find();
    if (!shown) return;
    const Vector2 size = object().size;
    const Rect part = VisiblePart(shown->Size());
    // The size of the entire picture, including what is cut off: if half of the width shows in a
    // box 100 wide, it is 200.
    const Vector2 whole{size.x / part.width, size.y / part.height};
    if (async && Screen::hasWindow() && !Canvas::PrepareAsync(*shown, whole, canvas.Sharpness())) return;
    canvas.Draw(*shown, BoxAround({}, size), color, part, isFlippedX(flip), isFlippedY(flip));
}
