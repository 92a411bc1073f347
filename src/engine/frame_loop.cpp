#include "engine/frame_loop.h"

#include "engine/game_time.h"
#include "engine/log.h"
#include "engine/scene_object.h"

#include <algorithm>
#include <string>

namespace {
// Behaviours in the order in which they were added. `slot` is the field that holds a behaviour's index. Removing one
// leaves a null pointer until CloseGaps(), so that behaviours can come and go during ForEach().
class BehaviourList {
public:
    explicit BehaviourList(int Behaviour::*slot) : slot(slot) {}

    void Add(Behaviour& behaviour)
    {
        if (behaviour.*slot >= 0) return;
        behaviour.*slot = static_cast<int>(list.size());
        list.push_back(&behaviour);
    }
    void Remove(Behaviour& behaviour)
    {
        int& place = behaviour.*slot;
        if (place < 0 || place >= static_cast<int>(list.size()) || list[place] != &behaviour) return;
        list[place] = nullptr;
        place = -1;
        hasGaps = true;
    }
    void CloseGaps()
    {
        if (!hasGaps) return;
        hasGaps = false;
        std::erase(list, nullptr);
        for (std::size_t i = 0; i < list.size(); ++i) list[i]->*slot = static_cast<int>(i);
    }
    // Behaviours that are added during the call have to wait for the next frame.
    template <class Callback>
    void ForEach(Callback operation)
    {
        const std::size_t count = list.size();
        std::size_t i = 0;
        while (i < count) {
            try {
                for (; i < count; ++i)
                    if (list[i] && !list[i]->isDying()) operation(*list[i]);
            } catch (const std::exception& failure) {
                Log::Error((list[i] ? std::string(list[i]->Class().name) + ": " : std::string()) + failure.what());
                ++i;
            }
        }
    }

    std::vector<Behaviour*> list;

private:
    int Behaviour::*slot;
    bool hasGaps = false;
};

// The object to which a coroutine or timer belongs, or `nullptr`. Destroying the object or calling its
// CancelCoroutines() cancels the coroutine or timer.
class Host {
public:
    Host(const Object* object) : object(object), life(object), generation(object ? object->coroutineGeneration() : 0) {}

    bool isCancelled() const { return life.isGone() || (object && object->coroutineGeneration() != generation); }
    bool mayRun() const { return !isCancelled() && !(object && object->isDying()); }

private:
    const Object* object;
    LifeHandle life;
    std::uint32_t generation;
};

struct StartedCoroutine {
    CoroutineRun run;
    Host host;
    std::string_view hostName;
    CoroutineRun::Wait wait = CoroutineRun::Wait::NextFrame;
    std::int64_t lastFrame = 0; // in which it ran
};

struct Timer {
    double due;
    Host host;
    std::function<void()> operation;
};

std::vector<std::unique_ptr<StartedCoroutine>> coroutines;
std::vector<Timer> timers;
std::vector<std::unique_ptr<SceneObject>> destroyedObjects;
std::vector<Ref<Behaviour>> destroyedBehaviours;

void StepCoroutine(StartedCoroutine& coroutine)
{
    coroutine.lastFrame = GameTime::frame;
    try {
        coroutine.wait = coroutine.run.Step();
    } catch (const std::exception& failure) {
        Log::Error("Coroutine" + (coroutine.hostName.empty() ? "" : " of " + std::string(coroutine.hostName)) + ": " +
                   failure.what());
        coroutine.wait = CoroutineRun::Wait::Finished;
    }
}

void StepCoroutines(CoroutineRun::Wait wait)
{
    const std::size_t count = coroutines.size();
    for (std::size_t i = 0; i < count; ++i) {
        // A coroutine that has already run in this frame, because it was started in it, continues in the next frame.
        const bool isTooEarly = wait == CoroutineRun::Wait::NextFrame && coroutines[i]->lastFrame == GameTime::frame;
        if (coroutines[i]->wait == wait && !isTooEarly && coroutines[i]->host.mayRun()) StepCoroutine(*coroutines[i]);
    }
}

void RemoveFinishedCoroutines()
{
    // Take the coroutines out of the list before destroying them, because their locals may start or cancel others.
    std::vector<std::unique_ptr<StartedCoroutine>> dead;
    for (auto& coroutine : coroutines)
        if (coroutine->host.isCancelled() || coroutine->wait == CoroutineRun::Wait::Finished)
            dead.push_back(std::move(coroutine));
    std::erase(coroutines, nullptr);
}

void RunTimers()
{
    std::vector<Timer> due;
    for (auto& timer : timers)
        if (timer.due <= GameTime::now) due.push_back(std::move(timer));
    if (due.empty()) return;
    std::erase_if(timers, [](const Timer& timer) { return !timer.operation; });
    std::stable_sort(due.begin(), due.end(), [](const Timer& a, const Timer& b) { return a.due < b.due; });
    for (const auto& timer : due)
        if (timer.host.mayRun()) RunSafely("Timer", timer.operation);
}
}

