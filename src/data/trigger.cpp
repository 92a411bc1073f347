/*
 * Passes events to the listeners registered under their name and group. Register() puts a
 * listener's address in such a list. Report() copies the list to the end of `hearing`, drops
 * invalid listeners, asks the rest whether the event may go ahead, then confirms or aborts it with
 * those still there. Handlers run inside Report() and may themselves report, register or
 * unregister; a listener that is destroyed disappears from the lists and from `hearing`.
 */
#include "data/trigger.h"

#include "core/strings.h"
#include "platform/log.h"

#include <algorithm>

DEFINE_CLASS(Trigger)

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
    // `places` counts the lists a listener stands in, so at 0 the search for a duplicate can be
    // skipped. A listener in two groups has 2.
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
    // This comes before the check of `places`: a listener that a handler has unregistered has
    // none, but may still stand in `hearing`. It is replaced by null, not erased, so that the
    // positions used by running reports hold.
    std::replace(hearing.begin(), hearing.end(), &registry, static_cast<TriggerRegistry*>(nullptr));
    if (registry.places == 0) return;
    const auto event = listeners.find(registry.eventName);
    if (event == listeners.end()) return;
    for (auto& [group, list] : event->second) std::erase(list, &registry);
}

void Trigger::Report(std::string_view eventName, int group)
{
    const Listeners* list = Find(eventName, group);
    if (!list || list->empty()) return;

    // A report made by a handler adds its copy behind this one: with 3 listeners here at 0 to 2,
    // its own 2 stand at 3 and 4, and are cut off when it ends.
    const std::size_t first = hearing.size(), end = first + list->size();
    hearing.insert(hearing.end(), list->begin(), list->end());
    // Also when a handler throws.
    const struct Ending {
        Listeners& hearing;
        std::size_t first;
        ~Ending() { hearing.resize(first); }
    } ending{hearing, first};

    // Any handler may report, and so move the list: only places in it hold.
    bool hasConditions = false; // few events do: that saves a walk
    for (std::size_t at = first; at < end; ++at) {
        const TriggerRegistry* registry = hearing[at];
        if (!registry) continue;
        hasConditions = hasConditions || registry->condition;
        if (!registry->IsValid()) hearing[at] = nullptr;
    }

    bool isGoingAhead = true;
    // The first refusal ends the asking. If the second of three refuses, the third isn't asked,
    // yet all three get Abort().
    for (std::size_t at = first; hasConditions && at < end && isGoingAhead; ++at)
        if (hearing[at]) isGoingAhead = hearing[at]->IsExecutable();

    for (std::size_t at = first; at < end; ++at) {
        if (!hearing[at]) continue;
        if (isGoingAhead)
            hearing[at]->Confirm();
        else
            hearing[at]->Abort();
    }
}

void Trigger::LogMissing(std::string_view fieldName)
{
    if (i)
        Log::Error(FormatText(LOG_FORMAT_BLACKBOARD_FIELD_REQUIRED, fieldName));
    else
        Log::Error(LOG_FORMAT_NOT_READY);
}
