/*
 * Collects touches, keys and typed text as they come in and answers them together, once a frame.
 * Touch's methods queue each one through Wait; Deliver takes the queue in order and keeps what the
 * questions about this frame return. A press holds the topmost object under it. Moving far enough
 * hands the touch to a drag receiver on that object or above it, and a release ends it as the end
 * of a drag or as a click. One touch is followed at a time, in the state below.
 */
#include "platform/touch.h"

#include "platform/box_collider.h"
#include "platform/frame_loop.h"
#include "platform/log.h"
#include "platform/widgets/button.h"
#include "platform/widgets/shown.h"
#include "platform/widgets/text_input.h"

#include <algorithm>
#include <vector>

namespace {
enum class Kind { Press, Drag, Release, Wheel, Key, Text, Composition };
struct Happening {
    Kind kind;
    Vector2 point{};
    int key = 0;
    float turns = 0;
    std::string text{};
};

// A finger is never quite still: shorter ways are no drag.
constexpr float dragThreshold = 24;

std::vector<Happening> waiting;
std::vector<int> keys; // that went down in this frame
// The first lasts until the next Deliver; the other two outlive the frame, and a drag runs only
// within a held touch.
bool released = false, held = false, dragging = false;
Vector2 pointer, pressPoint;
Ref<SceneObject> heldObject;
Ref<Behaviour> dragged; // the DragReceiver, by its behaviour
// What stood on the screen before this frame's first click. Other touches of the frame were meant for that, and not for
// what the click has opened.
std::vector<const SceneObject*> seen;

void Wait(Happening happening)
{
    static const bool connected = (Touch::Connect(), true);
    (void)connected;
    waiting.push_back(std::move(happening));
}

DragReceiver* AsReceiver(Behaviour* behaviour)
{
    return dynamic_cast<DragReceiver*>(behaviour);
}

// What a receiver throws stays with it: a drag that began always ends.
template <class... Arguments>
void Tell(const Ref<Behaviour>& receiver, void (DragReceiver::*notice)(Arguments...), Arguments... arguments)
{
    if (receiver) RunSafely(receiver->Class().name, [&] { (AsReceiver(receiver)->*notice)(arguments...); });
}

// The topmost object that may be touched here, of what stands in `list`.
const Shown* FindReceiver(const std::vector<Shown>& list, Vector2 point,
                          const std::function<bool(const SceneObject&)>& counts = {})
{
    for (auto shown = list.rbegin(); shown != list.rend(); ++shown) {
        if (!shown->clip.Contains(point) || (counts && !counts(*shown->object))) continue;
        const auto* collider = shown->object->Get<BoxCollider>();
        if (!collider || !collider->isActive() || collider->isInWorld()) continue;
        if (!collider->Box().Contains(shown->place.ToLocal(point))) continue;
        const auto* button = shown->object->Get<Button>();
        // A switched-off button lets the touch through to what lies beneath; an object without a
        // button takes it.
        if (!button || button->isActive()) return &*shown;
    }
    return nullptr;
}

// Ends the touch. It is a click when it ends over the object where it began.
void LetGo(bool mayClick)
{
    // All state of the touch is cleared before anyone is told, so a handler that throws or asks
    // finds it over.
    held = false;
    const bool wasDragging = std::exchange(dragging, false);
    const Ref<Behaviour> receiver = std::exchange(dragged, {});
    const Ref<SceneObject> object = std::exchange(heldObject, {});
    // No click and no SendPress here: OnPointerDrag took the press back when the drag began.
    if (wasDragging) return Tell(receiver, &DragReceiver::OnDragEnd);
    if (!object || object->isDying()) return;
    // Asked first: letting go may move or hide things.
    const bool isClick = mayClick && Touch::Receiver(pointer) == object.Get();
    // This goes out before the click and may end the object, so the next line asks about that
    // again.
    object->SendPress(false);
    if (!isClick || object->isDying()) return;
    if (seen.empty())
        for (const Shown& shown : ListShown()) seen.push_back(shown.object);
    object->SendClick();
}

void OnPointerPress(Vector2 point)
{
    if (held) LetGo(false); // the window never heard of the release
    held = true;
    pointer = pressPoint = point;
    heldObject = Touch::Receiver(point);
    // The list's pointers are only compared, never followed, as their objects may be gone by now.
    // Say the first click opened a dialog: a second tap that lands on it isn't in the list and
    // hits nothing.
    const bool isNew = !seen.empty() && std::find(seen.begin(), seen.end(), heldObject.Get()) == seen.end();
    if (isNew) heldObject = nullptr;
    if (TextInput* input = TextInput::Focused(); input && &input->object() != heldObject.Get()) input->Blur();
    if (heldObject) heldObject->SendPress(true);
}

void OnPointerDrag(Vector2 point)
{
    const Vector2 movement = point - pointer;
    if (held && !dragging) {
        const Vector2 way = point - pressPoint;
        // The pointer stays where it was: from (0, 0) a move to (10, 0) ends here, while one to
        // (30, 0) goes on, and its drag starts with all 30.
        if (way.Length() < dragThreshold) return; // the way so far counts once the drag begins
        // The nearest receiver that wants this direction takes the drag, so a parent gets what its
        // child declines. If none does, the next move asks again.
        for (SceneObject* object = heldObject; object && !dragging; object = object->Parent())
            for (std::size_t i = 0; i < object->Behaviours().size() && !dragging; ++i) {
                Behaviour* behaviour = object->Behaviours()[i].get();
                DragReceiver* receiver = behaviour->isActive() ? AsReceiver(behaviour) : nullptr;
                if (!receiver || !receiver->WantsDrag(way)) continue;
                dragging = true;
                dragged = behaviour;
            }
        if (dragging) {
            pointer = point;
            if (heldObject) heldObject->SendPress(false);
            Tell(dragged, &DragReceiver::OnDragStart);
            Tell(dragged, &DragReceiver::OnDrag, way);
            return;
        }
    }
    pointer = point;
    if (dragging) Tell(dragged, &DragReceiver::OnDrag, movement);
}

void OnPointerRelease(Vector2 point)
{
    if (!held) return;
    // The last stretch counts too: a release 30 away with no move before it can still begin a
    // drag, and then doesn't click.
    OnPointerDrag(point);
    // A way below the threshold returned before it moved the pointer, and LetGo looks for the
    // click under the pointer.
    pointer = point;
    released = true;
    LetGo(true);
}

void OnPointerWheel(Vector2 point, float turns)
{
    // Goes outward from the topmost object until a receiver answers true; what is held plays no
    // part.
    for (SceneObject* object = Touch::Receiver(point); object; object = object->Parent())
        for (std::size_t i = 0; i < object->Behaviours().size(); ++i) { // a receiver may add to them
            Behaviour* behaviour = object->Behaviours()[i].get();
            DragReceiver* receiver = behaviour->isActive() ? AsReceiver(behaviour) : nullptr;
            if (receiver && receiver->OnWheel(turns)) return;
        }
}
}

