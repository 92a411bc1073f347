// Pauses the battle while its object shows, for things that deserve the player's full attention.
#pragma once

#include "engine/scene_object.h"

class BattlePause : public Behaviour {
    CLASS(BattlePause, Behaviour)

    void OnEnable() override;
    void OnDisable() override;
};
