/*
 * Looks up a picture by its path and draws it as a sector, flat on the ground, or standing as a
 * single quadrilateral.
 */
#include "engine/world/world_sprite.h"

#include "engine/atlas.h"

#include <array>
#include <cmath>

DEFINE_CLASS(WorldSprite)

Picture* WorldSprite::Find() const
{
    if (sprite.empty()) return nullptr;
    const std::string path = "Atlases/" + atlas + "/" + sprite;
    if (path != foundPath) {
        // Set before the search, so a path without a picture isn't searched again in each frame.
        foundPath = path;
        picture = Picture::Find(path);
    }
    return picture;
}

std::string WorldSprite::FieldProblem() const
{
    return sprite.empty() || Find() ? std::string() : "there is no sprite " + atlas + "/" + sprite;
}

void WorldSprite::Draw(WorldCanvas& canvas)
{
    Picture* shown = Find();
    if (!shown) return;
    const Vector3 scale = object().WorldScale();
    const Vector2 metres{size.x * scale.x, size.y * scale.y};
    // From 360 degrees on, the whole picture is drawn below; `fill` and `isRepeated` matter only
    // there.
    if (isLying && degree < 360)
        return canvas.DrawSector(*shown, object().WorldPosition(), object().Forward(), metres.x / 2, degree,
                                 Toned(color));
    if (isLying)
        return canvas.DrawLying(*shown, object().WorldPosition(), object().Forward(), metres, Toned(color), fill,
                                isRepeated);

    const float aim = isAimed ? canvas.AngleOf(object().WorldPosition(), object().Forward()) : 0;
    const float angle = (turn + aim) * degreesToRadians, sine = std::sin(angle), cosine = std::cos(angle);
    // A negative `aside` swaps the left and right corners while their picture coordinates stay,
    // which mirrors the picture.
    const float lower = isCentered ? -metres.y / 2 : 0, aside = flip ? -metres.x / 2 : metres.x / 2;
    // A picture that points to the left is mirrored, so that it isn't upside down.
    const bool isUpsideDown = isAimed && std::abs(aim) > 90;
    const auto corner = [&](float x, float y, float onX, float onY) {
        // At an aim of 180 degrees the rotation turns the picture's top down; reversing the
        // vertical coordinate puts it up again.
        if (isUpsideDown) onY = 1 - onY;
        // Rotates counterclockwise around the object's position, which is the middle of the lower
        // edge unless `isCentered` is set.
        return PictureCorner{{x * cosine - y * sine, x * sine + y * cosine}, {onX, onY}};
    };
    const std::array corners{corner(-aside, lower + metres.y, 0, 0), corner(aside, lower + metres.y, 1, 0),
                             corner(aside, lower, 1, 1), corner(-aside, lower, 0, 1)};
    canvas.DrawFacing(*shown, object().WorldPosition(), corners, Toned(color));
}
