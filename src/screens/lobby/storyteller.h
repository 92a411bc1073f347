// A character in the lobby who tells a story. The player's progress decides which one.
//
//   <Storyteller mark="Talk">
//     <tales cutscene="UI/Cutscenes/UIDialogCutscene_002"/>
//     <tales cutscene="UI/Cutscenes/UIDialogCutscene_006" quality="Nightmare" night="1"/>
//   </Storyteller>
#pragma once

#include "core/stage_enums.h"
#include "ui/ui_object.h"

#include <vector>

class Dialog;

class Storyteller : public UIObject {
    CLASS(Storyteller, UIObject)
    FIELDS_OF(Super, mark, tales)
    HANDLERS(Tell)

    struct Tale {
        FIELDS(cutscene, quality, night)
        Ref<SceneObject> cutscene; // template of a dialog in DialogTable.xml
        // Once the player has won the stage with this difficulty and number, this tale replaces the previous one.
        StageQuality quality = StageQuality::Normal;
        int night = 0;
    };

    Ref<SceneObject> mark;   // shown while there is a new tale
    std::vector<Tale> tales; // sorted by stage

    void Tell();

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override { Refresh(); }

private:
    Dialog* FindTale() const;
    void Refresh();
};
