/*
 * Compares the screen's sides at every update, so that a rotated or resized screen takes effect.
 */
#include "ui/widgets/root_aspect_fitter.h"

#include "engine/screen.h"

DEFINE_CLASS(RootAspectFitter)

ScreenRoot* RootAspectFitter::GetRoot()
{
    if (!_root) _root = object().Get<ScreenRoot>();
    return _root;
}

void RootAspectFitter::OnUpdate()
{
    ScreenRoot* root = GetRoot();
    if (!root) return;
    // 1920 by 1080 sets fitWidth, 1080 by 1920 sets fitHeight, and so does a square screen.
    root->fitWidth = Screen::Width() > Screen::Height();
    root->fitHeight = !root->fitWidth;
}
