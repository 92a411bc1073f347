// Behaviours that decide how long their object exists or shows.
#pragma once

#include "engine/scene_object.h"

// Destroys its object `time` seconds of game time after its start.
class DestroyOnTime : public Behaviour {
    CLASS(DestroyOnTime, Behaviour)
    FIELDS_OF(Super, time)

    float time = 0;

    void OnStart() override { DestroyLater(object(), time); }
};

// Lets templates destroy its object, as in onClick="DoDestroyThis.DestroyNow".
class DoDestroyThis : public Behaviour {
    CLASS(DoDestroyThis, Behaviour)
    FIELDS_OF(Super, duration)
    HANDLERS(DestroyNow, DestroyLater, OpenRankPlan)

    float duration = 0; // delay of DestroyLater in seconds of game time

    void DestroyNow() { Destroy(object()); }
    void DestroyLater() { ::DestroyLater(object(), duration); }
    // Shows the ranking board, which is the first child of the lobby's "Canvas".
    void OpenRankPlan();
};

// Keeps its object when another scene is loaded.
class DontDestroyThis : public Behaviour {
    CLASS(DontDestroyThis, Behaviour)

    void OnStart() override { object().isPermanent = true; }
};

// Hides its object when it first wakes, so that something else can show it later.
class DisableOnAwake : public Behaviour {
    CLASS(DisableOnAwake, Behaviour)

    void OnWake() override { object().SetActive(false); }
};
