// Behaviours that play a sound, for templates. Sounds are named as in sound.h.
#pragma once

#include "engine/scene_object.h"

#include <string>

// Plays a sound when the object is pressed.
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

// Plays a sound each time this behaviour becomes active: with its object, or because code enables it.
class EnableSound : public Behaviour {
    CLASS(EnableSound, Behaviour)
    FIELDS_OF(Super, sound)

    std::string sound = "Open";

    std::string FieldProblem() const override;
    void OnEnable() override;
};
