// What the game asks of the machine: two qualities, between which the power saver switches, and the
// share of a frame that long loads may take.
#pragma once

#include "data/world_settings.h"

class PowerSettings : public WorldSettingsOf<PowerSettings> {
    CLASS(PowerSettings, WorldSettings)
    FIELDS(quality, DELTA_TOLERANCE_MILLISECONDS)

    struct Quality {
        FIELDS(downScaleRatio, targetFrameRate)
        float downScaleRatio = 0.5f; // the battle's picture as a share of the screen's width and height
        int targetFrameRate = 40;
    };
    struct Qualities {
        FIELDS(normal, powerSaver)
        Quality normal, powerSaver{0.25f, 15};
    };

    Qualities quality;
    int DELTA_TOLERANCE_MILLISECONDS = 100;

    static int frameShare(); // the milliseconds of a frame that long work may take
};
