// The video that the city's own kit shows: a tale by the fire. It says once how it ended, also when something else
// takes it off the screen.
#pragma once

#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "ui/ui_division.h"

class UIVideoOverlay : public UIOverlay {
    CLASS(UIVideoOverlay, UIOverlay)
    FIELDS_OF(Super, seconds, taleCount, tale, progress)
    HANDLERS(Leave)

    float seconds = 8; // real ones
    int taleCount = 1; // of the terms "Video_Tale_1" and on, which take turns
    Ref<Label> tale;
    Ref<Slider> progress;

    void Leave() { End(false); }
    void OnStartSubRoutine() override;
    void OnUpdate() override;
    void OnDestroy() override { End(false); }

private:
    void End(bool isWatched);

    float passed = 0;
    bool hasEnded = false;
};
