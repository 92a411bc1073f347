// What of the scene is seen, in the order of drawing: the screen draws it forward, a touch looks for
// its receiver backward.
#pragma once

#include "engine/geometry.h"

#include <vector>

class SceneObject;

// Where an object's middle lies on the screen and where its own axes point.
struct Place {
    Vector2 right{1, 0}, up{0, 1}, origin{};

    Vector2 operator*(Vector2 local) const { return origin + right * local.x + up * local.y; }
    Vector2 ToLocal(Vector2 point) const;
    Place Below(const SceneObject& object) const;
    // The upright rectangle around a turned one.
    Rect Around(const Rect& local) const;
};

struct DrawItem {
    SceneObject* object;
    Place place;
    float alpha;          // of the panels and widgets above, and of its own panel
    Rect clip;            // on the screen
    float resolution = 1; // of the panels above, and of its own panel
};

// Every active object, as it stands now.
std::vector<DrawItem> BuildDrawList();
