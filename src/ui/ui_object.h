// The base of everything that opens from a template: screens, masks, overlays, icons. Its routines come
// in a fixed order: start and enable together when it starts, then disable and enable in turn. A screen
// fills in the three sub-routines; what happens around them is its base's affair.
//
// While it shows it is on the event bus. It says in OnStartSubRoutine what it wants to hear:
//
//   Listen("UnitSalvageDone", {.confirm = Bind<&UIBarracks::Refresh>(this)});
//   ListenFor("UnitLockDone", &TriggerBlackboard::lockingUnit, [this](Unit& unit) { list.Refresh(unit); });
#pragma once

#include "core/started_behaviour.h"
#include "data/trigger.h"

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
    // Hears of an event's subject, in this field of the blackboard, when there is one and `concerns` says so.
    template <class T, std::predicate<T&> Concerns, std::invocable<T&> Hear>
    void ListenFor(std::string eventName, Ref<T> TriggerBlackboard::*subject, Concerns concerns, Hear hear)
    {
        Listen(std::move(eventName), {.validator = {this,
                                                    [subject, concerns] {
                                                        T* thing = Trigger::i->blackboard.*subject;
                                                        return thing && concerns(*thing);
                                                    }},
                                      .confirm = {this, [subject, hear] {
                                                      if (T* thing = Trigger::i->blackboard.*subject) hear(*thing);
                                                  }}});
    }
    template <class T, std::invocable<T&> Hear>
    void ListenFor(std::string eventName, Ref<T> TriggerBlackboard::*subject, Hear hear)
    {
        ListenFor(
            std::move(eventName), subject, [](T&) { return true; }, hear);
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
