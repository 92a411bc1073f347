#include "engine/input.h"

#include "engine/box_collider.h"
#include "engine/frame_loop.h"
#include "engine/game_time.h"
#include "engine/log.h"
#include "engine/widgets/arrange.h"
#include "engine/widgets/button.h"
#include "engine/widgets/draw_item.h"
#include "engine/widgets/text_input.h"

#include <algorithm>
#include <vector>

namespace {
enum class Kind { Press, Drag, Release, Lost, Wheel, Key, Text, Composition };
struct InputEvent {
    Kind kind;
    Vector2 point{};
    int finger = Input::mouse;
    int key = 0;
    float turns = 0;
    std::string text{};
};

// Distances in screen units. `dragThreshold` is how far a finger has to move to begin a drag, since no finger is quite
// still. `longestTap` is how far it may move on a button that can't be dragged, and still click it.
constexpr float dragThreshold = 24, longestTap = 40;

std::vector<InputEvent> queue;
std::vector<int> keys; // pressed in this frame
Vector2 lastPoint;
std::optional<Vector2> released; // where a finger was lifted in this frame

struct Finger {
    int number;
    Vector2 point, pressPoint;
    Ref<SceneObject> object{}; // the object that it has pressed
    Ref<Behaviour> follower{}; // the behaviour that it drags, which is a DragReceiver
    bool isDragging = false;   // stays true if the follower is deleted
    bool isPressing = false;   // OnPress(true) was called, and a release would click

    void StopPressing()
    {
        if (std::exchange(isPressing, false) && object && !object->isDying()) object->SendPress(false);
    }
};
std::vector<Finger> fingers; // all that touch the screen

// The place of an object within its list entry. It is equal for objects that correspond to each other in two entries of
// the same list, such as the buttons of both entries.
struct PlaceInList {
    Ref<SceneObject> list{};
    std::string path{};

    explicit PlaceInList(const SceneObject& object)
    {
        for (const SceneObject* part = &object; part->Parent(); part = part->Parent()) {
            if (part->Parent()->Get<Grid>()) list = part->Parent();
            if (list) return;
            path += "/" + part->name;
        }
    }
    bool operator==(const PlaceInList&) const = default;
};

bool LeadsOut(const SceneObject& object)
{
    const auto* button = object.Get<Button>();
    return button && button->leadsOut;
}

// The last tap that clicked something. If the player taps the same place again very soon, they can't have read what has
// opened there, so the new tap is ignored. It isn't ignored if
// - it hits the same object as the last tap,
// - it hits the same button in another entry of the same list, because some lists are rebuilt after each tap, or
// - both taps hit buttons that close something (`leadsOut`).
struct AnsweredTap {
    static constexpr float samePlace = 100;     // units; a tap further away is aimed at something else
    static constexpr double longestPause = 0.3; // seconds between two taps that belong together
    // If the player taps without a pause, taps work again after this many seconds. On a Question, they work only after
    // a pause.
    static constexpr double longestBlock = 1;

    Ref<SceneObject> object;
    Rect box; // of the object, on the screen
    Vector2 point;
    PlaceInList place{*object};
    bool leadsOut = LeadsOut(*object);
    double time = GameTime::realNow, lastTap = time; // lastTap may be a tap that was ignored

