// Behaviours that rotate their object: `Rotate` smoothly, `SteppedRotation` in steps like the hand of a clock.
#pragma once

#include "engine/scene_object.h"

class Rotate : public Behaviour {
    CLASS(Rotate, Behaviour)
    FIELDS_OF(Super, axis, rate)

    Vector3 axis; // degrees per second around each axis, multiplied by `rate`
    float rate = 1;

    void OnUpdate() override;
};

class SteppedRotation : public Behaviour {
    CLASS(SteppedRotation, Behaviour)
    FIELDS_OF(Super, rotation, dim)

    Vector3 rotation; // degrees per step
    float dim = 0;    // seconds between steps

    void OnEnable() override { delta = 0; }
    void OnUpdate() override;

private:
    float delta = 0;
};
