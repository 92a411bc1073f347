// Keeps a label in the current language. No screen uses it yet: labels follow their terms by themselves.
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