    // Returns whether to ignore a tap on the object `next`.
    bool isAccidentalOn(const SceneObject& next, Vector2 at) const
    {
        const bool follows =
            GameTime::realNow - lastTap < longestPause && box.Contains(at) && (at - point).Length() < samePlace;
        const bool isMeant =
            object == &next || (leadsOut && LeadsOut(next)) || (place.list && place == PlaceInList(next));
        return follows && !isMeant && (GameTime::realNow - time < longestBlock || next.GetAbove<Question>());
    }
};
std::optional<AnsweredTap> lastAnswered;

// What was on the screen before the first click of this frame. Further touches of the frame can't be meant for anything
// that the click has opened.
std::vector<const SceneObject*> visibleBefore;

void Enqueue(InputEvent event)
{
    static const bool connected = (Input::Connect(), true);
    (void)connected;
    queue.push_back(std::move(event));
}

DragReceiver* AsReceiver(Behaviour* behaviour)
{
    return dynamic_cast<DragReceiver*>(behaviour);
}

// Calls a hook of the receiver. Catches exceptions, so that every drag that has begun also ends.
template <class... Arguments>
void Call(const Ref<Behaviour>& receiver, void (DragReceiver::*notice)(Arguments...), Arguments... arguments)
{
    if (receiver) RunSafely(receiver->Class().name, [&] { (AsReceiver(receiver)->*notice)(arguments...); });
}

// Returns the topmost object of `list` that would receive a press at this point, or `nullptr`.
const DrawItem* FindReceiver(const std::vector<DrawItem>& list, Vector2 point,
                             const std::function<bool(const SceneObject&)>& counts = {})
{
    for (auto shown = list.rbegin(); shown != list.rend(); ++shown) {
        if (!shown->clip.Contains(point) || (counts && !counts(*shown->object))) continue;
        const auto* collider = shown->object->Get<BoxCollider>();
        if (!collider || !collider->isActive() || collider->isInWorld()) continue;
        if (!collider->Box().Contains(shown->transform.ToLocal(point))) continue;
        const auto* button = shown->object->Get<Button>();
        if (!button || button->isActive()) return &*shown;
    }
    return nullptr;
}

Finger* Find(int number)
{
    const auto found = std::ranges::find(fingers, number, &Finger::number);
    return found == fingers.end() ? nullptr : &*found;
}

bool isAccidental(const SceneObject* hit, Vector2 point)
{
    return hit && lastAnswered && lastAnswered->isAccidentalOn(*hit, point);
}

// Ends a touch, and clicks the object if the finger was lifted over it and didn't drag.
void EndTouch(int number, bool isLifted)
{
    Finger finger = *Find(number);
    std::erase_if(fingers, [&](const Finger& each) { return each.number == number; });
    lastPoint = finger.point;
    if (finger.isDragging)
        return Call(finger.follower, isLifted ? &DragReceiver::OnDragEnd : &DragReceiver::OnDragLost);
    const Ref<SceneObject>& object = finger.object;
    // Find out what is under the finger before OnPress(false), which may move or hide objects.
    const auto list = BuildDrawList();
    const DrawItem* hit = FindReceiver(list, finger.point);
    const bool isClick = isLifted && finger.isPressing && hit && hit->object == object.Get();
    const Rect box = isClick ? hit->transform.Around(object->Get<BoxCollider>()->Box()) : Rect{};
    finger.StopPressing();
    if (!isClick || object->isDying()) return;
    if (visibleBefore.empty())
        for (const DrawItem& shown : list) visibleBefore.push_back(shown.object);
    lastAnswered = {object, box, finger.point};
    object->SendClick();
}

// Returns the first active receiver for which `accepts` is true, on the object or above it; or `nullptr`.
template <class Accepts>
Behaviour* FindDragReceiver(SceneObject* object, Accepts accepts)
{
    for (; object; object = object->Parent())
        for (std::size_t i = 0; i < object->Behaviours().size(); ++i) { // by index, since `accepts` may add behaviours
            Behaviour* behaviour = object->Behaviours()[i].get();
            DragReceiver* receiver = behaviour->isActive() ? AsReceiver(behaviour) : nullptr;
            if (receiver && accepts(*receiver)) return behaviour;
        }
    return nullptr;
}

void OnPress(int number, Vector2 point)
{
    if (Find(number)) EndTouch(number, false); // the release of its last touch was missed
    lastPoint = point;
    const Ref<SceneObject> object = Input::Receiver(point);
    const bool isNew = !visibleBefore.empty() &&
                       std::find(visibleBefore.begin(), visibleBefore.end(), object.Get()) == visibleBefore.end();
    const bool isAccident = isAccidental(object, point);
    if (isAccident) lastAnswered->lastTap = GameTime::realNow;
    const bool stops = FindDragReceiver(object, [](DragReceiver& receiver) { return receiver.OnHold(); });
    const bool isMeant = object && !isNew && !isAccident && !stops;
    fingers.push_back({.number = number, .point = point, .pressPoint = point, .object = object, .isPressing = isMeant});
    if (TextInput* input = TextInput::Focused(); input && &input->object() != object.Get()) input->Blur();
    if (isMeant) object->SendPress(true);
}

void BeginDrag(Finger& finger, Vector2 way)
{
    const Ref<Behaviour> follower =
        FindDragReceiver(finger.object, [&](const DragReceiver& receiver) { return receiver.WantsDrag(way); });
    if (!follower) {
        if (way.Length() > longestTap) finger.StopPressing();
        return;
    }
    if (std::ranges::any_of(fingers, [&](const Finger& other) { return other.follower == follower; })) {
        finger.StopPressing();
        finger.pressPoint = finger.point; // where its own drag may begin once the other finger is lifted
        return;
    }
    finger.isDragging = true;
    finger.follower = follower;
    finger.StopPressing();
    Call(follower, &DragReceiver::OnDragStart);
    Call(follower, &DragReceiver::OnDrag, way);
}

void OnMove(int number, Vector2 point)
{
    Finger* finger = Find(number);
    if (!finger) return;
    const Vector2 movement = point - finger->point, way = point - finger->pressPoint;
    if (!finger->isDragging && way.Length() < dragThreshold) return; // BeginDrag() will include this distance
    lastPoint = finger->point = point;
    if (finger->isDragging)
        Call(finger->follower, &DragReceiver::OnDrag, movement);
    else
        BeginDrag(*finger, way);
}

void OnRelease(int number, Vector2 point)
{
    OnMove(number, point);
    Finger* finger = Find(number);
    if (!finger) return;
    finger->point = point;
    released = point;
    EndTouch(number, true);
}

void OnWheel(Vector2 point, float turns)
{
    FindDragReceiver(Input::Receiver(point), [&](DragReceiver& receiver) { return receiver.OnWheel(turns); });
}
}

