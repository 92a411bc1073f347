// Shows players which difficulty they are in: by its name in titles, and by a tint of the battle's background.
#pragma once

#include "core/stage_enums.h"
#include "engine/scene_object.h"

#include <string>

// Returns `text` with the difficulty's name, such as "Nightmare · Stage 3". For Normal, returns `text` unchanged.
std::string InDifficulty(StageQuality quality, const std::string& text);

// The tint of a battle's background picture. Attach it to the picture's object.
class DifficultyLight : public Behaviour {
    CLASS(DifficultyLight, Behaviour)
    FIELDS_OF(Super, nightmare, hell)

    Color nightmare, hell;

    void OnUpdate() override;
};
