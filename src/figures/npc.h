// A character who stands about in the lobby and answers a tap.
#pragma once

#include "platform/event_list.h"
#include "platform/scene_object.h"

#include <string>

class NPC : public Behaviour {
    CLASS(NPC, Behaviour)
    FIELDS_OF(Super, unitModel, enterEventDelay, OnClickEvent)

    std::string unitModel;        // whom "NpcEnter" speaks of
    float enterEventDelay = 0.1f; // seconds of game time until then
    EventList OnClickEvent;

    void OnStart() override;
    // The lobby's UINpcContext finds the character under a tap.
    void OnClick() override { OnClickEvent.Execute(); }

private:
    void ReportEntry();
};
