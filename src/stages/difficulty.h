// How players tell the difficulties apart: by their names, and by the light in which the land lies.
#pragma once

#include "core/stage_enums.h"
#include "platform/scene_object.h"

#include <string>

// "Nightmare · Stage 3": every difficulty but the first is named.
std::string InDifficulty(StageQuality quality, const std::string& text);

// Colours the picture of the land behind a battle.
class DifficultyLight : public Behaviour {
    CLASS(DifficultyLight, Behaviour)
    FIELDS_OF(Super, nightmare, hell)

    Color nightmare, hell;

    void OnUpdate() override;
};
