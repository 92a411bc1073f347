// Lists the scene's active objects in drawing order. The screen draws the list forward; touches search it backward for
// the object that they hit.
#pragma once

#include "engine/geometry.h"

#include <vector>

class SceneObject;

// Maps points to other places, for example those of an object to the screen. `right` and `up` are the mapped axes.
struct Transform {
    Vector2 right{1, 0}, up{0, 1}, origin{};

    Vector2 operator*(Vector2 local) const { return origin + right * local.x + up * local.y; }
    // Returns the transform that applies `inner` first, and then this one.
    Transform operator*(const Transform& inner) const
    {
        return {right * inner.right.x + up * inner.right.y, right * inner.up.x + up * inner.up.y, *this * inner.origin};
    }
    Vector2 ToLocal(Vector2 point) const;
    Transform Below(const SceneObject& object) const;
    // Returns the upright rectangle around `local`, a rectangle in the object's units.
    Rect Around(const Rect& local) const;
};

struct DrawItem {
    SceneObject* object;
    Transform transform;
    float alpha;          // alpha of the object's own panel, multiplied by that of all panels and widgets above
    Rect clip;            // what the panels above and the object's own one leave visible, on the screen
    float resolution = 1; // the lowest resolution among the object's own panel and those above
};

// Builds the list from the scene as it is now, by walking through all of it.
std::vector<DrawItem> BuildDrawList();
