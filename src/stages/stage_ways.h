// Ways to other stages that templates name: an action of a button, and a button that leads to a spot of the map. No
// screen uses the second yet.
#pragma once

#include "core/stage_enums.h"
#include "platform/scene_object.h"
#include "ui/menu_data.h"
#include "ui/ui_action.h"

// Asks for a stage; the mode that it belongs to answers, if it is open.
class StageTranslateRequestAction : public UIAction {
    CLASS(StageTranslateRequestAction, UIAction)
    FIELDS(contextName, stageIndex, stageQuality)

    ContextName contextName = ContextName::None;
    int stageIndex = 0; // below 0: where the player stands
    StageQuality stageQuality = StageQuality::Normal;

    void Execute() override;
};

class StageLoader : public Behaviour {
    CLASS(StageLoader, Behaviour)
    FIELDS_OF(Super, spot)

    Ref<SpotData> spot;

    void OnClick() override;
};
