// What shows, hides or switches by itself: on events of the bus, by buttons, or with a preference.
#pragma once

#include "common/preference_toggles.h"
#include "core/started_behaviour.h"
#include "engine/handler_list.h"
#include "engine/widgets/label.h"
#include "engine/widgets/toggle.h"
#include "events/trigger.h"

#include <string>

// Hidden at first; shown on one event and hidden on another. Either may be left out.
class UIToggleByEvent : public Behaviour, public ITriggerEventListener {
    CLASS(UIToggleByEvent, Behaviour)
    FIELDS_OF(Super, activateEventName, deactivateEventName)

    std::string activateEventName, deactivateEventName;

    void OnWake() override;
    void OnStart() override;

private:
    void Activate();
    void Deactivate();
};

// Buttons show and hide its object, and others are told.
class UIToggleThis : public Behaviour {
    CLASS(UIToggleThis, Behaviour)
    FIELDS_OF(Super, disableOnStart, onStart, onEnable, onDisable)
    HANDLERS(Enable, Disable)

    bool disableOnStart = false;
    HandlerList onStart, onEnable;
    HandlerList onDisable; // twice when Disable hides it: once for hiding, once for the call
    bool isStarted = false;

    void Enable() { object().SetActive(true); }
    void Disable();

    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;
};

// The switch of a preference. It stands behind the toggle that shows it, on the same object:
//
//   <Toggle whenOn="On"/><UIExToggle toggleableData="Toggles/Music"/>
class UIExToggle : public Behaviour {
    CLASS(UIExToggle, Behaviour)
    FIELDS_OF(Super, initializeOnStart, toggleableData)

    bool initializeOnStart = true;
    Ref<ToggleableData> toggleableData;
    Ref<Toggle> toggle;

    void OnStart() override;
    void OnClick() override;
};

// The battle runs at another speed while a toggle is on; a preference keeps the choice. No screen uses it yet.
class ToggleTimeScale : public StartedBehaviour {
    CLASS(ToggleTimeScale, StartedBehaviour)
    FIELDS_OF(Super, toggle, preferenceKey, timescaleOnTrue, label, format)

    Ref<Toggle> toggle;
    std::string preferenceKey;
    float timescaleOnTrue = 1;
    Ref<Label> label;   // says how fast the game runs,
    std::string format; // as "× {0}"

    void OnStartRoutine() override;
    void OnEnableRoutine() override;

private:
    void OnChange();
};
