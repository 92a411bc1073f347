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
    if (Trigger::i) Trigger::i->Forget(*this);
}

std::string TriggerRegistry::ToString() const
{
    return FormatText(Trigger::LOG_FORMAT_LIST, eventName, "");
}

Trigger::Listeners* Trigger::Find(std::string_view eventName, int group)
{
    const auto event = listeners.find(eventName);
    if (event == listeners.end()) return nullptr;
    const auto list = event->second.find(group);
    return list == event->second.end() ? nullptr : &list->second;
}

void Trigger::Register(TriggerRegistry& registry, int group)
{
    if (StringValidationExtension::IsNotValid(registry.eventName)) return;
    Listeners& list = listeners[registry.eventName][group];
    if (registry.places > 0 && std::find(list.begin(), list.end(), &registry) != list.end()) return;
    list.push_back(&registry);
    ++registry.places;
}

void Trigger::Unregister(TriggerRegistry& registry, int group)
{
    if (registry.places == 0) return;
    Listeners* list = Find(registry.eventName, group);
    if (!list) return;
    const auto place = std::find(list->begin(), list->end(), &registry);
    if (place == list->end()) return;
    list->erase(place);
    --registry.places;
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
    if (std::find(hearing.begin(), hearing.end(), &registry) != hearing.end()) {
        std::replace(hearing.begin(), hearing.end(), &registry, static_cast<TriggerRegistry*>(nullptr));
        ended.push_back(std::move(registry));
    }
    if (registry.places == 0) return;
    const auto event = listeners.find(registry.eventName);
    if (event == listeners.end()) return;
    for (auto& [group, list] : event->second) std::erase(list, &registry);
}

// `call(registry, step)` runs one of the registry's steps and answers as it does.
template <class Call>
void Trigger::Tell(std::string_view eventName, int group, Call call)
{
    const Listeners* list = Find(eventName, group);
    if (!list || list->empty()) return;

    const std::size_t first = hearing.size(), end = first + list->size();
    hearing.insert(hearing.end(), list->begin(), list->end());
    // Also when a handler throws.
    const struct Ending {
        Trigger& bus;
        std::size_t first;
        ~Ending()
        {
            bus.hearing.resize(first);
            if (first == 0 && !bus.ended.empty()) const auto over = std::exchange(bus.ended, {});
        }
    } ending{*this, first};

    // Any handler may report, and so move the list: only places in it hold.
    bool hasConditions = false; // few events do: that saves a walk
    for (std::size_t at = first; at < end; ++at) {
        TriggerRegistry* registry = hearing[at];
        if (!registry) continue;
        hasConditions = hasConditions || registry->condition;
        if (registry->validator && !call(*registry, &TriggerRegistry::IsValid)) hearing[at] = nullptr;
    }

    bool isGoingAhead = true;
    for (std::size_t at = first; hasConditions && at < end && isGoingAhead; ++at)
        if (hearing[at]) isGoingAhead = call(*hearing[at], &TriggerRegistry::IsExecutable);

    for (std::size_t at = first; at < end; ++at) {
        if (!hearing[at]) continue;
        if (isGoingAhead)
            call(*hearing[at], &TriggerRegistry::Confirm);
        else
            call(*hearing[at], &TriggerRegistry::Abort);
    }
}

void Trigger::Report(std::string_view eventName, int group)
{
    Tell(eventName, group, [](const TriggerRegistry& registry, auto step) { return (registry.*step)(); });
}

void Trigger::ReportSafely(std::string_view eventName)
{
    Tell(eventName, 0, [&](TriggerRegistry& registry, auto step) {
        using Step = decltype(step);
        const LifeHandle owner(registry.confirm.Owner());
        try {
            return (registry.*step)();
        } catch (const std::exception& failure) {
            // The handler may have ended its registry before it threw.
            const bool isThere = std::find(hearing.begin(), hearing.end(), &registry) != hearing.end();
            if (!isThere || !std::exchange(registry.hasFailed, true))
                Log::Error(FormatText("{0}: {1}: {2}", eventName, TypeName(owner.Get()), failure.what()));
        }
        // Who fails isn't concerned, and refuses nothing.
        if constexpr (std::is_same_v<Step, bool (TriggerRegistry::*)() const>)
            return step == &TriggerRegistry::IsExecutable;
    });
}

void Trigger::LogMissing(std::string_view fieldName)
{
    if (i)
        Log::Error(FormatText(LOG_FORMAT_BLACKBOARD_FIELD_REQUIRED, fieldName));
    else
        Log::Error(LOG_FORMAT_NOT_READY);
}
