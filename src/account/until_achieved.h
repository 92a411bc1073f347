// Hides its object if the player has completed an achievement. Only checks this when the object is enabled. The fingers
// that guide the player through the first night use this class.
#pragma once

#include "engine/scene_object.h"

class UntilAchieved : public Behaviour {
    CLASS(UntilAchieved, Behaviour)
    FIELDS_OF(Super, achievement)

    std::string achievement; // model of the achievement

    static bool isAchieved(const std::string& model);

    void OnEnable() override;
};
