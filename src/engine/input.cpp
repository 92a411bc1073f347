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
enum class Kind { Press, Drag, Release, Loss, Wheel, Key, Text, Composition };
struct Happening {
    Kind kind;
    Vector2 point{};
    int finger = Input::mouse;
    int key = 0;
    float turns = 0;
    std::string text{};
};

// A finger is never quite still: shorter ways are no drag. Where nothing can be dragged a hasty thumb may slide a
// little further, but whoever wipes over a button doesn't mean it.
constexpr float dragThreshold = 24, longestTap = 40;

std::vector<Happening> waiting;
std::vector<int> keys; // that went down in this frame
Vector2 lastPoint;
std::optional<Vector2> released; // where a finger was lifted in this frame

struct Finger {
    int number;
    Vector2 point, pressPoint;
    Ref<SceneObject> object{}; // that it pressed
    Ref<Behaviour> follower{}; // the DragReceiver, by its behaviour
    bool isDragging = false;   // also when the follower is gone
    bool isPressing = false;   // the object has been told so, and is clicked when the finger lifts now

    void StopPressing()
    {
        if (std::exchange(isPressing, false) && object && !object->isDying()) object->SendPress(false);
    }
};
std::vector<Finger> fingers; // that are down

// Where an object stands in the entry of its list, whichever entry that is.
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

// The last tap that was answered. One that follows at its place before anybody can have read what has opened there is
// meant for the same object, or for the next one in its list, which may be built anew after each tap.
struct Answer {
    static constexpr float sameHand = 100;    // units: further off a finger aims anew
    static constexpr double haste = 0.3;      // seconds from tap to tap
    static constexpr double longestSpell = 1; // then whoever goes on tapping is heard again, but by no question

    Ref<SceneObject> object;
    Rect box; // on the screen
    Vector2 point;
    PlaceInList place{*object};
    bool leadsOut = LeadsOut(*object);
    double given = GameTime::realNow, lastTap = given;

    // Whether a tap there would answer what its finger can't mean.
    bool isTooSoonFor(const SceneObject& next, Vector2 at) const
    {
        const bool follows =
            GameTime::realNow - lastTap < haste && box.Contains(at) && (at - point).Length() < sameHand;
        const bool isMeant =
            object == &next || (leadsOut && LeadsOut(next)) || (place.list && place == PlaceInList(next));
        return follows && !isMeant && (GameTime::realNow - given < longestSpell || next.GetAbove<Question>());
    }
};
std::optional<Answer> lastAnswer;

// What stood on the screen before this frame's first click. Other touches of the frame were meant for that, and not for
// what the click has opened.
std::vector<const SceneObject*> seen;