void Input::Deliver()
{
    released.reset();
    keys.clear();
    visibleBefore.clear();
    const auto answer = [](const InputEvent& event) {
        current = event.finger;
        switch (event.kind) {
        case Kind::Press: return OnPress(event.finger, event.point);
        case Kind::Drag: return OnMove(event.finger, event.point);
        case Kind::Release: return OnRelease(event.finger, event.point);
        case Kind::Lost:
            while (!fingers.empty()) EndTouch(fingers.front().number, false);
            return;
        case Kind::Wheel: return OnWheel(event.point, event.turns);
        case Kind::Text: return TextInput::Type(event.text);
        case Kind::Composition: return TextInput::Compose(event.text);
        case Kind::Key: keys.push_back(event.key); return TextInput::PressKey(event.key);
        }
    };
    for (const InputEvent& event : std::exchange(queue, {})) RunSafely("Input", [&] { answer(event); });
    current = -1;
}

void Input::Connect()
{
    FrameLoop::onInput.Remove(&Input::Deliver);
    FrameLoop::onInput.Add(&Input::Deliver);
}

bool Input::isReleased()
{
    return released.has_value();
}
bool Input::isHeld()
{
    return !fingers.empty();
}
Vector2 Input::Point()
{
    return current < 0 && released ? *released : lastPoint;
}
bool Input::isKeyPressed(int key)
{
    return std::find(keys.begin(), keys.end(), key) != keys.end();
}

SceneObject* Input::Receiver(Vector2 point, const std::function<bool(const SceneObject&)>& counts)
{
    const auto list = BuildDrawList();
    const DrawItem* receiver = FindReceiver(list, point, counts);
    return receiver ? receiver->object : nullptr;
}

std::optional<Vector2> Input::TapPoint(const SceneObject& object)
{
    const auto* collider = object.GetBelow<BoxCollider>();
    if (!collider) return std::nullopt;
    const auto list = BuildDrawList();
    const auto item = std::find_if(list.begin(), list.end(),
                                   [&](const DrawItem& shown) { return shown.object == &collider->object(); });
    if (item == list.end()) return std::nullopt;
    const Rect box = collider->Box();
    // Try the middle first. Something may cover it.
    for (const float y : {0.5f, 0.25f, 0.75f, 0.05f, 0.95f})
        for (const float x : {0.5f, 0.25f, 0.75f, 0.05f, 0.95f}) {
            const Vector2 point = item->transform * Vector2{box.left + box.width * x, box.bottom + box.height * y};
            const DrawItem* receiver = FindReceiver(list, point);
            if (receiver && receiver->object == item->object && !isAccidental(receiver->object, point)) return point;
        }
    return std::nullopt;
}

void Input::Press(Vector2 point, int finger)
{
    Enqueue({.kind = Kind::Press, .point = point, .finger = finger});
}
void Input::Drag(Vector2 point, int finger)
{
    Enqueue({.kind = Kind::Drag, .point = point, .finger = finger});
}
void Input::Release(Vector2 point, int finger)
{
    Enqueue({.kind = Kind::Release, .point = point, .finger = finger});
}
void Input::LoseAll()
{
    Enqueue({.kind = Kind::Lost});
}
void Input::Tap(Vector2 point)
{
    Press(point);
    Release(point);
}
bool Input::Tap(const SceneObject& object)
{
    const auto point = TapPoint(object);
    if (point) Tap(*point);
    return point.has_value();
}
void Input::Wheel(Vector2 point, float turns)
{
    Enqueue({.kind = Kind::Wheel, .point = point, .turns = turns});
}
void Input::PressKey(int key)
{
    Enqueue({.kind = Kind::Key, .key = key});
}
void Input::Type(const std::string& text)
{
    Enqueue({.kind = Kind::Text, .text = text});
}
void Input::Compose(const std::string& unfinished)
{
    Enqueue({.kind = Kind::Composition, .text = unfinished});
}
