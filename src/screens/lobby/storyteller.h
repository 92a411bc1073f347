// Somebody in the lobby who has something to tell: to a newcomer how to begin, to others something of their own time.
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
        Ref<SceneObject> cutscene; // of one of the table's dialogs
        StageQuality quality = StageQuality::Normal;
        int night = 0; // until the player has come so far, the one before is told
    };

    Ref<SceneObject> mark; // shown until he has heard it
    std::vector<Tale> tales;

    void Tell();

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override { Refresh(); }

private:
    Dialog* FindTale() const;
    void Refresh();
};