void Wait(Happening happening)
{
    static const bool connected = (Input::Connect(), true);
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
const DrawItem* FindReceiver(const std::vector<DrawItem>& list, Vector2 point,
                             const std::function<bool(const SceneObject&)>& counts = {})
{
    for (auto shown = list.rbegin(); shown != list.rend(); ++shown) {
        if (!shown->clip.Contains(point) || (counts && !counts(*shown->object))) continue;
        const auto* collider = shown->object->Get<BoxCollider>();
        if (!collider || !collider->isActive() || collider->isInWorld()) continue;
        if (!collider->Box().Contains(shown->place.ToLocal(point))) continue;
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

// Whether a tap would follow the last one too closely to mean what it hits.
bool isTooSoon(const SceneObject* hit, Vector2 point)
{
    return hit && lastAnswer && lastAnswer->isTooSoonFor(*hit, point);
}

// Ends a touch. It is a click when the finger was lifted over the object that it pressed.
void LetGo(int number, bool isLifted)
{
    Finger finger = *Find(number);
    std::erase_if(fingers, [&](const Finger& each) { return each.number == number; });
    lastPoint = finger.point;
    if (finger.isDragging)
        return Tell(finger.follower, isLifted ? &DragReceiver::OnDragEnd : &DragReceiver::OnDragLost);
    const Ref<SceneObject>& object = finger.object;
    // Asked first: letting go may move or hide things.
    const auto list = BuildDrawList();
    const DrawItem* hit = FindReceiver(list, finger.point);
    const bool isClick = isLifted && finger.isPressing && hit && hit->object == object.Get();
    const Rect box = isClick ? hit->place.Around(object->Get<BoxCollider>()->Box()) : Rect{};
    finger.StopPressing();
    if (!isClick || object->isDying()) return;
    if (seen.empty())
        for (const DrawItem& shown : list) seen.push_back(shown.object);
    lastAnswer = {object, box, finger.point};
    object->SendClick();
}

// The nearest one that accepts, on the object or above it.
template <class Accepts>
Behaviour* FindDragReceiver(SceneObject* object, Accepts accepts)
{
    for (; object; object = object->Parent())
        for (std::size_t i = 0; i < object->Behaviours().size(); ++i) { // a receiver may add to them
            Behaviour* behaviour = object->Behaviours()[i].get();
            DragReceiver* receiver = behaviour->isActive() ? AsReceiver(behaviour) : nullptr;
            if (receiver && accepts(*receiver)) return behaviour;
        }
    return nullptr;
}

void OnPress(int number, Vector2 point)
{
    if (Find(number)) LetGo(number, false); // the window never heard of the release
    lastPoint = point;
    const Ref<SceneObject> object = Input::Receiver(point);
    const bool isNew = !seen.empty() && std::find(seen.begin(), seen.end(), object.Get()) == seen.end();
    const bool isRepeated = isTooSoon(object, point);
    if (isRepeated) lastAnswer->lastTap = GameTime::realNow;
    // It stops what moves under it, and wants no more.
    const bool stops = FindDragReceiver(object, [](DragReceiver& receiver) { return receiver.OnHold(); });
    const bool isMeant = object && !isNew && !isRepeated && !stops;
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
        finger.pressPoint = finger.point; // from where it goes on once the other has let go
        return;
    }
    finger.isDragging = true;
    finger.follower = follower;
    finger.StopPressing();
    Tell(follower, &DragReceiver::OnDragStart);
    Tell(follower, &DragReceiver::OnDrag, way);
}

void OnMove(int number, Vector2 point)
{
    Finger* finger = Find(number);
    if (!finger) return;
    const Vector2 movement = point - finger->point, way = point - finger->pressPoint;
    if (!finger->isDragging && way.Length() < dragThreshold) return; // the way so far counts once the drag begins
    lastPoint = finger->point = point;
    if (finger->isDragging)
        Tell(finger->follower, &DragReceiver::OnDrag, movement);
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
    LetGo(number, true);
}

void OnWheel(Vector2 point, float turns)
{
    FindDragReceiver(Input::Receiver(point), [&](DragReceiver& receiver) { return receiver.OnWheel(turns); });
}
}

// Runs last among those that listen to the frame's input, so that the window's events are here.
void Input::Deliver()
{
    released.reset();
    keys.clear();
    seen.clear();
    const auto answer = [](const Happening& happening) {
        current = happening.finger;
        switch (happening.kind) {
        case Kind::Press: return OnPress(happening.finger, happening.point);
        case Kind::Drag: return OnMove(happening.finger, happening.point);
        case Kind::Release: return OnRelease(happening.finger, happening.point);
        case Kind::Loss:
            while (!fingers.empty()) LetGo(fingers.front().number, false);
            return;
        case Kind::Wheel: return OnWheel(happening.point, happening.turns);
        case Kind::Text: return TextInput::Type(happening.text);
        case Kind::Composition: return TextInput::Compose(happening.text);
        case Kind::Key: keys.push_back(happening.key); return TextInput::PressKey(happening.key);
        }
    };
    for (const Happening& happening : std::exchange(waiting, {})) RunSafely("Touch", [&] { answer(happening); });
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

SceneObject* Input::Receiver(Vector2 point)
{
    return Receiver(point, {});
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
    const auto place = std::find_if(list.begin(), list.end(),
                                    [&](const DrawItem& shown) { return shown.object == &collider->object(); });
    if (place == list.end()) return std::nullopt;
    const Rect box = collider->Box();
    // The middle if it's free, else some other place.
    for (const float y : {0.5f, 0.25f, 0.75f, 0.05f, 0.95f})
        for (const float x : {0.5f, 0.25f, 0.75f, 0.05f, 0.95f}) {
            const Vector2 point = place->place * Vector2{box.left + box.width * x, box.bottom + box.height * y};
            const DrawItem* receiver = FindReceiver(list, point);
            if (receiver && receiver->object == place->object && !isTooSoon(receiver->object, point)) return point;
        }
    return std::nullopt;
}

void Input::Press(Vector2 point, int finger)
{
    Wait({.kind = Kind::Press, .point = point, .finger = finger});
}
void Input::Drag(Vector2 point, int finger)
{
    Wait({.kind = Kind::Drag, .point = point, .finger = finger});
}
void Input::Release(Vector2 point, int finger)
{
    Wait({.kind = Kind::Release, .point = point, .finger = finger});
}
void Input::LoseAll()
{
    Wait({.kind = Kind::Loss});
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
    Wait({.kind = Kind::Wheel, .point = point, .turns = turns});
}
void Input::PressKey(int key)
{
    Wait({.kind = Kind::Key, .key = key});
}
void Input::Type(const std::string& text)
{
    Wait({.kind = Kind::Text, .text = text});
}
void Input::Compose(const std::string& unfinished)
{
    Wait({.kind = Kind::Composition, .text = unfinished});
}
