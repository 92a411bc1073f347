// Shows the world as seen from its object. The camera looks down on the battlefield, but the drawings of figures aren't
// foreshortened: they stand like cardboard figures that lean back to face the camera. So a metre of height is as long
// on the screen as a metre of width, and ToInterface() takes this into account for health bars and effects.
//
// Interface points are in screen units; their z is the distance in front of the camera, in metres.
#pragma once

#include "engine/scene_object.h"

struct Ray {
    Vector3 origin, direction;
};

class Camera : public Behaviour {
    CLASS(Camera, Behaviour)
    FIELDS_OF(Super, fieldOfView, orthographicSize)

    static constexpr float near = 0.1f; // metres; anything nearer is invisible

    // How much of the world is visible between the lower and the upper edge of a screen that is 1920 units high. Taller
    // screens show more.
    float fieldOfView = 40;     // degrees
    float orthographicSize = 0; // half the visible height in metres, or 0 for a perspective view

    Rect view{0, 0, 1, 1}; // the part of the screen that the camera fills; 1 is the whole width or height

    static inline Ref<Camera> rendering; // the camera whose picture is being drawn, or `nullptr`

    // Convert between points in the world and interface points.
    Vector3 ToInterface(Vector3 point) const;
    Vector3 FromInterface(Vector3 interfacePoint) const;

    // Returns the ray into the world that appears as a single point of the screen.
    Ray ScreenRay(Vector3 interfacePoint) const;

    // Returns how many screen units long a metre appears at this distance from the camera.
    float UnitsPerMetre(float depth) const;

private:
    Vector2 ViewCenter() const; // in screen units
    // Lean() returns where a point of an upright figure is after the figure has leaned back to face the camera.
    // Straighten() does the opposite.
    Vector3 Lean(Vector3 point) const;
    Vector3 Straighten(Vector3 point) const;
};
