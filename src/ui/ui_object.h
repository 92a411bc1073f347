// The base of everything that opens from a template: screens, masks, overlays, icons. Its routines come
// in a fixed order: start and enable together when it starts, then disable and enable in turn. A screen
// fills in the three sub-routines; what happens around them is its base's affair.
//
// While it shows it is on the event bus. It says in OnStartSubRoutine what it wants to hear:
//
//   Listen(Events::ItemSalvageDone, {.confirm = Bind<&UIBarracks::Refresh>(this)});
//   ListenFor(Events::UnitLockDone, [this](Unit& unit) { list.Refresh(unit); });
#pragma once

#include "core/started_behaviour.h"
#include "events/bus_event.h"

#include <concepts>
#include <string>
#include <string_view>

class UIObject : public StartedBehaviour, public ITriggerEventListener {
    CLASS(UIObject, StartedBehaviour)

    static constexpr std::string_view RESOURCE_PATH_STRUCTURE = "UI/{0}/{1}"; // directory and name

    void OnStartRoutine() override { OnStartSubRoutine(); }
    void OnEnableRoutine() override { OnEnableSubRoutine(); }
    void OnDisableRoutine() override { OnDisableSubRoutine(); }

    virtual void OnStartSubRoutine() {}
    virtual void OnEnableSubRoutine() {}
    virtual void OnDisableSubRoutine() {}

protected:
    // Hears what an event is about, that of it which `hear` takes, when `concerns` says so.
    template <class... Fields, class Concerns, class Hear>
    void ListenFor(const BusEvent<Fields...>& event, Concerns concerns, Hear hear)
    {
        Listen(event, {.validator = {this,
                                     [event, concerns] {
                                         auto* thing = event.fields.template Find<Hear>();
                                         return thing && concerns(*thing);
                                     }},
                       .confirm = {this, [event, hear] {
                                       if (auto* thing = event.fields.template Find<Hear>()) hear(*thing);
                                   }}});
    }
    template <class... Fields, class Hear>
    void ListenFor(const BusEvent<Fields...>& event, Hear hear)
    {
        ListenFor(
            event, [](auto&) { return true; }, hear);
    }

private:
    void OnShown() override;
    void OnHidden() override;
};

// An object of which the game keeps one, reached through `i`: the copy that woke last.
template <class T>
class UISingleton : public UIObject {
public:
    static inline Ref<T> i;
    void OnWake() override { i = static_cast<T*>(this); }
};
