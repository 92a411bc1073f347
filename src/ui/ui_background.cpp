/*
 * Limits a camera's view to a range of aspect ratios when the camera's behaviour starts.
 */
#include "ui/ui_background.h"

#include <algorithm>

DEFINE_CLASS(UIBackgroundCamera)
DEFINE_CLASS(UIBackground)

void CameraExtension::InitializeResolution(Camera& camera)
{
    const float ratio = static_cast<float>(Screen::Width()) / static_cast<float>(std::max(Screen::Height(), 1));
    // Below 1 the screen is too narrow, above 1 too wide. If the minimum were 0.5, a ratio of 0.4
    // would give 0.8: a view of height 0.8 that starts at 0.1.
    const float excess = ratio / std::clamp(ratio, minAspectRatio, maxAspectRatio);
    if (excess < 1 && useLetterbox) camera.view = {0, (1 - excess) / 2, 1, excess};
    if (excess > 1 && usePillarbox) camera.view = {(1 - 1 / excess) / 2, 0, 1 / excess, 1};
}

void UIBackgroundCamera::OnStart()
{
    cam = object().GetBelow<Camera>();
    if (cam) CameraExtension::InitializeResolution(*cam);
}
