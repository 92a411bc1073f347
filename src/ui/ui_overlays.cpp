/*
 * Play() keeps one warning per class in its static `i`. It opens the warning, then Initialize()
 * runs Show(), which hides the object, counts the delay down and shows it with its sound.
 */
#include "ui/ui_overlays.h"

#include "common/clock.h"
#include "ui/ui.h"

DEFINE_CLASS(UIColorOverlay)
DEFINE_CLASS(UIWarningOverlay)
DEFINE_CLASS(UICoreWarningOverlay)
DEFINE_CLASS(UIEnemyWarningOverlay)

void UIColorOverlay::OnEnableSubRoutine()
{
    if (animator) animator->Play("Flair");
}

// Opens the warning T, unless there is one already.
template <class T>
static void PlayOnce(float delay)
{
    // A dying warning counts as closed, so a new one can take its place before the old object is
    // gone.
    if (!UI::i || (T::i && !T::i->object().isDying())) return;
    T::i = UI::Open<T>("Overlays");
    if (T::i) T::i->Initialize(delay);
}

void UICoreWarningOverlay::Play(float delay)
{
    PlayOnce<UICoreWarningOverlay>(delay);
}

void UIEnemyWarningOverlay::Play(float delay)
{
    PlayOnce<UIEnemyWarningOverlay>(delay);
}

Coroutine UIWarningOverlay::Show(float delay)
{
    object().SetActive(false);
    while (delay > 0) {
        delay -= CLOCK::i->deltaTime();
        co_await NextFrame();
    }
    object().SetActive(true);
    if (eventSounds) eventSounds->SetEnabled(true);
}