// Active behaviours. Until its OnStart a behaviour is in `starting`; after that, in one list for each update hook that
// its class overrides. The "leading" lists are for classes with `leadsFrame`, which update first and late-update last.
struct FrameLoop::Lists {
    BehaviourList starting{&Behaviour::updateSlot}, leading{&Behaviour::updateSlot}, updating{&Behaviour::updateSlot};
    BehaviourList lateUpdating{&Behaviour::lateUpdateSlot}, leadingLate{&Behaviour::lateUpdateSlot};
};

FrameLoop::Lists& FrameLoop::AllLists()
{
    static Lists lists;
    return lists;
}

void FrameLoop::Schedule(Behaviour& behaviour)
{
    Lists& lists = AllLists();
    if (!behaviour.started) return lists.starting.Add(behaviour);
    const ClassInfo& type = behaviour.Class();
    if (type.updates) (type.leadsFrame ? lists.leading : lists.updating).Add(behaviour);
    if (type.updatesLate) (type.leadsFrame ? lists.leadingLate : lists.lateUpdating).Add(behaviour);
}

void FrameLoop::Unschedule(Behaviour& behaviour)
{
    Lists& lists = AllLists();
    for (BehaviourList* list :
         {&lists.starting, &lists.leading, &lists.updating, &lists.lateUpdating, &lists.leadingLate})
        list->Remove(behaviour);
}

void FrameLoop::StartNewBehaviours()
{
    BehaviourList& starting = AllLists().starting;
    // Behaviours created by an OnStart start in this frame, after that OnStart returns.
    for (std::size_t i = 0; i < starting.list.size(); ++i) {
        Behaviour* behaviour = starting.list[i];
        if (!behaviour || behaviour->isDying()) continue;
        starting.Remove(*behaviour);
        behaviour->started = true;
        Schedule(*behaviour);
        RunSafely(behaviour->Class().name, [&] { behaviour->OnStart(); });
    }
    starting.CloseGaps();
}

void FrameLoop::Step(float seconds)
{
    GameTime::realDelta = seconds;
    GameTime::delta = seconds * GameTime::scale;
    GameTime::realNow += GameTime::realDelta;
    GameTime::now += GameTime::delta;
    ++GameTime::frame;
    WallClock::Advance(seconds);

    Lists& lists = AllLists();
    const auto update = [](Behaviour& behaviour) { behaviour.OnUpdate(); };
    const auto lateUpdate = [](Behaviour& behaviour) { behaviour.OnLateUpdate(); };
    const auto raise = [](std::string_view phase, const Event<>& event) { RunSafely(phase, [&] { event.Raise(); }); };
    raise("Input", onInput);
    StartNewBehaviours();
    raise("Contacts", onContacts);
    lists.leading.ForEach(update);
    lists.updating.ForEach(update);
    StepCoroutines(CoroutineRun::Wait::NextFrame);
    RunTimers();
    raise("Real-time updates", onRealTimeUpdate);
    lists.lateUpdating.ForEach(lateUpdate);
    lists.leadingLate.ForEach(lateUpdate);
    raise("Drawing", onDraw);
    StepCoroutines(CoroutineRun::Wait::FrameEnd);
    RemoveFinishedCoroutines();
    FreeDestroyed();
    FreeDeleted();
    raise("Frame's end", onFrameEnd);
    for (BehaviourList* list : {&lists.leading, &lists.updating, &lists.lateUpdating, &lists.leadingLate})
        list->CloseGaps();
}

