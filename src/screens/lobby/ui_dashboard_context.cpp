/*
 * While a stage is in play, hides the lobby's parts and adds a banner adapter to the bar, which is
 * destroyed when the context is disabled.
 */
#include "screens/lobby/ui_dashboard_context.h"

#include "common/clock.h"

DEFINE_CLASS(UIDashboardContext)

void UIDashboardContext::OnStartSubRoutine()
{
    if (!CLOCK::IsStageInPlay() || !topUi) return;
    for (const Ref<SceneObject>& part : lobbyOnly)
        if (part) part->SetActive(false);
    bannerAdapter = &topUi->Add<UIBannerAdapter>();
    bannerAdapter->isLocal = true;
}

void UIDashboardContext::OnDisableSubRoutine()
{
    if (bannerAdapter) Destroy(*bannerAdapter);
}
