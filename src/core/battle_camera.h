// The camera that shows the battlefield. The battlefield writes it and empties it when it goes.
#pragma once

#include "engine/camera.h"

class BattleCamera {
public:
    static inline Ref<Camera> i;
};
