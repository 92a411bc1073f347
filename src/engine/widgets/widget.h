// What is seen of the interface: widgets draw an object's box, panels fade, clip and order what is
// below them. All is drawn in hierarchy order, an object before its children; among siblings a higher
// `depth` of the panel, then of the widget, comes later and so on top, with all that is below it.
#pragma once

#include "engine/scene_object.h"

class Canvas;

class Panel : public Behaviour {
    CLASS(Panel, Behaviour)
    FIELDS_OF(Super, alpha, depth, clip, resolution)

    float alpha = 1; // of everything below
    int depth = 0;
    bool clip = false; // shows, and lets be touched, only what lies within the object's box
    // The share of the screen's width and height in pixels that everything below is drawn with; below 1 it
    // must cover the whole screen, and costs less.
    float resolution = 1;
};

// The base of all that draws. By itself it is a box that isn't seen, to be measured and moved.
class Widget : public Behaviour {
    CLASS(Widget, Behaviour)
    FIELDS_OF(Super, color, alpha, depth)

    Color color;
    float alpha = 1; // of this widget and everything below
    int depth = 0;

    void SetSize(Vector2 size) { object().size = size; }

    // The box on the screen, as `left, bottom, width, height` in whole units.
    Rect ScreenRect() const;
    // Gives the box a place and size on the screen, counted from the screen's upper left corner downward.
    void SetScreenRect(int left, int top, int width, int height);
    // Moves the object to the screen place of another.
    void MoveOver(const SceneObject& other) { object().SetWorldPosition(other.WorldPosition()); }

    // Draws the box around the canvas's origin. Called each frame while the widget shows.
    virtual void Draw(Canvas&) {}

private:
    friend class Screen;
    float restingScale = 1, lastScale = 1; // what its drawings are made for; its scale in the last frame
};

// A rectangle of one colour: shades behind popups, lines, masks.
class ColorBox : public Widget {
    CLASS(ColorBox, Widget)
    FIELDS_OF(Super)

    void Draw(Canvas& canvas) override;
};

// Colours the whole screen around its box, which itself stays clear.
class Spotlight : public Widget {
    CLASS(Spotlight, Widget)
    FIELDS_OF(Super)

    void Draw(Canvas& canvas) override;
};

// The top of an interface. The drawn screen always has the proportions of the design, so fitting its
// width and fitting its height come to the same.
class ScreenRoot : public Behaviour {
    CLASS(ScreenRoot, Behaviour)
    FIELDS_OF(Super, fitWidth, fitHeight)

    bool fitWidth = true, fitHeight = true;
};

// A copy below `parent`, in its middle, unturned, in its own size, with the parent's layer.
SceneObject& AddChild(SceneObject& parent, const SceneObject& original);
