// The base of everything that opens from a template: screens, masks, overlays and icons. Its first start runs
// OnStartRoutine and OnEnableRoutine. From then on, OnDisableRoutine and OnEnableRoutine run whenever it's hidden and
// shown again. Base classes of screens override these routines; a screen itself only overrides the three sub-routines.
//
// While it's shown, the object receives events of the bus. It says in OnStartSubRoutine which ones:
//
//   Listen(Events::ItemSalvageDone, {.confirm = Bind<&UIBarracks::Refresh>(this)});
//   ListenFor(Events::UnitLockDone, [this](Unit& unit) { list.Refresh(unit); });
#pragma once

#include "core/started_behaviour.h"
#include "events/bus_event.h"

#include <string>
#include <string_view>

class UIObject : public StartedBehaviour, public ITriggerEventListener {
    CLASS(UIObject, StartedBehaviour)

    static constexpr std::string_view RESOURCE_PATH_STRUCTURE = "UI/{0}/{1}"; // takes the directory and name

    void OnStartRoutine() override { OnStartSubRoutine(); }
    void OnEnableRoutine() override { OnEnableSubRoutine(); }
    void OnDisableRoutine() override { OnDisableSubRoutine(); }

    virtual void OnStartSubRoutine() {}
    virtual void OnEnableSubRoutine() {}
    virtual void OnDisableSubRoutine() {}

private:
    void OnShown() override;
    void OnHidden() override;
};

// The base of objects that exist once, reached through `i`. If there are several copies, `i` is the one that woke last.
template <class T>
class UISingleton : public UIObject {
public:
    static inline Ref<T> i;
    void OnWake() override { i = static_cast<T*>(this); }
};
