// Shows its object until the player has completed an achievement. The fingers that guide the player through the first
// night use it.
#pragma once

#include "engine/scene_object.h"

class UntilAchieved : public Behaviour {
    CLASS(UntilAchieved, Behaviour)
    FIELDS_OF(Super, achievement)

    std::string achievement; // model of the achievement

    static bool isAchieved(const std::string& model);

    void OnEnable() override;
};
