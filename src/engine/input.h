// Fingers, mouse and keys. A press goes to the topmost object under the finger that has a BoxCollider, and calls
// OnPress there. If the finger is lifted over the same object, OnClick follows. Several fingers can press different
// objects. All points are in screen units.
//
// Some touches click nothing, because the player can't have meant to click:
//   - The second tap of a double tap, if the first one has opened something else at that place. Two buttons that close
//     something (`leadsOut`) may both be clicked. If the player keeps tapping, other objects react again after a
//     second, but those of a Question only after a pause.
//   - A touch that stops a moving list.
//   - A finger that slides across a button.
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

    // --- input of this frame
    static bool isReleased(); // whether a finger was lifted
    static bool isKeyPressed(int key);

    // --- current state
    static bool isHeld(); // whether any finger is down
    // While a touch is being handled, returns where its finger is. At other times returns where a finger was lifted in
    // this frame or, if there was none, the last known place of a finger.
    static Vector2 Point();
    // The finger whose touch is being handled; `mouse` for the wheel and keys. It is -1 if no input is being handled,
    // as when code clicks an object.
    static inline int current = -1;

    // --- queries
    // Returns the object that would receive a press at this point, or `nullptr`. With `counts`, only objects for which
    // it returns true are considered.
    static SceneObject* Receiver(Vector2 point, const std::function<bool(const SceneObject&)>& counts = {});
    // Returns a point where a tap would click the object now, or `nullopt` if it is hidden, covered or not clickable.
    static std::optional<Vector2> TapPoint(const SceneObject& object);

    // --- input from the window, from tests and from tours. The next frame handles it, in the order of these calls. A
    // finger may have any number, which has to stay the same from Press() to Release().
    static constexpr int mouse = 0;
    static void Press(Vector2 point, int finger = mouse);
    static void Drag(Vector2 point, int finger = mouse);
    static void Release(Vector2 point, int finger = mouse);
    // Ends all touches without a click. Called when the window loses the focus, because it won't receive their release.
    static void LoseAll();
    static void Tap(Vector2 point);
    static bool Tap(const SceneObject& object); // returns false if the object can't be tapped
    static void PressKey(int key);
    static void Wheel(Vector2 point, float turns);
    // Pass text to the text input that has the focus: finished text, or text that an input method is still composing.
    static void Type(const std::string& text);
    static void Compose(const std::string& unfinished);

    // Makes the listener that handles input the last one of FrameLoop::onInput. Screen calls this after adding the
    // listener that reads the window's events.
    static void Connect();

private:
    static void Deliver();
};

// An interface for behaviours that ask the player something. The buttons for the answers are below their object, and
// are protected longer from double taps (see the top of this file).
class Question {
public:
    virtual ~Question() = default;
};

// An interface for behaviours that can be dragged. When a finger moves after a press, the search for a receiver begins
// on the pressed object and continues with its parents, until WantsDrag() returns true. The press then doesn't click. A
// receiver follows only one finger at a time.
class DragReceiver {
public:
    virtual ~DragReceiver() = default;
    virtual bool WantsDrag(Vector2 movement) const { return movement != Vector2{}; }
    virtual void OnDragStart() {}
    virtual void OnDrag(Vector2 movement) = 0;
    virtual void OnDragEnd() {}
    // Called in place of OnDragEnd() if the drag ends without a release, for example because another window takes the
    // focus.
    virtual void OnDragLost() { OnDragEnd(); }
    // Called when a finger is put on this object or one below it. Returns whether that has stopped a movement; then the
    // touch doesn't click.
    virtual bool OnHold() { return false; }
    // Called when the mouse wheel turns over this object or one below it; up is positive. Returns false to pass the
    // event on to the next receiver above.
    virtual bool OnWheel(float) { return false; }
};
