/*
 * Walks the scene from its root and lists an object before its children, so that children are
 * drawn over their parents. On the way down, an object gets a copy of its parent's values, and
 * multiplies or narrows them for itself and its children. Depths only order siblings, so a child
 * can't leave its parent's place in the order.
 */
#include "engine/widgets/draw_item.h"

#include "engine/screen.h"
#include "engine/widgets/button.h"
#include "engine/widgets/sprite.h"

#include <algorithm>

namespace {
std::pair<int, int> DepthOf(const SceneObject& object)
{
    const auto* panel = object.Get<Panel>();
    const auto* widget = object.Get<Widget>();
    return {panel ? panel->depth : 0, widget ? widget->depth : 0};
}

void Collect(SceneObject& object, const DrawItem& above, std::vector<DrawItem>& list)
{
    DrawItem shown = above;
    shown.object = &object;
    shown.transform = above.transform.Below(object);
    if (const auto* button = object.Get<Button>()) {
        // Pressing shrinks a button by 7 %, but a large one by 20 units at most.
        const float deepest = std::min(0.07f, 20 / std::max({object.size.x, object.size.y, 1.0f}));
        // With Pressed() at 1, a button of 100 units shrinks by 7 %, and one of 400 by 20 / 400 =
        // 5 %, to 380. The origin stays, so it shrinks towards its middle, along with its
        // children.
        const float smaller = 1 - deepest * button->Pressed();
        shown.transform.right = shown.transform.right * smaller;
        shown.transform.up = shown.transform.up * smaller;
        if (!button->isEnabled() && object.Get<Sprite>()) shown.alpha *= 0.5f;
    }
    if (const auto* panel = object.Get<Panel>(); panel && panel->isEnabled()) {
        shown.alpha *= panel->alpha;
        shown.resolution = std::min(shown.resolution, panel->resolution);
        if (panel->clip) shown.clip = Intersection(shown.clip, shown.transform.Around(BoxAround({}, object.size)));
    }
    list.push_back(shown);
    // Comes after the push: the item's alpha lacks that of its own widget, and only the children
    // inherit it.
    if (const auto* widget = object.Get<Widget>(); widget && widget->isEnabled()) shown.alpha *= widget->alpha;

    const auto& children = object.Children();
    const bool isOrdered = std::all_of(children.begin(), children.end(),
                                       [](const auto& child) { return DepthOf(*child) == std::pair(0, 0); });
    if (isOrdered) {
        for (const auto& child : children)
            if (child->isActiveSelf()) Collect(*child, shown, list);
        return;
    }
    std::vector<std::pair<std::pair<int, int>, SceneObject*>> byDepth;
    for (const auto& child : children)
        if (child->isActiveSelf()) byDepth.push_back({DepthOf(*child), child.get()});
    // Panel depth counts first: (0, 9) lies below (1, 0). Children of equal depth keep their
    // order.
    std::stable_sort(byDepth.begin(), byDepth.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
    for (const auto& [depth, child] : byDepth) Collect(*child, shown, list);
}
}

Vector2 Transform::ToLocal(Vector2 point) const
{
    const Vector2 way = point - origin;
    // The determinant of the two axes. With axes {2, 0} and {0, 2} and way = {4, 6}, it's 4, and
    // the result is {2, 3}.
    const float area = right.x * up.y - right.y * up.x;
    if (area == 0) return {1e9f, 1e9f}; // scaled to nothing: no point is inside
    return {(way.x * up.y - way.y * up.x) / area, (way.y * right.x - way.x * right.y) / area};
}

Transform Transform::Below(const SceneObject& object) const
{
    Vector3 x{object.scale.x, 0, 0}, y{0, object.scale.y, 0};
    // Turns in three dimensions, and the next step drops z, so a turn by 60 degrees about the
    // vertical axis halves the width.
    if (object.rotation != Quaternion{}) x = object.rotation * x, y = object.rotation * y;
    return *this * Transform{{x.x, x.y}, {y.x, y.y}, {object.position.x, object.position.y}};
}

Rect Transform::Around(const Rect& local) const
{
    const Vector2 middle = *this * local.Center();
    const float width = std::abs(right.x) * local.width + std::abs(up.x) * local.height;
    const float height = std::abs(right.y) * local.width + std::abs(up.y) * local.height;
    return BoxAround(middle, {width, height});
}

std::vector<DrawItem> BuildDrawList()
{
    static std::size_t lastCount = 0;
    std::vector<DrawItem> list;
    list.reserve(lastCount + 16);
    Collect(SceneObject::Root(), {nullptr, {}, 1, Screen::area, 1}, list);
    lastCount = list.size();
    return list;
}
