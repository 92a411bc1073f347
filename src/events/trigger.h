// The event bus, through which subsystems talk without knowing each other. The arguments of an event are in the
// blackboard, a record that all events share.
//
//   class Item : public Object, public ITriggerEventListener {
//       Item()
//       {
//           Listen(Events::ItemLockRequest,
//                  {.validator = Events::ItemLockRequest.IsAbout(this), .confirm = Bind<&Item::Lock>(this)});
//           ListenFor(Events::UnitRetire, isWearer, [this](Unit& unit) { ... });     // if isWearer(unit) is true
//       }
//       ...
//   Trigger::Register(item);                          // from now on, the item receives its events
//
//   Events::ItemLockRequest.Ask(&item);               // writes the item to the blackboard, then reports the event
//
// A saved object changes in two steps. A "...Request" event asks for the change: any listener can veto it, otherwise
// the object changes itself. The object then reports a "...Done" event, on which windows and counters refresh.
#pragma once

#include "core/singleton.h"
#include "engine/callback.h"
#include "events/trigger_blackboard.h"

#include <list>
#include <map>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

template <class... Fields>
class BusEvent;

// What a listener does when its event is reported. Each handler is optional.
struct TriggerHandlers {
    Callback<bool()> validator = {}; // returns whether the report concerns this listener; if not, the rest is skipped
    Callback<bool()> condition = {}; // returns false to veto what was asked for
    Callback<void()> confirm = {};   // runs if no listener has vetoed
    Callback<void()> abort = {};     // runs if any listener has vetoed
};

// The registration of one listener for one event. Its destructor unregisters it. Aligned to cache lines because a
// report may walk thousands of registrations.
class alignas(64) TriggerRegistry : public TriggerHandlers {
public:
    explicit TriggerRegistry(std::string eventName, TriggerHandlers handlers = {});
    TriggerRegistry(const TriggerRegistry&) = delete;
    TriggerRegistry& operator=(const TriggerRegistry&) = delete;
    ~TriggerRegistry();

    const std::string eventName;

    bool IsValid() const { return !validator || validator(); }
    bool IsExecutable() const { return !condition || condition(); }
    void Confirm() const
    {
        if (confirm) confirm();
    }
    void Abort() const
    {
        if (abort) abort();
    }
    std::string ToString() const; // for debug listings

private:
    friend class Trigger;
    int groupCount = 0;     // groups in which it is registered
    bool hasFailed = false; // a handler threw in ReportSafely(), which logs only the first exception
};

using TriggerRegistryList = std::list<TriggerRegistry>;

// A base of all classes that listen to events; the other base is an Object. A listener lists its registrations once,
// usually in its constructor. It receives events only while this list is registered on the bus.
class ITriggerEventListener {
public:
    virtual ~ITriggerEventListener() = default;

    TriggerRegistryList triggerRegistryList;

    TriggerRegistry& Listen(std::string eventName, TriggerHandlers handlers)
    {
        return triggerRegistryList.emplace_back(std::move(eventName), std::move(handlers));
    }

    // When the event is reported, calls `handler` with the event's first field of the type that `handler` takes, such
    // as Unit&. Skips the call if `filter` returns false for this field. Defined in bus_event.h.
    template <class... Fields, class Filter, class Handler>
    void ListenFor(const BusEvent<Fields...>& event, Filter filter, Handler handler);
    template <class... Fields, class Handler>
    void ListenFor(const BusEvent<Fields...>& event, Handler handler);
};

class Trigger : public Singleton<Trigger> {
    CLASS(Trigger, Singleton<Trigger>)

    static constexpr const char* LOG_FORMAT_NOT_READY = "Trigger Not Ready";
    static constexpr const char* LOG_FORMAT_BLACKBOARD_FIELD_REQUIRED = "Trigger Blackboard Field Required: {0}";
    static constexpr const char* LOG_FORMAT_LIST = "<color=#FFFFFF>{0}</color> => {1} listener(s)";

    TriggerBlackboard blackboard;

    // Add listeners to the bus and remove them. Without a bus, they do nothing. Listeners receive reports in the order
    // of their registration; registering one twice has no effect. A report reaches only the listeners of its own group.
    // The game itself uses no group but 0.
    static void Register(TriggerRegistry& registry, int group = 0);
    static void Register(TriggerRegistryList& registryList);
    static void Register(ITriggerEventListener& agent) { Register(agent.triggerRegistryList); }
    static void Unregister(TriggerRegistry& registry, int group = 0);
    static void Unregister(TriggerRegistryList& registryList);
    static void Unregister(ITriggerEventListener& agent) { Unregister(agent.triggerRegistryList); }

    // Does the work of BusEvent::Ask: runs all validators, then the conditions until one of them vetoes, then either
    // all `confirm` or all `abort` handlers. An exception ends the report and reaches the caller.
    //
    // A handler may change the bus. Listeners registered during a report don't receive it, and listeners unregistered
    // during it still do. A handler may also report another event, but if that writes the same blackboard fields, the
    // remaining listeners of the first event read the new values.
    void Report(std::string_view eventName, int group = 0);
    // Does the work of BusEvent::Report: reaches all listeners, even if some throw. Logs the first exception of each.
    void ReportSafely(std::string_view eventName);

    // Returns the object in a field of the blackboard. If there is none, or no bus, logs an error and returns
    // `nullptr`.
    template <class T>
    static T* Required(Ref<T> TriggerBlackboard::*field, std::string_view fieldName)
    {
        T* subject = i ? (i->blackboard.*field).Get() : nullptr;
        if (!subject) LogMissing(fieldName);
        return subject;
    }

private:
    friend class TriggerRegistry;
    struct NameHash {
        using is_transparent = void;
        std::size_t operator()(std::string_view name) const { return std::hash<std::string_view>()(name); }
    };
    using Listeners = std::vector<TriggerRegistry*>;

    Listeners* Find(std::string_view eventName, int group);
    void Forget(TriggerRegistry& registry);
    template <class RunHandler>
    void ReportWith(std::string_view eventName, int group, RunHandler run);
    static void LogMissing(std::string_view fieldName);

    std::unordered_map<std::string, std::map<int, Listeners>, NameHash, std::equal_to<>> listeners;
    // The listeners of all running reports, those of a nested report last. `nullptr` replaces a listener that the
    // report doesn't concern or that has been destroyed.
    Listeners receivers;
    // The handlers of listeners destroyed during a report. They are kept until the outermost report ends, because one
    // of them may still be running.
    std::vector<TriggerHandlers> endedHandlers;
};
