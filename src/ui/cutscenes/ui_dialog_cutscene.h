// The story: who speaks, what they say, and who stands beside them. A dialog cutscene is a box for the
// speech and a row of segments (ui_cutscene_segment.h), each of which leads to the next; its template has
// the name of its dialog (dialog.h). See resources/UI/Cutscenes/UIDialogCutscene_001.xml.
#pragma once

#include "engine/widgets/button.h"
#include "engine/widgets/typewriter.h"
#include "ui/cutscenes/ui_cutscene.h"

class Dialog;

// Where somebody stands. Front is near and clear, rear farther away, out beyond the screen's edge.
ENUM(DialogActorPosition, Left_Out, Left_Front, Left_Rear, Center_Front, Center_Rear, Right_Front, Right_Rear,
     Right_Out)

// The box with the speech, and the places around it.
class UIDialogCutsceneTemplate : public Behaviour {
    CLASS(UIDialogCutsceneTemplate, Behaviour)
    FIELDS_OF(Super, actorAlphaFront, actorAlphaRear, actorAlphaOut, actorPivotLeftOut, actorPivotLeftFront,
              actorPivotLeftRear, actorPivotCenterFront, actorPivotCenterRear, actorPivotRightOut, actorPivotRightFront,
              actorPivotRightRear, actorContainer, actorName, actorSpeech, actorSpeechEffect, soundOnLabelChange,
              tutorialPseudoButton)
    HANDLERS(PlayTypewriterSound)

    float actorAlphaFront = 1, actorAlphaRear = 0.5f, actorAlphaOut = 0;
    // Their places on the screen and their own sizes are those of who stands there.
    Ref<SceneObject> actorPivotLeftOut, actorPivotLeftFront, actorPivotLeftRear, actorPivotCenterFront,
        actorPivotCenterRear, actorPivotRightOut, actorPivotRightFront, actorPivotRightRear;
    Ref<SceneObject> actorContainer; // holds the portraits
    Ref<Label> actorName, actorSpeech;
    Ref<Typewriter> actorSpeechEffect; // on the speech
    std::string soundOnLabelChange = "Type";
    Ref<SceneObject> tutorialPseudoButton; // what covers the button that a tutorial points at

    const SceneObject* Pivot(DialogActorPosition position) const;
    float Alpha(DialogActorPosition position) const;
    void PlayTypewriterSound();

    std::string FieldProblem() const override;
};

// On every portrait.
class UIDialogCutsceneActor : public Behaviour {
    CLASS(UIDialogCutsceneActor, Behaviour)
};

class UIDialogCutscene : public UICutscene {
    CLASS(UIDialogCutscene, UICutscene)
    FIELDS_OF(Super, _template)
    HANDLERS(Done, Close)

    static inline Ref<UIDialogCutscene> current; // the one that shows

    Ref<SceneObject> _template;        // the box, another template
    Ref<UIDialogCutsceneTemplate> box; // its copy
    Ref<Button> button;                // the first one: a tap anywhere, while somebody speaks

    // The dialog that it tells; none when the table has no such row.
    Dialog* dialog() const;
    // Ends the dialog, but leaves the cutscene open.
    void Done();
    void Close() { Destroy(object()); }

    void OnWake() override;
    void OnEnableSubRoutine() override;
    void OnDisableSubRoutine() override;
    std::string FieldProblem() const override;
};