void FrameLoop::Steps(int frames, float seconds)
{
    for (int i = 0; i < frames; ++i) Step(seconds);
}

void FrameLoop::StartCoroutine(Coroutine coroutine, const Behaviour* host)
{
    // Add the coroutine to the list before its first step, which may already destroy its host.
    coroutines.push_back(std::make_unique<StartedCoroutine>(
        StartedCoroutine{CoroutineRun(std::move(coroutine)), host, host ? host->Class().name : std::string_view()}));
    StepCoroutine(*coroutines.back());
}

void FrameLoop::StartCoroutine(Coroutine coroutine)
{
    StartCoroutine(std::move(coroutine), nullptr);
}

void FrameLoop::CallLater(float seconds, const Object* host, std::function<void()> operation)
{
    timers.push_back({GameTime::now + seconds, host, std::move(operation)});
}

template <class Hook>
static void CallAll(Hook hook)
{
    for (Behaviour* behaviour : SceneObject::Root().GetAllBelow<Behaviour>(true))
        RunSafely(behaviour->Class().name, [&] { hook(*behaviour); });
}

void FrameLoop::ReportPause(bool paused)
{
    CallAll([&](Behaviour& behaviour) {
        if (behaviour.awake) behaviour.OnApplicationPause(paused);
    });
    onPause.Raise(paused);
}

void FrameLoop::ReportQuit()
{
    CallAll([](Behaviour& behaviour) {
        if (behaviour.awake) behaviour.OnApplicationQuit();
    });
    onQuit.Raise();
}

void FrameLoop::DestroyAtFrameEnd(std::unique_ptr<SceneObject> object)
{
    destroyedObjects.push_back(std::move(object));
}
void FrameLoop::DestroyAtFrameEnd(Behaviour& behaviour)
{
    destroyedBehaviours.push_back(&behaviour);
}

void FrameLoop::EndBehaviour(Behaviour& behaviour)
{
    const auto call = [&](void (Behaviour::*hook)()) {
        RunSafely(behaviour.Class().name, [&] { (behaviour.*hook)(); });
    };
    const bool wasAwake = std::exchange(behaviour.awake, false); // so that its last hooks can't enable it again
    if (std::exchange(behaviour.running, false)) {
        Unschedule(behaviour);
        call(&Behaviour::OnDisable);
    }
    if (wasAwake) call(&Behaviour::OnDestroy);
    behaviour.CancelCoroutines(); // after the last hooks, which may have started some
}

void FrameLoop::FreeDestroyed()
{
    // Delete nothing before all hooks have run: they may use other destroyed objects.
    std::vector<std::unique_ptr<SceneObject>> deadObjects;
    std::vector<std::unique_ptr<Behaviour>> deadBehaviours;
    while (!destroyedObjects.empty() || !destroyedBehaviours.empty()) {
        for (const auto& handle : std::exchange(destroyedBehaviours, {})) {
            Behaviour* behaviour = handle.Get();
            if (!behaviour) continue;
            EndBehaviour(*behaviour);
            auto& list = behaviour->owner->behaviours;
            const auto place =
                std::find_if(list.begin(), list.end(), [&](const auto& entry) { return entry.get() == behaviour; });
            deadBehaviours.push_back(std::move(*place));
            list.erase(place);
        }
        for (auto& object : std::exchange(destroyedObjects, {})) {
            const auto end = [](SceneObject& below, const auto& self) -> void {
                for (std::size_t i = 0; i < below.behaviours.size(); ++i) EndBehaviour(*below.behaviours[i]);
                for (std::size_t i = 0; i < below.children.size(); ++i) self(*below.children[i], self);
            };
            end(*object, end);
            deadObjects.push_back(std::move(object));
        }
        RemoveFinishedCoroutines(); // the destructors of their locals may destroy more objects
    }
}
