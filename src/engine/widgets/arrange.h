// Lays out the children of an object; hidden and destroyed ones are left out. A grid places them in the order
// of their names, character by character, a table as they stand.
#pragma once

#include "engine/widgets/widget.h"

// Cells of one size, row after row from the upper edge of the object's box, the rows centred. Without
// a size the object's place is the middle of the first row.
class Grid : public Behaviour {
    CLASS(Grid, Behaviour)
    FIELDS_OF(Super, cell, columns, isCentered)
    HANDLERS(Reposition)

    Vector2 cell{200, 200};
    int columns = 0;         // 0: one row without end, from the left edge of the box
    bool isCentered = false; // what doesn't fill the box or a row stands in the middle

    // Done by itself at the start; call it after changing the children.
    void Reposition();
    void OnStart() override { Reposition(); }
};

// Rows as high as their children, from the upper edge of the object's box downward.
class TableLayout : public Behaviour {
    CLASS(TableLayout, Behaviour)
    FIELDS_OF(Super, columns, padding)
    HANDLERS(Reposition)

    int columns = 1;
    Vector2 padding{0, 16}; // between children

    void Reposition();
    void OnStart() override { Reposition(); }
};

// What the boxes of the active objects below cover together, in the units of `object`, which itself
// doesn't count.
Rect BoundsBelow(const SceneObject& object);
