/*
 * Keeps one dialog cutscene current at a time and supplies the dialog box that its segments use.
 * Waking copies the box and finds the button for taps. Enabling makes the cutscene the current
 * one, then finishes and destroys the one before. The box translates each position into a pivot
 * and an alpha, with which the segments place their portraits.
 */
#include "ui/cutscenes/ui_dialog_cutscene.h"

#include "common/audio.h"
#include "ui/cutscenes/dialog.h"

DEFINE_CLASS(UIDialogCutsceneTemplate)
DEFINE_CLASS(UIDialogCutsceneActor)
DEFINE_CLASS(UIDialogCutscene)

const SceneObject* UIDialogCutsceneTemplate::Pivot(DialogActorPosition position) const
{
    switch (position) {
    case DialogActorPosition::Left_Out: return actorPivotLeftOut;
    case DialogActorPosition::Left_Front: return actorPivotLeftFront;
    case DialogActorPosition::Left_Rear: return actorPivotLeftRear;
    case DialogActorPosition::Center_Front: return actorPivotCenterFront;
    case DialogActorPosition::Center_Rear: return actorPivotCenterRear;
    case DialogActorPosition::Right_Front: return actorPivotRightFront;
    case DialogActorPosition::Right_Rear: return actorPivotRightRear;
    case DialogActorPosition::Right_Out: return actorPivotRightOut;
    }
    return nullptr;
}

float UIDialogCutsceneTemplate::Alpha(DialogActorPosition position) const
{
    switch (position) {
    case DialogActorPosition::Left_Out:
    case DialogActorPosition::Right_Out: return actorAlphaOut;
    case DialogActorPosition::Left_Rear:
    case DialogActorPosition::Center_Rear:
    case DialogActorPosition::Right_Rear: return actorAlphaRear;
    // The three `Front` positions.
    default: return actorAlphaFront;
    }
}

void UIDialogCutsceneTemplate::PlayTypewriterSound()
{
    Audio::PlayEvenly(soundOnLabelChange);
}

std::string UIDialogCutsceneTemplate::FieldProblem() const
{
    // Every position needs its pivot, even if no segment uses it, because ShowActor() dereferences
    // the result without a check.
    for (const auto& position : EnumList<DialogActorPosition>())
        if (!Pivot(position.value)) return "there is no place for " + std::string(position.name);
    return actorContainer && actorName && actorSpeech && actorSpeechEffect && tutorialPseudoButton
               ? ""
               : "it needs actorContainer, actorName, actorSpeech, actorSpeechEffect and tutorialPseudoButton";
}

Dialog* UIDialogCutscene::dialog() const
{
    // The object's name is the only link to the dialog. Under another name, Done() would count
    // nothing.
    return DialogTable::FindDialog(object().name);
}

void UIDialogCutscene::Done()
{
    if (Dialog* told = dialog()) told->Finish();
}

void UIDialogCutscene::OnWake()
{
    UICutscene::OnWake();
    // Comes before the search for the button, so that a button inside the box can be found too.
    if (_template) box = AddChild(object(), *_template).Get<UIDialogCutsceneTemplate>();
    button = object().GetBelow<Button>();
}

void UIDialogCutscene::OnEnableSubRoutine()
{
    // Switched before the old cutscene goes. If B opens over A, `current` is B by the time A is
    // disabled, so A leaves it alone.
    const Ref<UIDialogCutscene> before = std::exchange(current, this);
    // A cutscene that is being destroyed has finished its dialog already.
    if (!before || before == this || before->object().isDying()) return;
    // The replaced dialog counts as played, even if its last segment wasn't reached.
    before->Done();
    Destroy(before->object());
}

void UIDialogCutscene::OnDisableSubRoutine()
{
    // A cutscene that was replaced is disabled after the new one was enabled.
    if (current == this) current = nullptr;
}

std::string UIDialogCutscene::FieldProblem() const
{
    return _template && _template->Get<UIDialogCutsceneTemplate>() ? "" : "its _template is no dialog box";
}
