#include "ui/widgets/window_resizer.h"

#include "platform/screen.h"

#include <cmath>

DEFINE_CLASS(UIWindowResizer)

std::vector<UIWindowResizer*>& UIWindowResizer::Buffer()
{
    static std::vector<UIWindowResizer*> buffer;
    return buffer;
}

void UIWindowResizer::OnStart()
{
    Buffer().push_back(this);
    Fit();
}

void UIWindowResizer::OnDestroy()
{
    std::erase(Buffer(), this);
}

void UIWindowResizer::Fit()
{
    const auto width = static_cast<float>(Screen::Width()), height = static_cast<float>(Screen::Height());
    Resize({0, topPadding, width, height - topPadding - bottomPadding}, false);
}

void UIWindowResizer::ResizeTest(float topPadding, float bottomPadding)
{
    UIWindowResizer::topPadding = topPadding;
    UIWindowResizer::bottomPadding = bottomPadding;
    for (UIWindowResizer* resizer : Buffer()) resizer->Fit();
}

void UIWindowResizer::Resize(const Rect& rect, bool sizeConverted)
{
    auto* widget = object().Get<Widget>();
    if (!widget) return;
    const float unit = sizeConverted ? 1 : static_cast<float>(ScreenRoot::manualWidth) / Screen::Width();
    const auto whole = [unit](float value) { return static_cast<int>(std::lround(value * unit)); };
    widget->SetScreenRect(whole(rect.left), whole(rect.bottom), whole(rect.width), whole(rect.height));
}
