// The visible parts of the interface: widgets draw their object's box; panels fade, clip and order everything below
// them. A parent is drawn before its children. Of two siblings, the one with the higher panel `depth` is drawn later,
// together with its children, and so covers the other; if their panels are equal, the widget `depth` decides.
#pragma once

#include "engine/scene_object.h"

class Canvas;

class Panel : public Behaviour {
    CLASS(Panel, Behaviour)
    FIELDS_OF(Super, alpha, depth, clip, resolution)

    float alpha = 1; // applies to the object's own widgets and to everything below
    int depth = 0;
    bool clip = false; // hides what lies outside the object's box; hidden parts can't be touched
    // The share of the screen's pixels, in width and in height, with which everything below is drawn. Without a
    // graphics card, this has no effect.
    float resolution = 1;
};

// The base of everything that draws. A plain Widget is invisible: it serves to fade, order or measure its object.
class Widget : public Behaviour {
    CLASS(Widget, Behaviour)
    FIELDS_OF(Super, color, alpha, depth)

    Color color;
    float alpha = 1; // of this widget; the alpha of an object's first widget also applies to everything below
    int depth = 0;

    void SetSize(Vector2 size) { object().size = size; }

    // Returns the box in screen units, rounded to whole ones.
    Rect ScreenRect() const;
    // Moves and resizes the box. `left` and `top` are measured from the screen's upper left corner, in screen units.
    void SetScreenRect(int left, int top, int width, int height);
    // Moves this object to the position of another one on the screen.
    void MoveOver(const SceneObject& other) { object().SetWorldPosition(other.WorldPosition()); }

    // Draws the widget, with the middle of its box at the canvas's origin. Called in each frame in which it is visible.
    virtual void Draw(Canvas&) {}

private:
    friend class Screen;
    float restingScale = 1, lastScale = 1; // the scale for which its textures are made; its scale in the last frame
};

// A rectangle in one colour, such as a line or the shade behind a popup.
class ColorBox : public Widget {
    CLASS(ColorBox, Widget)
    FIELDS_OF(Super)

    void Draw(Canvas& canvas) override;
};

// Fills the whole screen except for its own box.
class Spotlight : public Widget {
    CLASS(Spotlight, Widget)
    FIELDS_OF(Super)

    void Draw(Canvas& canvas) override;
};

// Marks the top object of an interface. Nothing reads its fields: the screen keeps the proportions of the design, so
// fitting its width and fitting its height give the same result.
class ScreenRoot : public Behaviour {
    CLASS(ScreenRoot, Behaviour)
    FIELDS_OF(Super, fitWidth, fitHeight)

    bool fitWidth = true, fitHeight = true;
};

// Clones `original` into the middle of `parent`, without rotation or scale, and puts the copy on the parent's layer.
SceneObject& AddChild(SceneObject& parent, const SceneObject& original);
