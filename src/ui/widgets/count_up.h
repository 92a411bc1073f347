// A number that appears counts up to itself.
#pragma once

#include "engine/scene_object.h"

class CountUp : public Behaviour {
    CLASS(CountUp, Behaviour)
    FIELDS_OF(Super, seconds)

    float seconds = 0.7f;

    void OnEnable() override;

private:
    Coroutine Count();
};
