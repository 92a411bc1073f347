// Behaviours that show, hide or switch something: on events of the bus, when a button calls them, or together with a
// preference.
#pragma once

#include "common/preference_toggles.h"
#include "core/started_behaviour.h"
#include "engine/handler_list.h"
#include "engine/widgets/label.h"
#include "engine/widgets/toggle.h"
#include "events/trigger.h"

#include <string>

// Hides its object at the start, shows it on one event and hides it on another. Both events are optional.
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

// Lets buttons show and hide its object, and runs handlers when that happens.
class UIToggleThis : public Behaviour {
    CLASS(UIToggleThis, Behaviour)
    FIELDS_OF(Super, disableOnStart, onStart, onEnable, onDisable)
    HANDLERS(Enable, Disable)

    bool disableOnStart = false;
    HandlerList onStart, onEnable;
    HandlerList onDisable; // runs twice if Disable() hides the object: once because it's hidden, and once for the call
    bool isStarted = false;

    void Enable() { object().SetActive(true); }
    void Disable();

    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;
};

// Connects a toggle with a preference. Must come after the toggle on the same object:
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

// Changes the speed of the battle while a toggle is on, and saves the choice as a preference. No screen uses it yet.
class ToggleTimeScale : public StartedBehaviour {
    CLASS(ToggleTimeScale, StartedBehaviour)
    FIELDS_OF(Super, toggle, preferenceKey, timescaleOnTrue, label, format)

    Ref<Toggle> toggle;
    std::string preferenceKey;
    float timescaleOnTrue = 1;
    Ref<Label> label;   // shows the speed of the game
    std::string format; // text for `label`, such as "× {0}"

    void OnStartRoutine() override;
    void OnEnableRoutine() override;

private:
    void OnChange();
};
