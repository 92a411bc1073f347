/*
 * Keeps a list of pointers to registrations for each event name and group, and walks a copy of
 * that list when the event is reported. The listeners own the registrations, so the destructor of
 * a registration takes its pointer out of the lists and out of the copies that running reports
 * still walk. Report() and ReportSafely() share ReportWith() and differ in how they call a
 * handler: the first lets exceptions through, the second logs them.
 */
#include "events/trigger.h"

#include "core/strings.h"
#include "engine/log.h"

#include <algorithm>
#include <cstdlib>
#include <cxxabi.h>
#include <typeinfo>

DEFINE_CLASS(Trigger)

namespace {
std::string TypeName(const Object* object)
{
    if (!object) return "a listener";
    // __cxa_demangle allocates its result with malloc, so it is released with free instead of
    // delete. The result is null if demangling fails; the raw name is returned then.
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(typeid(*object).name(), nullptr, nullptr, nullptr), &std::free);
    return name ? name.get() : typeid(*object).name();
}
}

TriggerRegistry::TriggerRegistry(std::string eventName, TriggerHandlers handlers)
    : TriggerHandlers(std::move(handlers)), eventName(std::move(eventName))
{}

TriggerRegistry::~TriggerRegistry()
{
    // Listeners may outlive the bus. Without a bus, no list is left that could point here.
    if (Trigger::i) Trigger::i->Forget(*this);
}

std::string TriggerRegistry::ToString() const
{
    return FormatText(Trigger::LOG_FORMAT_LIST, eventName, "");
}

// Looks up without creating anything: returns `nullptr` if the event or group never had a
// listener, but an empty list if all of its listeners have left.
Trigger::Listeners* Trigger::Find(std::string_view eventName, int group)
{
    const auto event = listeners.find(eventName);
    if (event == listeners.end()) return nullptr;
    const auto list = event->second.find(group);
    return list == event->second.end() ? nullptr : &list->second;
}

void Trigger::Register(TriggerRegistry& registry, int group)
{
    if (!i || StringValidationExtension::IsNotValid(registry.eventName)) return;
    Listeners& list = i->listeners[registry.eventName][group];
    // A registration with a count of 0 is in no list, so its first registration skips the search
    // through a possibly long list. One that is in group 0 can still join group 1, which raises
    // the count to 2.
    if (registry.groupCount > 0 && std::find(list.begin(), list.end(), &registry) != list.end()) return;
    list.push_back(&registry);
    ++registry.groupCount;
}

void Trigger::Unregister(TriggerRegistry& registry, int group)
{
    if (!i || registry.groupCount == 0) return;
    Listeners* list = i->Find(registry.eventName, group);
    if (!list) return;
    const auto place = std::find(list->begin(), list->end(), &registry);
    // It may be registered in another group only. The count must not drop then.
    if (place == list->end()) return;
    // Erasing, instead of swapping with the last entry, keeps the others in the order of their
    // registration.
    list->erase(place);
    --registry.groupCount;
}

void Trigger::Register(TriggerRegistryList& registryList)
{
    for (auto& registry : registryList) Register(registry);
}

void Trigger::Unregister(TriggerRegistryList& registryList)
{
    for (auto& registry : registryList) Unregister(registry);
}

void Trigger::Forget(TriggerRegistry& registry)
{
    if (std::find(receivers.begin(), receivers.end(), &registry) != receivers.end()) {
        // The entry is blanked, not erased, because running reports address their listeners by
        // index and erasing would shift them.
        std::replace(receivers.begin(), receivers.end(), &registry, static_cast<TriggerRegistry*>(nullptr));
        // Moves only the TriggerHandlers part, so the callbacks outlive the registration.
        endedHandlers.push_back(std::move(registry));
    }
    // This check must come after the one on `receivers`: a listener unregistered during a report
    // has a count of 0, but the report still holds its pointer.
    if (registry.groupCount == 0) return;
    const auto event = listeners.find(registry.eventName);
    if (event == listeners.end()) return;
    // The registration knows how many groups it is in, but not which, so all groups of its event
    // are searched.
    for (auto& [group, list] : event->second) std::erase(list, &registry);
}

