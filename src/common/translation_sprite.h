// Shows another sprite in each language, in its own size, such as drawn lettering. The term's translations are the
// sprites' names.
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
