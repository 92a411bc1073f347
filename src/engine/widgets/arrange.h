// Behaviours that arrange the children of their object, leaving out inactive and destroyed ones. A grid sorts the
// children by name, character by character; a table keeps their order.
#pragma once

#include "engine/widgets/widget.h"

// Arranges the children in cells of equal size, row by row from the upper edge of the object's box. The columns are
// centred in the box. If the box has no height, the first row is centred on the object.
class Grid : public Behaviour {
    CLASS(Grid, Behaviour)
    FIELDS_OF(Super, cell, columns, isCentered)
    HANDLERS(Reposition)

    Vector2 cell{200, 200};
    int columns = 0;         // 0: a single row of any length, from the left edge of the box
    bool isCentered = false; // centres incomplete rows, and a grid that is lower than its box

    // Runs automatically at the start. Call it again after adding, removing or hiding children.
    void Reposition();
    void OnStart() override { Reposition(); }
};

// Arranges the children in rows, each as high as its highest child, from the upper edge of the object's box down.
class TableLayout : public Behaviour {
    CLASS(TableLayout, Behaviour)
    FIELDS_OF(Super, columns, padding)
    HANDLERS(Reposition)

    int columns = 1;
    Vector2 padding{0, 16}; // space between the children

    void Reposition();
    void OnStart() override { Reposition(); }
};

// Returns the rectangle around the boxes of all active objects below `object`, in its units. The box of `object` itself
// doesn't count.
Rect BoundsBelow(const SceneObject& object);
