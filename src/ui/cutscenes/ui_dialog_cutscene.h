// Tells the story in dialogs. A dialog cutscene consists of a dialog box and several segments (ui_cutscene_segment.h),
// each of which starts the next one. Its template has the same name as its dialog (dialog.h); for an example see
// resources/UI/Cutscenes/UIDialogCutscene_001.xml.
#pragma once

#include "engine/widgets/button.h"
#include "engine/widgets/typewriter.h"
#include "ui/cutscenes/ui_cutscene.h"

class Dialog;

// Where a character stands. `Front` is near and opaque, `Rear` farther away, and `Out` beyond the edge of the screen.
ENUM(DialogActorPosition, Left_Out, Left_Front, Left_Rear, Center_Front, Center_Rear, Right_Front, Right_Rear,
     Right_Out)

// The dialog box, and the positions for characters around it.
class UIDialogCutsceneTemplate : public Behaviour {
    CLASS(UIDialogCutsceneTemplate, Behaviour)
    FIELDS_OF(Super, actorAlphaFront, actorAlphaRear, actorAlphaOut, actorPivotLeftOut, actorPivotLeftFront,
              actorPivotLeftRear, actorPivotCenterFront, actorPivotCenterRear, actorPivotRightOut, actorPivotRightFront,
              actorPivotRightRear, actorContainer, actorName, actorSpeech, actorSpeechEffect, soundOnLabelChange,
              tutorialPseudoButton)
    HANDLERS(PlayTypewriterSound)

    float actorAlphaFront = 1, actorAlphaRear = 0.5f, actorAlphaOut = 0;
    // A character takes the position and scale of its pivot.
    Ref<SceneObject> actorPivotLeftOut, actorPivotLeftFront, actorPivotLeftRear, actorPivotCenterFront,
        actorPivotCenterRear, actorPivotRightOut, actorPivotRightFront, actorPivotRightRear;
    Ref<SceneObject> actorContainer; // holds the portraits
    Ref<Label> actorName, actorSpeech;
    Ref<Typewriter> actorSpeechEffect; // on the same object as actorSpeech
    std::string soundOnLabelChange = "Type";
    Ref<SceneObject> tutorialPseudoButton; // the template of the copy that covers a button in a tutorial

    const SceneObject* Pivot(DialogActorPosition position) const;
    float Alpha(DialogActorPosition position) const;
    void PlayTypewriterSound();

    std::string FieldProblem() const override;
};

// Marks the portraits of characters, so that the next segment can remove them.
class UIDialogCutsceneActor : public Behaviour {
    CLASS(UIDialogCutsceneActor, Behaviour)
};

class UIDialogCutscene : public UICutscene {
    CLASS(UIDialogCutscene, UICutscene)
    FIELDS_OF(Super, _template)
    HANDLERS(Done, Close)

    static inline Ref<UIDialogCutscene> current; // the cutscene that is showing

    Ref<SceneObject> _template;        // template of the dialog box
    Ref<UIDialogCutsceneTemplate> box; // the copy of `_template`
    Ref<Button> button;                // the first button, which covers the screen and is enabled while somebody speaks

    // Returns the dialog that this cutscene shows, or `nullptr` if the table has no dialog of this name.
    Dialog* dialog() const;
    // Finishes the dialog, which counts it as played, but leaves the cutscene open.
    void Done();
    void Close() { Destroy(object()); }

    void OnWake() override;
    void OnEnableSubRoutine() override;
    void OnDisableSubRoutine() override;
    std::string FieldProblem() const override;
};
