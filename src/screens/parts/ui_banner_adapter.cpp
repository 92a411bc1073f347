/*
 * Requests and withdraws a banner, and keeps objects clear of it by following the banner height
 * that PlatformServices publishes.
 */
#include "screens/parts/ui_banner_adapter.h"

#include "common/platform_services.h"
#include "engine/screen.h"

#include <algorithm>

DEFINE_CLASS(ShowBanner)
DEFINE_CLASS(UIBannerAdapter)

void ShowBanner::OnStart()
{
    PlatformServices::ShowBanner(-160);
}

void ShowBanner::OnDisable()
{
    PlatformServices::ShowBanner(0);
}

void UIBannerAdapter::OnStart()
{
    isStarted = true;
    InitHeight();
}

void UIBannerAdapter::OnEnable()
{
    // Skips an enable that comes before OnStart(), which would otherwise add the handler twice.
    if (isStarted) InitHeight();
}

void UIBannerAdapter::OnDisable()
{
    PlatformServices::bannerHeight.onChange.Remove(Bind<&UIBannerAdapter::OnBannerChange>(this));
}

void UIBannerAdapter::InitHeight()
{
    // If the object was hidden and is shown again, its position still includes the old offset.
    home = (isLocal ? object().position : object().WorldPosition()) - offset;
    PlatformServices::bannerHeight.onChange.Add(Bind<&UIBannerAdapter::OnBannerChange>(this));
    OnBannerChange(PlatformServices::bannerHeight.value());
}

void UIBannerAdapter::OnBannerChange(float height)
{
    const auto narrowSide = static_cast<float>(std::min(Screen::Width(), Screen::Height()));
    // The offset is applied to `home`, so height changes don't add up. On a 1080 x 1920 screen
    // with a `size.x` of 540, a height of 50 moves the object by 100.
    offset = {0, narrowSide / Screen::size.x * height, 0};
    if (isLocal)
        object().position = home + offset;
    else
        object().SetWorldPosition(home + offset);
}
