// The steps of a cutscene. A step shows its content, stays for a moment once that is complete, and ends;
// what it runs at its end begins the next one:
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

    bool disableOnStart = false; // waits to be played; else it plays at once
    float waitDuration = 3;      // seconds of game time from its completion to its end
    HandlerList onPlay, onFinish;

    bool isStarted = false;
    bool isPlaying = false; // until it is complete
    bool isEnded = false;

    virtual bool isReady() const { return true; }
    virtual void Play();
    // Completes it at once.
    virtual void Fastforward();
    void Complete() { isPlaying = false; }
    void Finish();

    // The dialog cutscene above it.
    UIDialogCutscene* parent();
    // Its box for the speech. Without one this throws, and the step can only be passed over.
    UIDialogCutsceneTemplate& Box();
    // Shows the box and lets a tap lead on, or neither.
    void SetSpeaking(bool isSpeaking);

    void OnStart() override;
    void OnUpdate() override;

private:
    float delta = 0; // seconds since its completion
    Ref<UIDialogCutscene> _parent;
};

// Somebody says something. A first tap completes the text, a second one leads on.
class UIDialogCutsceneSegment : public UICutsceneSegment {
    CLASS(UIDialogCutsceneSegment, UICutsceneSegment)
    FIELDS_OF(Super, actList, actorNameKey, actorSpeechKey)

    struct Actor {
        FIELDS(prefab, flip, from, to, duration)
        Ref<SceneObject> prefab; // the portrait, with a UIDialogCutsceneActor
        Flip flip = Flip::Nothing;
        DialogActorPosition from = DialogActorPosition::Left_Out, to = DialogActorPosition::Left_Out;
        float duration = 0.2f; // seconds of the way
    };

    std::vector<Actor> actList; // who is on the screen meanwhile
    std::string actorNameKey, actorSpeechKey;

    void Play() override;
    void Fastforward() override;

private:
    void Stage(const Actor& actor);
};

// Something happens at once, and nobody speaks.
class UIInstantCutsceneSegment : public UICutsceneSegment {
    CLASS(UIInstantCutsceneSegment, UICutsceneSegment)
    FIELDS_OF(Super, onPlayEvent)

    HandlerList onPlayEvent;

    void Play() override;
};

// Beside the last segment: its end is the end of the dialog.
class UIDialogCutsceneSegment_Last : public Behaviour {
    CLASS(UIDialogCutsceneSegment_Last, Behaviour)

    void OnWake() override;
};
