#include "engine/frame_loop.h"

#include "engine/game_time.h"
#include "engine/log.h"
#include "engine/scene_object.h"

#include <algorithm>
#include <string>

namespace {
// Behaviours in the order in which they came. A place that falls empty is closed at the frame's end,
// so that a walk is never disturbed.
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
    // Those that stand in the list now; whoever joins meanwhile waits for the next frame.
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

// Work ends with its host, or with the host's spell of work. Without a host it ends by itself.
class Host {
public:
    Host(const Object* object) : object(object), life(object), spell(object ? object->coroutineGeneration() : 0) {}

    bool isGone() const { return life.isGone() || (object && object->coroutineGeneration() != spell); }
    bool isWorking() const { return !isGone() && !(object && object->isDying()); }

private:
    const Object* object;
    LifeHandle life;
    std::uint32_t spell;
};

struct StartedCoroutine {
    CoroutineRun run;
    Host host;
    std::string_view hostName;
    CoroutineRun::Wait wait = CoroutineRun::Wait::NextFrame;
    std::int64_t waitingSince = 0; // the frame of its last step
};

struct Timer {
    double due;
    Host host;
    std::function<void()> operation;
};

std::vector<std::unique_ptr<StartedCoroutine>> routines;
std::vector<Timer> timers;
std::vector<std::unique_ptr<SceneObject>> destroyedObjects;
std::vector<Ref<Behaviour>> destroyedBehaviours;

void StepCoroutine(StartedCoroutine& routine)
{
    routine.waitingSince = GameTime::frame;
    try {
        routine.wait = routine.run.Step();
    } catch (const std::exception& failure) {
        Log::Error("Routine" + (routine.hostName.empty() ? "" : " of " + std::string(routine.hostName)) + ": " +
                   failure.what());
        routine.wait = CoroutineRun::Wait::Finished;
    }
}

void StepCoroutines(CoroutineRun::Wait wait)
{
    const std::size_t count = routines.size();
    for (std::size_t i = 0; i < count; ++i) {
        // One that began earlier in this frame waits for the next like the others.
        const bool isTooEarly = wait == CoroutineRun::Wait::NextFrame && routines[i]->waitingSince == GameTime::frame;
        if (routines[i]->wait == wait && !isTooEarly && routines[i]->host.isWorking()) StepCoroutine(*routines[i]);
    }
}

void RemoveFinishedCoroutines()
{
    // The destructors of what a routine held may start or stop others: take the dead out first.
    std::vector<std::unique_ptr<StartedCoroutine>> dead;
    for (auto& routine : routines)
        if (routine->host.isGone() || routine->wait == CoroutineRun::Wait::Finished) dead.push_back(std::move(routine));
    std::erase(routines, nullptr);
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
        if (timer.host.isWorking()) RunSafely("Timer", timer.operation);
}
}

// A started behaviour stands in the list of its class's hooks, another waits in `starting`.
struct FrameLoop::Lists {
    BehaviourList starting{&Behaviour::updateSlot}, leading{&Behaviour::updateSlot}, updating{&Behaviour::updateSlot};
    BehaviourList lateUpdating{&Behaviour::lateUpdateSlot}, leadingLate{&Behaviour::lateUpdateSlot};
};

FrameLoop::Lists& FrameLoop::AllLists()
{
    static Lists lists;
    return lists;
}

void FrameLoop::Run(Behaviour& behaviour)
{
    Lists& lists = AllLists();
    if (!behaviour.started) return lists.starting.Add(behaviour);
    const ClassInfo& type = behaviour.Class();
    if (type.updates) (type.leadsFrame ? lists.leading : lists.updating).Add(behaviour);
    if (type.updatesLate) (type.leadsFrame ? lists.leadingLate : lists.lateUpdating).Add(behaviour);
}

void FrameLoop::Rest(Behaviour& behaviour)
{
    Lists& lists = AllLists();
    for (BehaviourList* list :
         {&lists.starting, &lists.leading, &lists.updating, &lists.lateUpdating, &lists.leadingLate})
        list->Remove(behaviour);
}

void FrameLoop::StartNewBehaviours()
{
    BehaviourList& starting = AllLists().starting;
    // What a start creates starts in the same frame, but after the creating code has returned.
    for (std::size_t i = 0; i < starting.list.size(); ++i) {
        Behaviour* behaviour = starting.list[i];
        if (!behaviour || behaviour->isDying()) continue;
        starting.Remove(*behaviour);
        behaviour->started = true;
        Run(*behaviour);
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
    const auto tell = [](std::string_view phase, const Event<>& event) { RunSafely(phase, [&] { event.Raise(); }); };
    tell("Input", onInput);
    StartNewBehaviours();
    tell("Contacts", onContacts);
    lists.leading.ForEach(update);
    lists.updating.ForEach(update);
    StepCoroutines(CoroutineRun::Wait::NextFrame);
    RunTimers();
    tell("Motion", onRealTimeUpdate);
    lists.lateUpdating.ForEach(lateUpdate);
    lists.leadingLate.ForEach(lateUpdate);
    tell("Drawing", onDraw);
    StepCoroutines(CoroutineRun::Wait::FrameEnd);
    RemoveFinishedCoroutines();
    FreeDestroyed();
    FreeDeleted();
    tell("Frame's end", onFrameEnd);
    for (BehaviourList* list : {&lists.leading, &lists.updating, &lists.lateUpdating, &lists.leadingLate})
        list->CloseGaps();
}

void FrameLoop::Steps(int frames, float seconds)
{
    for (int i = 0; i < frames; ++i) Step(seconds);
}

void FrameLoop::Start(Coroutine routine, const Behaviour* host)
{
    // It stands in the list before its first step, so that ending its host from inside ends it too.
    routines.push_back(std::make_unique<StartedCoroutine>(
        StartedCoroutine{CoroutineRun(std::move(routine)), host, host ? host->Class().name : std::string_view()}));
    StepCoroutine(*routines.back());
}

void FrameLoop::StartCoroutine(Coroutine routine)
{
    Start(std::move(routine), nullptr);
}

void FrameLoop::Later(float seconds, const Object* host, std::function<void()> operation)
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

void FrameLoop::EndOfLife(std::unique_ptr<SceneObject> object)
{
    destroyedObjects.push_back(std::move(object));
}
void FrameLoop::EndOfLife(Behaviour& behaviour)
{
    destroyedBehaviours.push_back(&behaviour);
}

void FrameLoop::EndBehaviour(Behaviour& behaviour)
{
    const auto tell = [&](void (Behaviour::*hook)()) {
        RunSafely(behaviour.Class().name, [&] { (behaviour.*hook)(); });
    };
    const bool wasAwake = std::exchange(behaviour.awake, false); // its hooks can't enable it any more
    if (std::exchange(behaviour.running, false)) {
        Rest(behaviour);
        tell(&Behaviour::OnDisable);
    }
    if (wasAwake) tell(&Behaviour::OnDestroy);
    behaviour.CancelCoroutines(); // also of one that never woke, and what its last hooks began
}

void FrameLoop::FreeDestroyed()
{
    // Everything is told before anything goes, so that the hooks may still look at each other.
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
        RemoveFinishedCoroutines(); // what a routine held may destroy more
    }
}
