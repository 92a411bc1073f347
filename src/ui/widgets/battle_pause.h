// Holds up the whole battle while its object shows, for what deserves the player's full attention.
#pragma once

#include "engine/scene_object.h"

class BattlePause : public Behaviour {
    CLASS(BattlePause, Behaviour)

    void OnEnable() override;
    void OnDisable() override;
};
