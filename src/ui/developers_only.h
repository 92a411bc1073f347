// Marks an object that only developers should reach. Developers' builds show it in the development mode. Players'
// builds destroy it before anybody can see or tap it, even if the player's preferences say otherwise.
#pragma once

#include "engine/scene_object.h"

class DevelopersOnly : public Behaviour {
    CLASS(DevelopersOnly, Behaviour)

    static bool isPlayersBuild;

    void OnWake() override;
};
