/*
 * Listens to PlatformServices::bannerHeight while enabled and places the object anew at each
 * change. OnStart does the first setup, and isStarted keeps an earlier OnEnable from adding the
 * handler a second time.
 */
#include "services/ui_banner_adapter.h"

#include "app/platform_services.h"
#include "platform/screen.h"

#include <algorithm>

DEFINE_CLASS(UIBannerAdapter)

void UIBannerAdapter::OnStart()
{
    isStarted = true;
    InitHeight();
}

void UIBannerAdapter::OnEnable()
{
    if (isStarted) InitHeight();
}

void UIBannerAdapter::OnDisable()
{
    PlatformServices::bannerHeight.onChange.Remove(Bind<&UIBannerAdapter::OnBannerChange>(this));
}

void UIBannerAdapter::InitHeight()
{
    home = isLocal ? object().position : object().WorldPosition();
    PlatformServices::bannerHeight.onChange.Add(Bind<&UIBannerAdapter::OnBannerChange>(this));
    OnBannerChange(PlatformServices::bannerHeight.value());
}

void UIBannerAdapter::OnBannerChange(int height)
{
    constexpr float unitWidth = 1080;
    const auto narrowSide = static_cast<float>(std::min(Screen::Width(), Screen::Height()));
    // Adds to home, not to the present position, so successive heights don't pile up. With a
    // narrow side of 720, a height of 150 gives 720 / 1080 * 150 = 100.
    const Vector3 place = home + Vector3{0, narrowSide / unitWidth * static_cast<float>(height), 0};
    if (isLocal)
        object().position = place;
    else
        object().SetWorldPosition(place);
}
