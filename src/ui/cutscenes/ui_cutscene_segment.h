// The segments of a cutscene. A segment shows its content until that is complete, waits a moment longer and ends. Its
// `onFinish` starts the next segment:
//
//   <Object name="0">
//     <UIDialogCutsceneSegment actorNameKey="Unit_Aldra_Title" actorSpeechKey="Dialog_001_0_Aldra"
//                              onFinish="1:UICutsceneSegment.Play">
//       <actList prefab="Cast/Aldra" from="Left_Out" to="Left_Front"/>
//     </UIDialogCutsceneSegment>
//   </Object>
#pragma once

#include "engine/widgets/sprite.h"
#include "ui/cutscenes/ui_dialog_cutscene.h"

#include <string>
#include <vector>

class UICutsceneSegment : public Behaviour {
    CLASS(UICutsceneSegment, Behaviour)
    FIELDS_OF(Super, disableOnStart, waitDuration, onPlay, onFinish)
    HANDLERS(Play, Finish, Complete, Fastforward)

    bool disableOnStart = false; // waits until another segment starts it; otherwise it plays immediately
    float waitDuration = 3;      // seconds of game time between completion and end
    HandlerList onPlay, onFinish;

    bool isStarted = false;
    bool isPlaying = false; // playing, and not complete yet
    bool isEnded = false;

    virtual bool isReady() const { return true; }
    virtual void Play();
    // Completes the segment immediately.
    virtual void Fastforward();
    void Complete() { isPlaying = false; }
    void Finish();

    // Returns the dialog cutscene to which the segment belongs.
    UIDialogCutscene* parent();
    // Returns the cutscene's dialog box. Throws if there is none; then the segment can only be skipped.
    UIDialogCutsceneTemplate& Box();
    // With `isSpeaking`, shows the dialog box, and a tap calls UICutscene::Next. Otherwise hides the box and ignores
    // taps.
    void SetSpeaking(bool isSpeaking);

    void OnStart() override;
    void OnUpdate() override;

private:
    float delta = 0; // seconds since completion
    Ref<UIDialogCutscene> _parent;
};

// A character speaks. The first tap completes the text, the second one ends the segment.
class UIDialogCutsceneSegment : public UICutsceneSegment {
    CLASS(UIDialogCutsceneSegment, UICutsceneSegment)
    FIELDS_OF(Super, actList, actorNameKey, actorSpeechKey)

    struct Actor {
        FIELDS(prefab, flip, from, to, duration)
        Ref<SceneObject> prefab; // portrait, with a UIDialogCutsceneActor
        Flip flip = Flip::Nothing;
        DialogActorPosition from = DialogActorPosition::Left_Out, to = DialogActorPosition::Left_Out;
        float duration = 0.2f; // seconds of the movement
    };

    std::vector<Actor> actList; // the characters that are visible
    std::string actorNameKey, actorSpeechKey;

    void Play() override;
    void Fastforward() override;

private:
    void ShowActor(const Actor& actor);
};

// Runs handlers while nobody speaks, and is complete immediately.
class UIInstantCutsceneSegment : public UICutsceneSegment {
    CLASS(UIInstantCutsceneSegment, UICutsceneSegment)
    FIELDS_OF(Super, onPlayEvent)

    HandlerList onPlayEvent;

    void Play() override;
};

// Marks the segment on the same object as the last one of its dialog: when the segment ends, so does the dialog.
class UIDialogCutsceneSegment_Last : public Behaviour {
    CLASS(UIDialogCutsceneSegment_Last, Behaviour)

    void OnWake() override;
};
