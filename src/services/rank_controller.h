// The ranking board of the lobby.
#pragma once

#include "platform/scene_object.h"

class RankController : public Behaviour {
    CLASS(RankController, Behaviour)
    HANDLERS(Close)

    Ref<SceneObject> BoardMask; // lies behind the board and goes with it

    void Close();
};
