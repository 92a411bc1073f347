// Let templates change the stage: StageTranslateRequestAction when a button is clicked, StageLoader when a spot of the
// map is clicked. No screen uses StageLoader yet.
#pragma once

#include "core/stage_enums.h"
#include "engine/scene_object.h"
#include "ui/menu_data.h"
#include "ui/ui_action.h"

// Requests a change to a stage. The stage's context carries out the request if the context is unlocked.
class StageTranslateRequestAction : public UIAction {
    CLASS(StageTranslateRequestAction, UIAction)
    FIELDS(contextName, stageIndex, stageQuality)

    ContextName contextName = ContextName::None;
    int stageIndex = 0; // negative: the player's current stage in that context
    StageQuality stageQuality = StageQuality::Normal;

    void Execute() override;
};

class StageLoader : public Behaviour {
    CLASS(StageLoader, Behaviour)
    FIELDS_OF(Super, spot)

    Ref<SpotData> spot;

    void OnClick() override;
};
