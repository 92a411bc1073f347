// When its object appears, lets the number on the object's label count up from 0 to its value.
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
