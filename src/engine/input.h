// The fingers on the screen, the mouse, and the keys that games listen to. Each finger has a touch of its own. It goes
// to the topmost object with a BoxCollider under it, by the order of drawing; that object is told OnPress and, when the
// finger is lifted over it, OnClick. Points are in screen units.
//
// A tap answers what the player has seen. One that follows at once at the same place, as in a double tap, is for what
// took the first, or for nobody, unless both lead out (Button::leadsOut). Whoever taps on and on there is heard again
// after a second, but answers no Question before he has paused. A finger that stops a moving list or wipes over a
// button taps nothing.
#pragma once

#include "engine/geometry.h"
#include "engine/object.h"

#include <functional>
#include <optional>
#include <string>

class SceneObject;

class Input {
public:
    static constexpr int backKey = 27; // Escape, and a device's back key
    static constexpr int enterKey = 13, eraseKey = 8;

    // --- what happened in this frame
    static bool isReleased(); // a finger was lifted
    static bool isKeyPressed(int key);

    // --- what is
    static bool isHeld();
    // Where the finger is that a running handler answers to; else where one was lifted in this frame, or the last was.
    static Vector2 Point();
    // Which finger a running handler answers to; -1 when code clicked.
    static inline int current = -1;

    // --- who would receive
    static SceneObject* Receiver(Vector2 point);
    // The same among those objects alone for which `counts` is true.
    static SceneObject* Receiver(Vector2 point, const std::function<bool(const SceneObject&)>& counts);
    // Where to tap an object so that it answers now; none when it is hidden, covered or takes no touch.
    static std::optional<Vector2> TapPoint(const SceneObject& object);

    // --- what the window tells, or a test or tour makes up; it happens in this order when the next frame
    // reads its input. Any numbers tell the fingers apart.
    static constexpr int mouse = 0;
    static void Press(Vector2 point, int finger = mouse);
    static void Drag(Vector2 point, int finger = mouse);
    static void Release(Vector2 point, int finger = mouse);
    // Nobody will hear where the fingers go from here on, nor that they were lifted.
    static void LoseAll();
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

// A behaviour whose object asks something, with the answers below it.
class Question {
public:
    virtual ~Question() = default;
};

// A behaviour that follows a finger. When the finger moves away after a press, the nearest one on the pressed object or
// above it that wants the drag gets it, and the press becomes no click. It follows one finger at a time: another that
// pulls at it has to wait until that one lets go.
class DragReceiver {
public:
    virtual ~DragReceiver() = default;
    virtual bool WantsDrag(Vector2 movement) const { return movement != Vector2{}; }
    virtual void OnDragStart() {}
    virtual void OnDrag(Vector2 movement) = 0;
    virtual void OnDragEnd() {}
    // The finger went without being lifted, as when another window takes the focus.
    virtual void OnDragLost() { OnDragEnd(); }
    // A finger came down on it or below it. True when it moved by itself and now stands.
    virtual bool OnHold() { return false; }
    // The mouse wheel turned over it, up is positive. True when it was of use.
    virtual bool OnWheel(float) { return false; }
};
