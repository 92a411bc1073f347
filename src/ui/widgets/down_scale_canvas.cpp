/*
 * Copies the quality's downScaleRatio to the panel's `resolution`, once on waking and again at
 * each change of quality.
 */
#include "ui/widgets/down_scale_canvas.h"

#include "common/app_preferences.h"

DEFINE_CLASS(DownScaleCanvas)

void DownScaleCanvas::OnWake()
{
    AppPreferences::onQualityChange.Add(Bind<&DownScaleCanvas::OnQualityChange>(this));
    OnQualityChange();
}

void DownScaleCanvas::OnQualityChange()
{
    CreateRenderTexture(AppPreferences::quality);
}

void DownScaleCanvas::CreateRenderTexture(const PowerSettings::Quality& quality)
{
    // While the object itself is inactive, a change of quality leaves `resolution` as it was.
    if (object().isActiveSelf()) resolution = quality.downScaleRatio;
}

void DownScaleCanvas::ReleaseRenderTexture()
{
    if (object().isActiveSelf()) resolution = 1;
}
