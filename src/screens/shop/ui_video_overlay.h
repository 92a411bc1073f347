// Replaces video ads on desktops, where no ad provider exists: it shows a short tale for some seconds. Reports exactly
// once whether the player stayed to the end, even if other code closes the overlay.
#pragma once

#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "ui/ui_division.h"

class UIVideoOverlay : public UIOverlay {
    CLASS(UIVideoOverlay, UIOverlay)
    FIELDS_OF(Super, seconds, taleCount, tale, progress)
    HANDLERS(Leave)

    float seconds = 8; // real time, because the game's clock stands still
    int taleCount = 1; // the texts "Video_Tale_1" to "Video_Tale_<taleCount>" take turns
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
