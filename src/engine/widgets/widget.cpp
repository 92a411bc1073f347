/*
 * Converts between an object's scaled box and a rectangle on the screen, and fills boxes with a
 * plain colour.
 */
#include "engine/widgets/widget.h"

#include "engine/screen.h"
#include "engine/widgets/canvas.h"

#include <cmath>

DEFINE_CLASS(Panel)
DEFINE_CLASS(Widget)
DEFINE_CLASS(ColorBox)
DEFINE_CLASS(Spotlight)
DEFINE_CLASS(ScreenRoot)

Rect Widget::ScreenRect() const
{
    const Vector2 half = object().size * 0.5f;
    const Vector3 a = object().ToWorld({-half.x, -half.y, 0}), b = object().ToWorld({half.x, half.y, 0});
    // Sorts the corners, which a negative scale can swap. Rounding the edges instead of the size
    // keeps neighbours joined: edges at 0.4 and 10.6 give left 0 and width 11.
    const float left = std::round(std::min(a.x, b.x)), bottom = std::round(std::min(a.y, b.y));
    return {left, bottom, std::round(std::max(a.x, b.x)) - left, std::round(std::max(a.y, b.y)) - bottom};
}

void Widget::SetScreenRect(int left, int top, int width, int height)
{
    const Vector2 size{static_cast<float>(width), static_cast<float>(height)};
    const Vector3 scale = object().WorldScale();
    // The world scale enlarges the stored size, so a width of 100 at scale 2 is stored as 50. A
    // scale of 0 can't be divided by.
    object().size = {scale.x == 0 ? size.x : size.x / scale.x, scale.y == 0 ? size.y : size.y / scale.y};
    object().SetWorldPosition({Screen::area.left + static_cast<float>(left) + size.x / 2,
                               Screen::area.bottom + Screen::size.y - static_cast<float>(top) - size.y / 2,
                               object().WorldPosition().z});
}

void ColorBox::Draw(Canvas& canvas)
{
    canvas.Box(BoxAround({}, object().size), color);
}

void Spotlight::Draw(Canvas& canvas)
{
    constexpr float far = 4000; // units; reaches beyond the screen from any position on it
    const Vector2 half = object().size * 0.5f;
    // The upper and lower strips take the full width and the side strips only the box's height, so
    // a translucent colour never overlaps itself.
    canvas.Box({-far, half.y, 2 * far, far}, color);
    canvas.Box({-far, -half.y - far, 2 * far, far}, color);
    canvas.Box({-far, -half.y, far - half.x, 2 * half.y}, color);
    canvas.Box({half.x, -half.y, far - half.x, 2 * half.y}, color);
}

SceneObject& AddChild(SceneObject& parent, const SceneObject& original)
{
    SceneObject& copy = Clone(original, &parent);
    copy.layer = parent.layer;
    copy.position = {};
    copy.rotation = {};
    copy.scale = {1, 1, 1};
    return copy;
}
