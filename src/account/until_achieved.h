// Hides its object if the player has completed an achievement. Only checks this when the object is enabled. The hints
// that guide the player until the first stage is won use this class.
#pragma once

#include "engine/scene_object.h"

class UntilAchieved : public Behaviour {
    CLASS(UntilAchieved, Behaviour)
    FIELDS_OF(Super, achievement)

    std::string achievement; // model of the achievement

    static bool isAchieved(const std::string& model);

    void OnEnable() override;
};
