// Tests whether a target lies within an area of the battlefield. Angles are in degrees.
#pragma once

#include "engine/geometry.h"

class Figure;
class Unit;

struct BATTLEAREA {
    // Returns a random point of the circle at the centre's height. All points are equally likely.
    static Vector3 RandomPoint(Vector3 center, float radius);
    // Moves a figure that an ability pulls or pushes. Structures stay, and a figure inside the battlefield can't be
    // moved out of it.
    static void Drag(Figure& figure, Vector3 position);

    // Test the distance to the target's centre, ignoring heights.
    static bool CircularIntersects(const Bounds& target, Vector3 center, float radius);
    static bool CircularIntersects(const Unit& target, Vector3 center, float radius);
    // Tests a sector of `degree` degrees with `forward` in its middle, at any distance.
    static bool RadialIntersects(Vector3 targetPosition, Vector3 center, Vector3 forward, float degree);
    // Test a strip of length `range` that starts at `center`. A diagonal strip also hits what lies outside of it but
    // within its axis-aligned bounding box.
    static bool LinearIntersects(const Bounds& target, Vector3 center, Vector3 forward, float range, float width);
    static bool LinearIntersects(const Unit& target, Vector3 center, Vector3 forward, float range, float width);
    // Tests a box whose sides are `x`, `y` and `z` metres long.
    static bool SquareIntersects(const Bounds& target, Vector3 center, float x, float y, float z);
    // Test a band across the whole battlefield (Horizontal) or along it (Vertical), `range` to each side of `center`.
    static bool HorizontalIntersects(const Bounds& target, Vector3 center, float range);
    static bool HorizontalIntersects(const Unit& target, Vector3 center, float range);
    static bool VerticalIntersects(const Bounds& target, Vector3 center, float range);
    static bool VerticalIntersects(const Unit& target, Vector3 center, float range);
};
