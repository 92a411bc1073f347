/*
 * Runs a mask from its first start to its destruction. OnStartRoutine resets the state that all
 * masks share and starts PlayRoutine, which awaits the steps one after another. Each fade is a
 * tween whose end sets or clears a flag, and the step checks that flag once per frame. The
 * progress and curtain masks prepare their own visuals in Enter or Exit and then await the base's
 * fade. UIMaskSplash is separate from this sequence: it puts a picture and its texts into a frame.
 */
#include "ui/ui_mask.h"

#include "common/translation.h"
#include "core/collections.h"
#include "core/format.h"
#include "core/job.h"
#include "engine/game_time.h"
#include "engine/log.h"
#include "engine/utf8.h"
#include "engine/widgets/label.h"
#include "engine/widgets/tween.h"
#include "events/events.h"

DEFINE_CLASS(UIMask)
DEFINE_CLASS(UIProgressMask)
DEFINE_CLASS(UICurtainMask)
DEFINE_CLASS(UILoadingMask)
DEFINE_CLASS(UIFadeMask)
DEFINE_CLASS(UIMaskSplash)

Coroutine UIMask::WaitUntilMaskEnter()
{
    while (!isEntered) co_await NextFrame();
}

void UIMask::OnStartRoutine()
{
    OnStartSubRoutine();
    isRunning = true;
    isEntered = isWaiting = isExited = false;
    StartCoroutine(PlayRoutine());
}

Coroutine UIMask::PlayRoutine()
{
    co_await Enter();
    while (Job::i && !Job::i->isComplete) co_await Work();
    // Reached without any Work if there is no job queue or it is already complete.
    co_await OnComplete();
    co_await Wait();
    co_await Exit();
    Destroy(object());
    co_await NextFrame();
}

template <void (UIMask::*whenDone)()>
void UIMask::Fade(float from, float to, float duration)
{
    TweenAlpha& tween = TweenAlpha::Begin(object(), duration, to);
    tween.from = from;
    // Applied immediately, so that the old alpha doesn't show before the tween's first update.
    tween.SetValue(from);
    tween.onFinished.Set(Bind<whenDone>(this));
}

Coroutine UIMask::Enter()
{
    Fade<&UIMask::SetEntered>(0, 1, enterDuration);
    while (!isEntered) co_await NextFrame();
}

Coroutine UIMask::Work()
{
    co_await NextFrame();
}

Coroutine UIMask::OnComplete()
{
    co_await NextFrame();
}

Coroutine UIMask::Wait()
{
    // Set before the fade starts, because a callback that came earlier would leave the loop below
    // waiting forever.
    isWaiting = true;
    // A fade from 1 to 1 changes nothing visible and serves as a timer.
    Fade<&UIMask::SetWaited>(1, 1, waitDuration);
    while (isWaiting) co_await NextFrame();
}

Coroutine UIMask::Exit()
{
    Fade<&UIMask::SetExited>(1, 0, exitDuration);
    while (!isExited) co_await NextFrame();
}

// Also releases the shared state if the mask is destroyed before its Exit has ended.
void UIMask::OnDestroy()
{
    // The state below must be reset even if a listener throws, or no other mask could run.
    RunSafely("MaskExit", [this] { Events::MaskExit.Report(std::string(Class().name)); });
    isRunning = isEntered = isWaiting = isExited = false;
}

Coroutine UIProgressMask::Enter()
{
    total = Job::i ? Job::i->count() : 0;
    progressBar = object().GetBelow<Slider>();
    if (progressBar) progressBar->SetValue(0);
    ListExtension::Shuffle(availableSplashList);
    splashIndex = 0;
    RefreshSplash();
    // Comes last, so that the bar and the picture are ready when the fade makes them visible.
    co_await UIMask::Enter();
}

Coroutine UIProgressMask::Work()
{
    splashDelta += GameTime::delta;
    // With a total of 8 and 2 jobs left, the bar stands at 1 - 2 / 8 = 0.75. A total of 0 must not
    // be divided by.
    if (progressBar && total > 0) progressBar->SetValue(1 - static_cast<float>(Job::i->count()) / total);
    co_await NextFrame();
}

Coroutine UIProgressMask::OnComplete()
{
    // The last Work may have run with jobs still left, so the bar is filled here.
    if (progressBar) progressBar->SetValue(1);
    co_await NextFrame();
}

void UIProgressMask::OnClick()
{
    // splashDelta isn't reset after a tap, so splashDuration delays only the first change.
    if (!isRunning || !progressBar || splashDelta < splashDuration) return;
    if (!splashRefreshableProgress.Covers(progressBar->Value())) return;
    ++splashIndex;
    RefreshSplash();
}

void UIProgressMask::RefreshSplash()
{
    if (splash) Destroy(*splash);
    splash = nullptr;
    if (availableSplashList.empty()) return;
    const Ref<SceneObject> next = ListExtension::GetRoulette(availableSplashList, splashIndex);
    if (!next || !splashPivot) return;
    splash = &AddChild(*splashPivot, *next);
    splash->SetActive(true);
}

Coroutine UICurtainMask::Enter()
{
    background->position = {2000, 0, 0};
    // The slide lasts as long as the fade, but only the fade decides when the step ends.
    TweenPosition::Begin(*background, enterDuration, {0, 0, 0});
    co_await UIMask::Enter();
}

Coroutine UICurtainMask::Exit()
{
    TweenPosition::Begin(object(), exitDuration, {-2000, 0, 0});
    co_await UIMask::Exit();
}

static void SetText(const SceneObject& frame, std::string_view child, const std::string& text)
{
    // If the child or its label is missing, the text is left out.
    SceneObject* object = frame.Child(child);
    if (auto* label = object ? object->Get<Label>() : nullptr) label->text = text;
}

void UIMaskSplash::OnStart()
{
    if (!frame) return;
    const SceneObject& copy = AddChild(object(), *frame);
    SceneObject* picture = object().Child("Texture");
    SceneObject* pivot = copy.Child("Pivot");
    if (picture && pivot) {
        picture->SetParent(pivot);
        // Reset after the change of parent, so that the picture takes the pivot's position,
        // rotation and scale.
        picture->position = {};
        picture->rotation = {};
        picture->scale = {1, 1, 1};
    }
    SetText(copy, "Title", Translation::Get(title));
    std::string line = Translation::Get(description);
    std::replace(line.begin(), line.end(), '\n', ' ');
    SetText(copy, "Description", line);
}

void UIMaskSplash::ResetTranslationKey()
{
    std::string name = object().name;
    // Removes each "_C1", so "Aldra_C1" gives the same terms as "Aldra".
    for (std::size_t at; (at = name.find("_C1")) != name.npos;) name.erase(at, 3);
    title = ToUpper(FormatText("#{0}_Playable_Name", name));
    description = FormatText("{0}_Playable_Description", name);
}
