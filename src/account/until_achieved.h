// Shows its object until the player has reached an achievement: the fingers that lead him through his first night.
#pragma once

#include "engine/scene_object.h"

class UntilAchieved : public Behaviour {
    CLASS(UntilAchieved, Behaviour)
    FIELDS_OF(Super, achievement)

    std::string achievement; // its model

    static bool isAchieved(const std::string& model);

    void OnEnable() override;
};
