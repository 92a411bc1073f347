// The camera that shows the battlefield. `nullptr` while no battlefield is loaded.
#pragma once

#include "engine/camera.h"

class BattleCamera {
public:
    static inline Ref<Camera> i;
};