// Reports an event, but leaves calling the handlers to `run(registry, handler)`, which can catch their exceptions.
// `handler` is a member function of TriggerRegistry, such as IsValid(). `run` returns its result.
template <class RunHandler>
void Trigger::ReportWith(std::string_view eventName, int group, RunHandler run)
{
    const Listeners* list = Find(eventName, group);
    if (!list || list->empty()) return;

    // Each report takes the next free part of `receivers`. If an outer report with 3 listeners
    // uses 0 to 2, a nested one with 2 listeners gets first = 3 and end = 5, and shrinks the
    // vector back to 3 when it ends.
    const std::size_t first = receivers.size(), end = first + list->size();
    receivers.insert(receivers.end(), list->begin(), list->end());
    // Cleans up even if a handler throws.
    const struct Cleanup {
        Trigger& bus;
        std::size_t first;
        ~Cleanup()
        {
            bus.receivers.resize(first);
            // Moves the handlers to a local variable first, because destroying one may change the bus again.
            if (first == 0 && !bus.endedHandlers.empty()) const auto unused = std::exchange(bus.endedHandlers, {});
        }
    } cleanup{*this, first};

    // These loops use indexes because a handler that reports an event makes `receivers` grow, which invalidates
    // iterators.
    bool hasConditions = false; // most events have none, and skip the second loop
    for (std::size_t at = first; at < end; ++at) {
        TriggerRegistry* registry = receivers[at];
        if (!registry) continue;
        // Read before the validator runs, because the validator may destroy the registration.
        hasConditions = hasConditions || registry->condition;
        if (registry->validator && !run(*registry, &TriggerRegistry::IsValid)) receivers[at] = nullptr;
    }

    bool isAccepted = true;
    // The first veto ends the loop. If three conditions would return true, false and true, the
    // third isn't asked, yet all three listeners get `abort`.
    for (std::size_t at = first; hasConditions && at < end && isAccepted; ++at)
        if (receivers[at]) isAccepted = run(*receivers[at], &TriggerRegistry::IsExecutable);

    for (std::size_t at = first; at < end; ++at) {
        if (!receivers[at]) continue;
        if (isAccepted)
            run(*receivers[at], &TriggerRegistry::Confirm);
        else
            run(*receivers[at], &TriggerRegistry::Abort);
    }
}

void Trigger::Report(std::string_view eventName, int group)
{
    ReportWith(eventName, group, [](const TriggerRegistry& registry, auto handler) { return (registry.*handler)(); });
}

void Trigger::ReportSafely(std::string_view eventName)
{
    // IsValid() and IsExecutable() return bool, Confirm() and Abort() nothing, so the return type
    // depends on the handler and the final return is compiled for the bool ones only.
    ReportWith(eventName, 0, [&](TriggerRegistry& registry, auto handler) {
        using Handler = decltype(handler);
        // Taken before the call, because `registry` can't be read afterwards if the handler
        // destroys it.
        const LifeHandle owner(registry.confirm.Owner());
        try {
            return (registry.*handler)();
        } catch (const std::exception& failure) {
            // The handler may have destroyed its registry before it threw.
            const bool exists = std::find(receivers.begin(), receivers.end(), &registry) != receivers.end();
            // `exists` must be tested first, since `hasFailed` is gone with a destroyed
            // registration. The exchange returns the old flag: false at the first failure, which
            // is logged, and true at later ones.
            if (!exists || !std::exchange(registry.hasFailed, true))
                Log::Error(FormatText("{0}: {1}: {2}", eventName, TypeName(owner.Get()), failure.what()));
        }
        // A listener whose validator throws is skipped; one whose condition throws doesn't veto.
        if constexpr (std::is_same_v<Handler, bool (TriggerRegistry::*)() const>)
            return handler == &TriggerRegistry::IsExecutable;
    });
}

void Trigger::LogMissing(std::string_view fieldName)
{
    if (i)
        Log::Error(FormatText(LOG_FORMAT_BLACKBOARD_FIELD_REQUIRED, fieldName));
    else
        Log::Error(LOG_FORMAT_NOT_READY);
}
