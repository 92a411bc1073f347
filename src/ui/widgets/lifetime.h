// How long an object stays: by time, by a button, or beyond its scene.
#pragma once

#include "engine/scene_object.h"

// Goes by itself, so many seconds of game time after its start.
class DestroyOnTime : public Behaviour {
    CLASS(DestroyOnTime, Behaviour)
    FIELDS_OF(Super, time)

    float time = 0;

    void OnStart() override { DestroyLater(object(), time); }
};

// Closes what a template shows: onClick="DoDestroyThis.DestroyNow".
class DoDestroyThis : public Behaviour {
    CLASS(DoDestroyThis, Behaviour)
    FIELDS_OF(Super, duration)
    HANDLERS(DestroyNow, DestroyLater, OpenRankPlan)

    float duration = 0; // of DestroyLater, in seconds

    void DestroyNow() { Destroy(object()); }
    void DestroyLater() { ::DestroyLater(object(), duration); }
    // Shows the ranking board, the first child of the lobby's "Canvas".
    void OpenRankPlan();
};

// Stays when another scene is loaded.
class DontDestroyThis : public Behaviour {
    CLASS(DontDestroyThis, Behaviour)

    void OnStart() override { object().isPermanent = true; }
};

// For objects that are there from the beginning but shown later.
class DisableOnAwake : public Behaviour {
    CLASS(DisableOnAwake, Behaviour)

    void OnWake() override { object().SetActive(false); }
};
