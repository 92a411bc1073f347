// Shows a different sprite in each language, such as a drawn title. The translations of the term are the names of the
// sprites.
#pragma once

#include "engine/widgets/sprite.h"

#include <string>

class Translation_Sprite : public Behaviour {
    CLASS(Translation_Sprite, Behaviour)
    FIELDS_OF(Super, translationKey)

    std::string translationKey;

    void OnWake() override { Translate(); }
    void OnUpdate() override { Translate(); }
    std::string FieldProblem() const override;

private:
    void Translate();
};
