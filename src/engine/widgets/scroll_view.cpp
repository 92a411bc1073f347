#include "engine/widgets/scroll_view.h"

#include "engine/box_collider.h"
#include "engine/widgets/arrange.h"

#include <algorithm>
#include <cmath>
#include <utility>

DEFINE_CLASS(ScrollView)

namespace {
// Returns how much too far the contents, which reach from `start` to `end`, were scrolled in a view from `low` to
// `high`. Contents shorter than the view belong at their beginning: at `high` if `fromHigh`, else at `low`.
float Beyond(float start, float end, float low, float high, bool fromHigh)
{
    if (end - start <= high - low) return fromHigh ? end - high : start - low;
    if (start > low) return start - low;
    if (end < high) return end - high;
    return 0;
}
}

void ScrollView::OnWake()
{
    object().GetOrAdd<BoxCollider>();
}

void ScrollView::OnDisable()
{
    StopRealTimeUpdate();
    isDragged = isSwinging = false;
    velocity = {};
}

Vector2 ScrollView::Overshoot() const
{
    const Rect contents = BoundsBelow(object());
    if (contents.width == 0 && contents.height == 0) return {};
    const Rect view = BoxAround({}, object().size);
    return {horizontal ? Beyond(contents.left, contents.left + contents.width, view.left, view.left + view.width, false)
                       : 0,
            vertical ? Beyond(contents.bottom, contents.bottom + contents.height, view.bottom,
                              view.bottom + view.height, true)
                     : 0};
}

void ScrollView::Move(Vector2 movement)
{
    for (const auto& child : object().Children()) child->position += {movement.x, movement.y, 0};
    offset = offset + movement;
}

void ScrollView::ResetPosition()
{
    isSwinging = false;
    velocity = {};
    const Rect contents = BoundsBelow(object());
    if (contents.width > 0 || contents.height > 0) {
        const Rect view = BoxAround({}, object().size);
        Move({horizontal ? view.left - contents.left : 0,
              vertical ? view.bottom + view.height - contents.bottom - contents.height : 0});
    }
    offset = {};
}

void ScrollView::Scroll(Vector2 movement)
{
    Move({horizontal ? movement.x : 0, vertical ? movement.y : 0});
    Move(Overshoot() * -1);
}

bool ScrollView::WantsDrag(Vector2 movement) const
{
    return std::abs(movement.x) > std::abs(movement.y) ? horizontal : vertical;
}

void ScrollView::OnDragStart()
{
    isDragged = isSwinging = true;
    velocity = dragged = {};
}

void ScrollView::OnDrag(Vector2 movement)
{
    // Beyond the ends, the contents only follow the finger half as far.
    const Vector2 beyond = Overshoot();
    movement = {horizontal ? movement.x * (beyond.x == 0 ? 1 : 0.5f) : 0,
                vertical ? movement.y * (beyond.y == 0 ? 1 : 0.5f) : 0};
    Move(movement);
    dragged = dragged + movement;
}

void ScrollView::OnDragEnd()
{
    isDragged = false;
}

bool ScrollView::OnHold()
{
    constexpr float visible = 60; // units per second; slower contents seem to stand still
    return std::exchange(velocity, {}).Length() > visible || (isSwinging && Overshoot().Length() > visible / 10);
}

bool ScrollView::OnWheel(float turns)
{
    const Vector2 before = offset;
    Scroll(vertical ? Vector2{0, -turns * 120} : Vector2{turns * 120, 0});
    return offset != before;
}

void ScrollView::OnRealTimeUpdate(float seconds)
{
    if (isDragged && seconds > 0) {
        // An average over the last frames, since a single one may be far off.
        velocity = velocity * 0.4f + dragged * (0.6f / seconds);
        dragged = {};
        return;
    }
    if (!isSwinging) {
        // The contents may have been rearranged, or some may have been removed.
        const Vector2 beyond = Overshoot();
        if (beyond != Vector2{}) Move(beyond * -1);
        return;
    }
    Move(velocity * seconds);
    velocity = velocity * std::exp(-4 * seconds);
    const Vector2 beyond = Overshoot();
    if (beyond.x != 0) velocity.x = 0;
    if (beyond.y != 0) velocity.y = 0;
    Move(beyond * -(1 - std::exp(-14 * seconds)));
    isSwinging = velocity.Length() >= 10 || beyond.Length() >= 0.5f;
}
