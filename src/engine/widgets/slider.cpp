/*
 * Converts between a finger's position and a value from 0 to 1. Waking, code and fingers all end
 * in Show(), which fills the sprite and moves the thumb; onChange runs after that, so handlers
 * find the slider already updated.
 */
#include "engine/widgets/slider.h"

#include "engine/widgets/current.h"
#include "engine/widgets/sprite.h"

#include <algorithm>

DEFINE_CLASS(Slider)

void Slider::OnWake()
{
    value = std::clamp(value, 0.0f, 1.0f);
    Show();
}

void Slider::SetValue(float newValue)
{
    newValue = newValue >= 0 ? std::min(newValue, 1.0f) : 0; // NaN becomes 0, too
    if (newValue == value) return;
    value = newValue;
    Show();
    const Current<Slider> scope(current, this);
    onChange.Execute();
}

void Slider::Show()
{
    if (fill)
        if (auto* sprite = fill->Get<Sprite>()) sprite->fill = value;
    if (thumb) {
        const float way = object().size.x;
        thumb->SetWorldPosition(object().ToWorld({way * (value - 0.5f), 0, 0}));
    }
}

void Slider::OnPress(bool isDown)
{
    if (isDown) FollowFinger();
}

void Slider::OnDrag(Vector2)
{
    FollowFinger();
}

void Slider::FollowFinger()
{
    const float way = object().size.x;
    const Vector2 point = Input::Point();
    // At a width of 200, a finger 50 right of the middle gives 0.75.
    if (way > 0) SetValue(object().ToLocal({point.x, point.y, 0}).x / way + 0.5f);
}
