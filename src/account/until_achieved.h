// Shows its object until the player has completed an achievement, such as the fingers that guide them through the first
// night.
#pragma once

#include "engine/scene_object.h"

class UntilAchieved : public Behaviour {
    CLASS(UntilAchieved, Behaviour)
    FIELDS_OF(Super, achievement)

    std::string achievement; // model of the achievement

    static bool isAchieved(const std::string& model);

    void OnEnable() override;
};
