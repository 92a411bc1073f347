// What only developers should reach: it stands in their builds, and shows there in the development mode. In a player's
// build it goes before anybody can see or tap it, whatever his preferences say.
#pragma once

#include "engine/scene_object.h"

class DevelopersOnly : public Behaviour {
    CLASS(DevelopersOnly, Behaviour)

    static bool isPlayersBuild;

    void OnWake() override;
};
