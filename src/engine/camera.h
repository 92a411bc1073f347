// A viewpoint on the world: the place and direction of its object. Heights above the ground show in full, however
// steeply it looks down: bodies are drawn upright, and what hangs on them must stay with them.
// Points of the interface are in screen units from the middle of the screen, y upward, with the depth before the camera
// as z.
#pragma once

#include "engine/scene_object.h"

struct Ray {
    Vector3 origin, direction;
};

class Camera : public Behaviour {
    CLASS(Camera, Behaviour)
    FIELDS_OF(Super, fieldOfView, orthographicSize)

    static constexpr float near = 0.1f; // nothing nearer is seen

    // Of a screen that is 1920 units high.
    float fieldOfView = 40;     // degrees from the lower edge to the upper one
    float orthographicSize = 0; // half the height that is seen, in metres; 0 for perspective

    Rect view{0, 0, 1, 1}; // the part of the screen that it fills

    // The one that is being drawn; none outside of drawing.
    static inline Ref<Camera> rendering;

    Vector3 ToInterface(Vector3 point) const;
    Vector3 FromInterface(Vector3 interfacePoint) const;

    // Through a place of the interface into the world.
    Ray ScreenRay(Vector3 interfacePoint) const;

    // How many units of the interface a metre takes at this depth.
    float UnitsPerMetre(float depth) const;

private:
    Vector2 ViewCenter() const; // on the screen
    // A point of the world as it stands in the picture, leaning back with all bodies, and the way back.
    Vector3 Lean(Vector3 point) const;
    Vector3 Straighten(Vector3 point) const;
};
