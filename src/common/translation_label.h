// Translates a label whenever the language changes. No screen uses it, because labels already do this on their own.
#pragma once

#include "engine/widgets/label.h"
#include "events/trigger.h"

#include <string>

class Translation_Label : public Behaviour, public ITriggerEventListener {
    CLASS(Translation_Label, Behaviour)
    FIELDS_OF(Super, translationKey)

    std::string translationKey;
    Ref<Label> label; // on the same object

    void Translate();

    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override;
};
