// Sounds that the objects of a template make by themselves. The names are those of sound.h.
#pragma once

#include "engine/scene_object.h"

#include <string>

// When the object is pressed.
class ClickSound : public Behaviour {
    CLASS(ClickSound, Behaviour)
    FIELDS_OF(Super, sound)
    HANDLERS(Play)

    std::string sound = "Tap";

    std::string FieldProblem() const override;
    void Play();
    void OnPress(bool isDown) override
    {
        if (isDown) Play();
    }
};

// Each time this behaviour becomes active: with its object, or when code enables it.
class EnableSound : public Behaviour {
    CLASS(EnableSound, Behaviour)
    FIELDS_OF(Super, sound)

    std::string sound = "Open";

    std::string FieldProblem() const override;
    void OnEnable() override;
};
