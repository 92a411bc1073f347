// Somebody has something to tell. The mark goes once the player has heard that story to its end.
//
//   <UntoldMark story="Screens/FirstSteps"/>
#pragma once

#include "data/trigger.h"
#include "platform/scene_object.h"
#include "ui/ui_data.h"

class UntoldMark : public Behaviour, public ITriggerEventListener {
    CLASS(UntoldMark, Behaviour)
    FIELDS_OF(Super, story)

    Ref<UIData> story; // opens a dialog's cutscene

    void Refresh();

    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override;
};
