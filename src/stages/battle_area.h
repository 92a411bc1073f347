// Whether something lies within an area of the battlefield. Angles are in degrees.
#pragma once

#include "platform/geometry.h"

class Figure;
class Unit;

struct BATTLEAREA {
    // Any point on the ground within the radius, all equally likely.
    static Vector3 RandomPoint(Vector3 center, float radius);
    // Puts a body elsewhere by force, but never out of the battleground, where nobody could reach it.
    static void Drag(Figure& figure, Vector3 position);

    // The middle of the target counts, on the ground.
    static bool CircularIntersects(const Bounds& target, Vector3 center, float radius);
    static bool CircularIntersects(const Unit& target, Vector3 center, float radius);
    // Within half the angle to either side, at any distance.
    static bool RadialIntersects(Vector3 targetPosition, Vector3 center, Vector3 forward, float degree);
    // A line from the centre, so long and so wide. A slanting one reaches as far as the upright box around it.
    static bool LinearIntersects(const Bounds& target, Vector3 center, Vector3 forward, float range, float width);
    static bool LinearIntersects(const Unit& target, Vector3 center, Vector3 forward, float range, float width);
    static bool SquareIntersects(const Bounds& target, Vector3 center, float x, float y, float z);
    // A band across the field, or along it, that reaches so far to both sides.
    static bool HorizontalIntersects(const Bounds& target, Vector3 center, float range);
    static bool HorizontalIntersects(const Unit& target, Vector3 center, float range);
    static bool VerticalIntersects(const Bounds& target, Vector3 center, float range);
    static bool VerticalIntersects(const Unit& target, Vector3 center, float range);
};
