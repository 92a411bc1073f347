// Settings for the load on the device: the qualities with and without the power saver, and how long loading may delay a
// frame.
#pragma once

#include "data/world_settings.h"

class PowerSettings : public WorldSettingsOf<PowerSettings> {
    CLASS(PowerSettings, WorldSettings)
    FIELDS(quality, DELTA_TOLERANCE_MILLISECONDS)

    struct Quality {
        FIELDS(downScaleRatio, targetFrameRate)
        float downScaleRatio = 0.5f; // resolution of the battle relative to the screen
        int targetFrameRate = 40;
    };
    struct Qualities {
        FIELDS(normal, powerSaver)
        Quality normal, powerSaver{0.25f, 15};
    };

    Qualities quality;
    int DELTA_TOLERANCE_MILLISECONDS = 100; // the most time that the job queue may work in a frame

    // Returns DELTA_TOLERANCE_MILLISECONDS, or its default before the settings are installed.
    static int frameShare();
};
