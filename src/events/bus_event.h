// An event of the bus: its name, and the blackboard fields that hold its arguments. events.h lists all events.
//
//   Events::UnitLevelUpRequest.Ask(&hero, 1);    asks for something, which a listener can veto
//   Events::UnitLevelUpDone.Report(&hero);       reports what has happened
//   Listen(Events::UnitLockRequest, {.validator = Events::UnitLockRequest.IsAbout(this), .confirm = ...});
#pragma once

#include "events/trigger.h"

#include <cstddef>

// The blackboard fields of an event. It isn't a std::tuple because that would add a tenth of a second to the
// compilation of each file that includes events.h.
template <class... Fields>
struct BusFields {
    void Write() const {}
    template <class Handler>
    std::nullptr_t Find() const
    {
        static_assert(sizeof(Handler) == 0, "The handler's parameter fits no field of this event: see events.h");
        return {};
    }
};
template <class First, class... Rest>
struct BusFields<First, Rest...> {
    constexpr explicit BusFields(First TriggerBlackboard::*first, Rest TriggerBlackboard::*... rest)
        : first(first), rest(rest...)
    {}
    void Write(const First& value, const Rest&... values) const
    {
        Trigger::i->blackboard.*first = value;
        rest.Write(values...);
    }
    // Finds the first field whose object can be passed to a `Handler`. Returns this object, or `nullptr` if the field
    // is empty.
    template <class Handler>
    auto* Find() const
    {
        if constexpr (requires(const Handler& handler, const First& value) { handler(*value); })
            return (Trigger::i->blackboard.*first).Get();
        else
            return rest.template Find<Handler>();
    }
    First TriggerBlackboard::*first;
    BusFields<Rest...> rest;
};

template <class... Fields>
class BusEvent {
public:
    constexpr explicit BusEvent(const char* name, Fields TriggerBlackboard::*... fields) : name(name), fields(fields...)
    {}

    const char* const name;
    const BusFields<Fields...> fields;
    operator std::string() const { return name; }

    // Reports that something has happened. An exception of a listener reaches neither the other listeners nor the
    // caller.
    void Report(const Fields&... values) const
    {
        if (!Trigger::i) return;
        fields.Write(values...);
        Trigger::i->ReportSafely(name);
    }
    // Asks for something to happen, which any listener can veto. An exception of a listener reaches the caller.
    void Ask(const Fields&... values) const
    {
        fields.Write(values...);
        Trigger::i->Report(name);
    }

    // Returns the value of the event's first field. Only call this while handling the event: others may use the same
    // field.
    const auto& Value() const { return Trigger::i->blackboard.*fields.first; }
    // Returns a validator that accepts the event only if it is about `owner`.
    template <class Owner>
    Callback<bool()> IsAbout(Owner* owner) const
    {
        return {owner, [event = *this, owner] { return event.fields.template Find<void (*)(Owner&)>() == owner; }};
    }
};

template <class... Fields, class Filter, class Handler>
void ITriggerEventListener::ListenFor(const BusEvent<Fields...>& event, Filter filter, Handler handler)
{
    const auto* owner = dynamic_cast<const Object*>(this);
    Listen(event, {.validator = {owner,
                                 [event, filter] {
                                     auto* thing = event.fields.template Find<Handler>();
                                     return thing && filter(*thing);
                                 }},
                   .confirm = {owner, [event, handler] {
                                   if (auto* thing = event.fields.template Find<Handler>()) handler(*thing);
                               }}});
}

template <class... Fields, class Handler>
void ITriggerEventListener::ListenFor(const BusEvent<Fields...>& event, Handler handler)
{
    ListenFor(
        event, [](auto&) { return true; }, handler);
}
