// The one pointer, finger or mouse, and the keys that games listen to. A touch goes to the topmost
// object with a BoxCollider under it, by the order of drawing; that object is told OnPress and, when
// the pointer is let go over it, OnClick. Points are in screen units.
#pragma once

#include "platform/geometry.h"
#include "platform/object.h"

#include <functional>
#include <optional>
#include <string>

class SceneObject;

class Touch {
public:
    static constexpr int backKey = 27; // Escape, and a device's back key
    static constexpr int enterKey = 13, eraseKey = 8;

    // --- what happened in this frame
    static bool isReleased(); // the pointer was let go
    static bool isKeyPressed(int key);

    // --- what is
    static bool isHeld();
    static Vector2 Point(); // the last one when nothing is held
    // Which pointer a running handler answers to; -1 when code clicked.
    static inline int current = -1;

    // --- who would receive
    static SceneObject* Receiver(Vector2 point);
    // The same among those objects alone for which `counts` is true.
    static SceneObject* Receiver(Vector2 point, const std::function<bool(const SceneObject&)>& counts);
    // Where to tap an object so that it receives; none when it is hidden, covered or takes no touch.
    static std::optional<Vector2> TapPoint(const SceneObject& object);

    // --- what the window tells, or a test or tour makes up; it happens in this order when the next frame
    // reads its input
    static void Press(Vector2 point);
    static void Drag(Vector2 point);
    static void Release(Vector2 point);
    static void Tap(Vector2 point);
    // False when the object can't be tapped.
    static bool Tap(const SceneObject& object);
    static void PressKey(int key);
    static void Wheel(Vector2 point, float turns);
    // Into the text input that has the focus; Compose shows what an input method hasn't finished.
    static void Type(const std::string& text);
    static void Compose(const std::string& unfinished);

    // For the screen, after it has connected its own reading of events.
    static void Connect();

private:
    static void Deliver();
};

// A behaviour that follows the finger. When the pointer moves away after a press, the nearest one on
// the pressed object or above it that wants the drag gets it, and the press becomes no click.
class DragReceiver {
public:
    virtual ~DragReceiver() = default;
    virtual bool WantsDrag(Vector2 movement) const { return movement != Vector2{}; }
    virtual void OnDragStart() {}
    virtual void OnDrag(Vector2 movement) = 0;
    virtual void OnDragEnd() {}
    // The mouse wheel turned over it, up is positive. True when it was of use.
    virtual bool OnWheel(float) { return false; }
};