// Runs last among those that listen to the frame's input, so that the window's events are here.
void Touch::Deliver()
{
    released = false;
    keys.clear();
    seen.clear();
    current = 0;
    const auto answer = [](const Happening& happening) {
        switch (happening.kind) {
        case Kind::Press: return OnPointerPress(happening.point);
        case Kind::Drag: return OnPointerDrag(happening.point);
        case Kind::Release: return OnPointerRelease(happening.point);
        case Kind::Wheel: return OnPointerWheel(happening.point, happening.turns);
        case Kind::Text: return TextInput::Type(happening.text);
        case Kind::Composition: return TextInput::Compose(happening.text);
        case Kind::Key: keys.push_back(happening.key); return TextInput::PressKey(happening.key);
        }
    };
    // The queue is swapped out first, so what a handler queues waits for the next frame. Each
    // happening runs by itself: a throw costs only that one.
    for (const Happening& happening : std::exchange(waiting, {})) RunSafely("Touch", [&] { answer(happening); });
    current = -1;
}

void Touch::Connect()
{
    // Removed first, so that another call moves Deliver to the end rather than listing it twice.
    FrameLoop::onInput.Remove(&Touch::Deliver);
    FrameLoop::onInput.Add(&Touch::Deliver);
}

bool Touch::isReleased()
{
    return released;
}
bool Touch::isHeld()
{
    // A tap that begins and ends in one Deliver doesn't show here afterwards, only in isReleased.
    return held;
}
Vector2 Touch::Point()
{
    return pointer;
}
bool Touch::isKeyPressed(int key)
{
    return std::find(keys.begin(), keys.end(), key) != keys.end();
}

SceneObject* Touch::Receiver(Vector2 point)
{
    return Receiver(point, {});
}

SceneObject* Touch::Receiver(Vector2 point, const std::function<bool(const SceneObject&)>& counts)
{
    const auto list = ListShown();
    const Shown* receiver = FindReceiver(list, point, counts);
    return receiver ? receiver->object : nullptr;
}

std::optional<Vector2> Touch::TapPoint(const SceneObject& object)
{
    // The collider may belong to an object further down; that one is then what the tap must reach.
    const auto* collider = object.GetBelow<BoxCollider>();
    if (!collider) return std::nullopt;
    const auto list = ListShown();
    const auto place =
        std::find_if(list.begin(), list.end(), [&](const Shown& shown) { return shown.object == &collider->object(); });
    if (place == list.end()) return std::nullopt;
    const Rect box = collider->Box();
    // The middle if it's free, else some other place.
    for (const float y : {0.5f, 0.25f, 0.75f, 0.05f, 0.95f})
        for (const float x : {0.5f, 0.25f, 0.75f, 0.05f, 0.95f}) {
            // From the box's own coordinates to the screen's: with left -100 and width 200, x 0.25
            // is -50 before the place is applied. Up to 25 points are tried, the five on the
            // middle row first.
            const Vector2 point = place->place * Vector2{box.left + box.width * x, box.bottom + box.height * y};
            const Shown* receiver = FindReceiver(list, point);
            if (receiver && receiver->object == place->object) return point;
        }
    return std::nullopt;
}

void Touch::Press(Vector2 point)
{
    Wait({.kind = Kind::Press, .point = point});
}
void Touch::Drag(Vector2 point)
{
    Wait({.kind = Kind::Drag, .point = point});
}
void Touch::Release(Vector2 point)
{
    Wait({.kind = Kind::Release, .point = point});
}
void Touch::Tap(Vector2 point)
{
    Press(point);
    Release(point);
}
bool Touch::Tap(const SceneObject& object)
{
    const auto point = TapPoint(object);
    if (point) Tap(*point);
    return point.has_value();
}
void Touch::Wheel(Vector2 point, float turns)
{
    Wait({.kind = Kind::Wheel, .point = point, .turns = turns});
}
void Touch::PressKey(int key)
{
    Wait({.kind = Kind::Key, .key = key});
}
void Touch::Type(const std::string& text)
{
    Wait({.kind = Kind::Text, .text = text});
}
void Touch::Compose(const std::string& unfinished)
{
    Wait({.kind = Kind::Composition, .text = unfinished});
}
