/*
 * Places the active children of an object in a grid or a table and measures what is below an
 * object. Both layouts work in the object's units, with the origin in the middle of its box and y
 * pointing up, and go down from the upper edge. They add the current scroll offset to the
 * positions. The table relies on BoundsBelow for children that have no size of their own.
 */
#include "engine/widgets/arrange.h"

#include "engine/widgets/draw_item.h"
#include "engine/widgets/scroll_view.h"

#include <algorithm>

DEFINE_CLASS(Grid)
DEFINE_CLASS(TableLayout)

namespace {
// Returns how far the object's ScrollView has moved the children, so that a new layout doesn't scroll back.
Vector2 ScrolledBy(const SceneObject& object)
{
    const auto* scrolling = object.Get<ScrollView>();
    return scrolling ? scrolling->Offset() : Vector2{};
}

// Keeps z, which the layouts don't decide.
void MoveTo(SceneObject& child, Vector2 position)
{
    child.position = {position.x, position.y, child.position.z};
}

// `transform` leads from this object to the one where measuring began. While `isEmpty` is true,
// `bounds` has no meaning: joining it with the first box would wrongly include the origin.
void Measure(const SceneObject& object, const Transform& transform, Rect& bounds, bool& isEmpty)
{
    if (object.size != Vector2{}) {
        const Rect box = transform.Around(BoxAround({}, object.size));
        bounds = isEmpty ? box : Union(bounds, box);
        isEmpty = false;
    }
    const auto* panel = object.Get<Panel>();
    if (panel && panel->clip) return; // nothing is visible outside a clipping panel
    for (const auto& child : object.Children())
        if (child->isActiveSelf()) Measure(*child, transform.Below(*child), bounds, isEmpty);
}

std::vector<SceneObject*> ShownChildren(const SceneObject& object)
{
    std::vector<SceneObject*> list;
    for (const auto& child : object.Children())
        if (child->isActiveSelf()) list.push_back(child.get());
    return list;
}
}

Rect BoundsBelow(const SceneObject& object)
{
    Rect bounds;
    bool isEmpty = true;
    for (const auto& child : object.Children())
        if (child->isActiveSelf()) Measure(*child, Transform().Below(*child), bounds, isEmpty);
    return bounds;
}

void Grid::Reposition()
{
    auto list = ShownChildren(object());
    // Names compare as text, so "10" comes before "2". Children with equal names keep their order.
    std::stable_sort(list.begin(), list.end(), [](const auto* a, const auto* b) { return a->name < b->name; });
    const Vector2 box = object().size;
    const int inRow = columns > 0 ? columns : std::max(1, static_cast<int>(list.size()));
    Vector2 first{}; // centre of the first cell
    // Three columns of 200 start at -200, so that their centres are -200, 0 and 200. A single row
    // begins with its first cell at the left edge of the box, or at the origin if the box has no
    // width.
    if (columns > 0)
        first.x = cell.x * static_cast<float>(1 - columns) / 2;
    else if (box.x > 0)
        first.x = (cell.x - box.x) / 2;
    if (box.y > 0) first.y = (box.y - cell.y) / 2;
    first = first + ScrolledBy(object());
    const int count = static_cast<int>(list.size());
    // Moves the grid down by half of the unused height. Seven children in rows of three need three
    // rows; with cells 200 high in a box of 1000, that is 200. A grid higher than the box stays at
    // the upper edge.
    if (isCentered) first.y -= std::max(0.f, (box.y - cell.y * static_cast<float>((count + inRow - 1) / inRow)) / 2);
    for (int i = 0; i < count; ++i) {
        // With seven children in rows of three, the last row misses two, so its only child moves
        // right by one cell, to the middle.
        const int row = i / inRow, missing = isCentered ? std::max(0, (row + 1) * inRow - count) : 0;
        MoveTo(*list[static_cast<std::size_t>(i)],
               {first.x + cell.x * (static_cast<float>(i % inRow) + static_cast<float>(missing) / 2),
                first.y - cell.y * static_cast<float>(row)});
    }
}

void TableLayout::Reposition()
{
    const auto list = ShownChildren(object());
    const std::size_t inRow = static_cast<std::size_t>(std::max(1, columns));
    // For a child without a size, measures what is below it.
    const auto boxOf = [](const SceneObject& child) {
        // The child's scale counts, but its rotation doesn't.
        Rect box = child.size == Vector2{} ? BoundsBelow(child) : BoxAround({}, child.size);
        return Rect{box.left * child.scale.x, box.bottom * child.scale.y, box.width * child.scale.x,
                    box.height * child.scale.y};
    };
    // A column is as wide as its widest child in any row, so all widths must be known before the
    // first child can be placed.
    std::vector<float> widths(inRow, 0.0f);
    for (std::size_t i = 0; i < list.size(); ++i)
        widths[i % inRow] = std::max(widths[i % inRow], boxOf(*list[i]).width);
    float total = padding.x * static_cast<float>(inRow - 1);
    for (const float width : widths) total += width;

    const Vector2 scrolled = ScrolledBy(object());
    float top = object().size.y / 2 + scrolled.y;
    // `row` is the index of the row's first child, which makes `i - row` the column.
    for (std::size_t row = 0; row < list.size(); row += inRow) {
        const std::size_t end = std::min(list.size(), row + inRow);
        float height = 0, left = scrolled.x - total / 2;
        for (std::size_t i = row; i < end; ++i) height = std::max(height, boxOf(*list[i]).height);
        for (std::size_t i = row; i < end; ++i) {
            const Rect box = boxOf(*list[i]);
            const Vector2 middle{left + widths[i - row] / 2, top - height / 2};
            // What a child shows may lie off its origin, so the middle of its box, not the origin,
            // goes to the middle of the cell.
            MoveTo(*list[i], middle - box.Center());
            left += widths[i - row] + padding.x;
        }
        top -= height + padding.y;
    }
}
