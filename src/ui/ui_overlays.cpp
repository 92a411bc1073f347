#include "ui/ui_overlays.h"

#include "common/clock.h"
#include "ui/ui.h"

DEFINE_CLASS(UIColorOverlay)
DEFINE_CLASS(UICoreWarningOverlay)

void UIColorOverlay::OnEnableSubRoutine()
{
    if (animator) animator->Play("Flair");
}

void UICoreWarningOverlay::Play(float delay)
{
    if (!UI::i || (i && !i->object().isDying())) return;
    i = UI::Open<UICoreWarningOverlay>("Overlays");
    if (i) i->Initialize(delay);
}

Routine UICoreWarningOverlay::Show(float delay)
{
    object().SetActive(false);
    while (delay > 0) {
        delay -= CLOCK::i->deltaTime();
        co_await NextFrame();
    }
    object().SetActive(true);
    if (eventSounds) eventSounds->SetEnabled(true);
}

void UICoreWarningOverlay::OnDestroy()
{
    if (i == this) i = nullptr;
}
