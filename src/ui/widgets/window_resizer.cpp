/*
 * Fits windows between a top and a bottom padding that all instances share, at their start and
 * whenever ResizeTest changes the paddings.
 */
#include "ui/widgets/window_resizer.h"

#include "engine/screen.h"

#include <cmath>

DEFINE_CLASS(UIWindowResizer)

void UIWindowResizer::OnStart()
{
    buffer.push_back(this);
    Fit();
}

void UIWindowResizer::OnDestroy()
{
    std::erase(buffer, this);
}

void UIWindowResizer::Fit()
{
    const auto width = static_cast<float>(Screen::Width()), height = static_cast<float>(Screen::Height());
    // On a screen 1920 pixels high, paddings of 100 and 50 leave a height of 1770 that begins at
    // 100.
    Resize({0, topPadding, width, height - topPadding - bottomPadding}, false);
}

void UIWindowResizer::ResizeTest(float topPadding, float bottomPadding)
{
    UIWindowResizer::topPadding = topPadding;
    UIWindowResizer::bottomPadding = bottomPadding;
    for (UIWindowResizer* resizer : buffer) resizer->Fit();
}

void UIWindowResizer::Resize(const Rect& rect, bool sizeConverted)
{
    auto* widget = object().Get<Widget>();
    if (!widget) return;
    // Units per pixel: a size.x of 540 on 1080 pixels gives 0.5.
    const float unit = sizeConverted ? 1 : Screen::size.x / static_cast<float>(Screen::Width());
    const auto whole = [unit](float value) { return static_cast<int>(std::lround(value * unit)); };
    widget->SetScreenRect(whole(rect.left), whole(rect.bottom), whole(rect.width), whole(rect.height));
}
