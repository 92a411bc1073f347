// The event bus: subsystems talk through named events and one shared record of arguments.
//
//   class Item : public Object, public ITriggerEventListener {
//       Item()
//       {
//           Listen(Events::ItemLockRequest,
//                  {.validator = Events::ItemLockRequest.IsAbout(this), .confirm = Bind<&Item::Lock>(this)});
//       }
//       ...
//   Trigger::i->Register(item);                       // from now on it hears its events
//
//   Events::ItemLockRequest.Ask(&item);               // writes what it is about into the record, then reports
//
// Changes of saved objects travel as two events: a "...Request", which anybody may veto and the owner
// carries out, and the owner's "...Done", on which windows and counters refresh.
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

// What a listener does with a report; each may be missing.
struct TriggerHandlers {
    Callback<bool()> validator = {}; // whether the report concerns this listener
    Callback<bool()> condition = {}; // whether the reported action may go ahead: one "no" refuses it for all
    Callback<void()> confirm = {};   // it goes ahead
    Callback<void()> abort = {};     // it was refused
};

// One listener of one event. It stays where it was made, and leaves the bus when it is destroyed.
// Aligned to cache lines, because a report walks thousands of them.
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
    int places = 0; // lists of the bus that hold it
    bool hasFailed = false;
};

using TriggerRegistryList = std::list<TriggerRegistry>;

// The base of everything that hears events. It lists them once and registers the list while it is in use.
class ITriggerEventListener {
public:
    TriggerRegistryList triggerRegistryList;

    TriggerRegistry& Listen(std::string eventName, TriggerHandlers handlers)
    {
        return triggerRegistryList.emplace_back(std::move(eventName), std::move(handlers));
    }
};

class Trigger : public Singleton<Trigger> {
    CLASS(Trigger, Singleton<Trigger>)

    static constexpr const char* LOG_FORMAT_NOT_READY = "Trigger Not Ready";
    static constexpr const char* LOG_FORMAT_BLACKBOARD_FIELD_REQUIRED = "Trigger Blackboard Field Required: {0}";
    static constexpr const char* LOG_FORMAT_LIST = "<color=#FFFFFF>{0}</color> => {1} listener(s)";

    TriggerBlackboard blackboard;

    // Listeners hear a report in the order in which they registered. The same one again changes nothing.
    // A group is a second key: a report reaches the listeners of its own group only.
    void Register(TriggerRegistry& registry, int group = 0);
    void Register(TriggerRegistryList& registryList);
    void Register(ITriggerEventListener& agent) { Register(agent.triggerRegistryList); }
    void Unregister(TriggerRegistry& registry, int group = 0);
    void Unregister(TriggerRegistryList& registryList);
    void Unregister(ITriggerEventListener& agent) { Unregister(agent.triggerRegistryList); }

    // Asks all validators, then the conditions of those concerned up to the first "no", then confirms or
    // aborts them all. Who registers meanwhile hears the next report; who unregisters still hears this one.
    // An inner report that writes the same fields changes what the outer one's later listeners read.
    void Report(std::string_view eventName, int group = 0);
    // The same for the heartbeats of a frame: what a listener throws stays with it, so that the others hear
    // theirs. The log names it, once.
    void ReportSafely(std::string_view eventName);

    // The subject in a field of the blackboard; without bus or subject it says so in the log and answers none.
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
    template <class Call>
    void Tell(std::string_view eventName, int group, Call call);
    static void LogMissing(std::string_view fieldName);

    std::unordered_map<std::string, std::map<int, Listeners>, NameHash, std::equal_to<>> listeners;
    // Those who hear the reports in progress, an inner report's behind its outer one's. Who is not
    // concerned or gone is empty.
    Listeners hearing;
    // The handlers of those that ended while they may have been running.
    std::vector<TriggerHandlers> ended;
};
