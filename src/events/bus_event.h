// One event of the bus: its name, and the fields of the blackboard that say what it is about. events.h lists them all.
//
//   Events::UnitLevelUpRequest.Ask(&hero, 1);
//   Events::UnitLevelUpDone.Tell(&hero);
//   Listen(Events::UnitLockRequest, {.validator = Events::UnitLockRequest.IsAbout(this), .confirm = ...});
#pragma once

#include "events/trigger.h"

#include <cstddef>

// An event's fields. (As a std::tuple the list would cost each file that reads it a tenth of a second.)
template <class... Fields>
struct BusFields {
    void Write() const {}
    template <class Hear>
    std::nullptr_t Find() const
    {
        static_assert(sizeof(Hear) == 0, "This event is about nothing that the listener takes: see events.h");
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
    // The thing that `Hear` takes.
    template <class Hear>
    auto* Find() const
    {
        if constexpr (requires(const Hear& hear, const First& thing) { hear(*thing); })
            return (Trigger::i->blackboard.*first).Get();
        else
            return rest.template Find<Hear>();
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

    // Says that it has happened. What is done is done: a listener that fails keeps neither the others from hearing of
    // it nor the teller from going on.
    void Report(const Fields&... about) const
    {
        if (!Trigger::i) return;
        fields.Write(about...);
        Trigger::i->ReportSafely(name);
    }
    // Asks for it to happen, which anybody may refuse.
    void Ask(const Fields&... about) const
    {
        fields.Write(about...);
        Trigger::i->Report(name);
    }

    // For who listens: its first field, and whether it is about this one.
    const auto& Value() const { return Trigger::i->blackboard.*fields.first; }
    template <class Owner>
    Callback<bool()> IsAbout(Owner* owner) const
    {
        return {owner, [event = *this, owner] { return event.fields.template Find<void (*)(Owner&)>() == owner; }};
    }
};
