// The camera that shows the battlefield. The battlefield writes it and empties it when it goes.
#pragma once

#include "platform/camera.h"

class BattleCamera {
public:
    static inline Ref<Camera> i;
};
