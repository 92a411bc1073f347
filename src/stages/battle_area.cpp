/*
 * Answers geometric questions about the battlefield: where a random point in a circle lies, where
 * a dragged figure may go, and whether a target is inside an area of some shape. The overloads
 * that take a Unit fetch the world bounds of its figure and pass them to the overload for Bounds.
 * A unit without a figure is never hit. Square, horizontal and vertical areas all end in one box
 * test.
 */
#include "stages/battle_area.h"

#include "engine/collider.h"
#include "engine/random.h"
#include "figures/figure.h"
#include "units/unit.h"
#include "units/unit_extension.h"

#include <algorithm>
#include <cmath>

static constexpr float endless = 50; // metres; longer than any battlefield

// The unit must have a figure; callers check that first.
static Bounds BoundsOf(const Unit& unit)
{
    return unit.figure->box->WorldBounds();
}

Vector3 BATTLEAREA::RandomPoint(Vector3 center, float radius)
{
    // The square root spreads the points evenly over the area instead of crowding them at the
    // center. For a radius of 4, a draw of 0.25 gives a distance of 2, and that inner circle is a
    // quarter of the area.
    const float way = radius * std::sqrt(Random::Range(0.0f, 1.0f)), angle = Random::Range(0.0f, 6.2831853f);
    return center + Vector3{way * std::cos(angle), 0, way * std::sin(angle)};
}

void BATTLEAREA::Drag(Figure& figure, Vector3 position)
{
    if (figure.unit && figure.unit->attribute.form() == UnitFormName::Structure) return;
    // Only a step from inside to outside is held back. A figure that is already outside moves
    // freely, so it can still walk in.
    const bool leaves =
        UnitExtension::IsInBattleGround(figure.position()) && !UnitExtension::IsInBattleGround(position);
    figure.object().SetWorldPosition(leaves ? UnitExtension::ClosestPointInBattleGround(position) : position);
}

bool BATTLEAREA::CircularIntersects(const Bounds& target, Vector3 center, float radius)
{
    // Only the center of the target's box counts, not its size, and height is ignored. A center
    // exactly on the rim is a hit.
    const Vector3 way = target.center - center;
    return std::hypot(way.x, way.z) <= radius;
}

bool BATTLEAREA::RadialIntersects(Vector3 targetPosition, Vector3 center, Vector3 forward, float degree)
{
    const Vector3 way = (targetPosition - center).Normalized(), ahead = forward.Normalized();
    if (way == Vector3{}) return true; // the target is exactly at `center`
    // Rounding can push the dot product slightly past 1, where acos would return NaN, hence the
    // clamp.
    const float angle = std::acos(std::clamp(Dot(way, ahead), -1.0f, 1.0f)) * 57.29578f;
    // `degree` is the full opening: 90 reaches 45 to either side of `forward`. Distance isn't
    // checked here.
    return angle <= degree * 0.5f;
}

bool BATTLEAREA::SquareIntersects(const Bounds& target, Vector3 center, float x, float y, float z)
{
    // Bounds takes half sizes, while x, y and z are full side lengths.
    return target.Meets({center, {x / 2, y / 2, z / 2}});
}

bool BATTLEAREA::LinearIntersects(const Bounds& target, Vector3 center, Vector3 forward, float range, float width)
{
    const Quaternion turn = Quaternion::Looking(forward);
    const Vector3 right = turn * Vector3{width / 2, 0, 0}, up = turn * Vector3{0, width / 2, 0},
                  ahead = turn * Vector3{0, 0, range / 2};
    // Builds the axis-aligned box around the turned beam. For a range of 10 and a width of 2,
    // looking diagonally between x and z, the half sizes are about 4.24, 1 and 4.24.
    const Vector3 extents{std::abs(right.x) + std::abs(up.x) + std::abs(ahead.x),
                          std::abs(right.y) + std::abs(up.y) + std::abs(ahead.y),
                          std::abs(right.z) + std::abs(up.z) + std::abs(ahead.z)};
    // `center` is where the beam starts, so the box is moved forward by half the range.
    return target.Meets({center + ahead, extents});
}

bool BATTLEAREA::HorizontalIntersects(const Bounds& target, Vector3 center, float range)
{
    // `range` reaches to both sides along z: 3 covers a strip 6 deep.
    return SquareIntersects(target, center, endless, endless, range * 2);
}

bool BATTLEAREA::VerticalIntersects(const Bounds& target, Vector3 center, float range)
{
    // The same strip, but limited along x and endless along z.
    return SquareIntersects(target, center, range * 2, endless, endless);
}

bool BATTLEAREA::CircularIntersects(const Unit& target, Vector3 center, float radius)
{
    return target.figure && CircularIntersects(BoundsOf(target), center, radius);
}
bool BATTLEAREA::LinearIntersects(const Unit& target, Vector3 center, Vector3 forward, float range, float width)
{
    return target.figure && LinearIntersects(BoundsOf(target), center, forward, range, width);
}
bool BATTLEAREA::HorizontalIntersects(const Unit& target, Vector3 center, float range)
{
    return target.figure && HorizontalIntersects(BoundsOf(target), center, range);
}
bool BATTLEAREA::VerticalIntersects(const Unit& target, Vector3 center, float range)
{
    return target.figure && VerticalIntersects(BoundsOf(target), center, range);
}
