/*
 * Takes a segment through its stages: Play() starts it, Complete() or Fastforward() ends the
 * playing stage, and after a wait OnUpdate() calls Finish(), whose handlers can start the next
 * segment. Dialog segments all write into the one dialog box of their cutscene, so each of them
 * first clears what the one before left there. Instant segments hide the box and complete at once.
 * The marker of the last segment ties the end of the dialog to that segment's `onFinish`.
 */
#include "ui/cutscenes/ui_cutscene_segment.h"

#include "common/translation.h"
#include "core/strings.h"
#include "engine/animator.h"
#include "engine/game_time.h"
#include "engine/widgets/tween.h"
#include "ui/ui.h"

#include <stdexcept>
#include <utility>

DEFINE_CLASS(UICutsceneSegment)
DEFINE_CLASS(UIDialogCutsceneSegment)
DEFINE_CLASS(UIInstantCutsceneSegment)
DEFINE_CLASS(UIDialogCutsceneSegment_Last)

void UICutsceneSegment::OnStart()
{
    if (std::exchange(isStarted, true)) return; // another segment has started it already
    if (disableOnStart)
        object().SetActive(false);
    else
        Play();
}

// Also restarts a segment that has ended, since the timer and the flags are reset.
void UICutsceneSegment::Play()
{
    object().SetActive(true);
    isStarted = true;
    delta = 0;
    isPlaying = true;
    isEnded = false;
    // Runs after the flags are set, so that a handler can call Complete() without being overruled.
    onPlay.Execute();
}

void UICutsceneSegment::OnUpdate()
{
    if (!isReady() || isPlaying || isEnded) return;
    // Counts only after completion. With a waitDuration of 3 and frames of 0.5 seconds, the sixth
    // frame ends the segment.
    delta += GameTime::delta;
    if (delta >= waitDuration) Finish();
}

void UICutsceneSegment::Finish()
{
    onFinish.Execute();
    object().SetActive(false);
    isEnded = true;
}

void UICutsceneSegment::Fastforward()
{
    // Animations aren't cut off but run on at ten times their speed.
    for (Animator* animator : object().GetAllBelow<Animator>()) animator->SetSpeed(animator->Speed() * 10);
    for (Typewriter* typewriter : object().GetAllBelow<Typewriter>()) typewriter->Finish();
    isPlaying = false;
}

UIDialogCutscene* UICutsceneSegment::parent()
{
    if (!_parent) _parent = object().GetAbove<UIDialogCutscene>();
    return _parent;
}

UIDialogCutsceneTemplate& UICutsceneSegment::Box()
{
    if (!parent() || !parent()->box) throw std::runtime_error(object().name + " has no dialog box");
    return *parent()->box;
}

void UICutsceneSegment::SetSpeaking(bool isSpeaking)
{
    Box().object().SetActive(isSpeaking);
    // parent() can't be null here, because Box() would have thrown.
    if (Button* button = parent()->button) button->SetEnabled(isSpeaking);
}

void UIDialogCutsceneSegment::Play()
{
    UIDialogCutsceneTemplate& box = Box();
    SetSpeaking(true);
    // Portraits don't carry over: a character who stays on stage must be in the next segment's
    // actList again.
    for (UIDialogCutsceneActor* actor : box.object().GetAllBelow<UIDialogCutsceneActor>(true)) Destroy(actor->object());
    for (const Actor& actor : actList) ShowActor(actor);
    box.actorName->text = Translation::Get(actorNameKey);
    // The empty lines keep a short text at the top of its box.
    box.actorSpeech->text = UI::i->displayData.Tokenize(Translation::Get(actorSpeechKey)) +
                            StringManipulationExtension::Repeat("\n", box.actorSpeech->maxLineCount, "{0}{1}");
    // Set rather than added: the segments share this typewriter, and it must complete the current
    // one, not an earlier one.
    box.actorSpeechEffect->onFinished.Set(Bind<&UICutsceneSegment::Complete>(this));
    box.actorSpeechEffect->ToBeginning();
    UICutsceneSegment::Play();
}

void UIDialogCutsceneSegment::ShowActor(const Actor& actor)
{
    if (!actor.prefab) return;
    const UIDialogCutsceneTemplate& box = Box();
    const SceneObject &from = *box.Pivot(actor.from), &to = *box.Pivot(actor.to);
    SceneObject& portrait = AddChild(*box.actorContainer, *actor.prefab);
    for (Texture* texture : portrait.GetAllBelow<Texture>()) texture->flip = actor.flip;
    // With the default alphas, a move from Left_Out to Left_Front starts at 0 and fades in to 1.
    if (auto* texture = portrait.GetBelow<Texture>()) texture->alpha = box.Alpha(actor.from);
    portrait.SetWorldPosition(from.WorldPosition());
    portrait.scale = from.scale;
    if (actor.from == actor.to) return;
    TweenPosition::Begin(portrait, actor.duration, to.WorldPosition(), true);
    TweenScale::Begin(portrait, actor.duration, to.scale);
    TweenAlpha::Begin(portrait, actor.duration, box.Alpha(actor.to));
}

void UIDialogCutsceneSegment::Fastforward()
{
    // The box is a child of the cutscene, not of the segment, so the base method doesn't reach its
    // typewriter.
    Box().actorSpeechEffect->Finish();
    UICutsceneSegment::Fastforward();
}

void UIInstantCutsceneSegment::Play()
{
    SetSpeaking(false);
    UICutsceneSegment::Play();
    onPlayEvent.Execute();
    Complete();
}

void UIDialogCutsceneSegment_Last::OnWake()
{
    auto* segment = object().Get<UICutsceneSegment>();
    if (segment && segment->parent()) segment->onFinish.Add(Bind<&UIDialogCutscene::Done>(segment->parent()));
}
