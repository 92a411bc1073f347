// What stands in for a phone's kits on a desktop, by the same names and with the same answers. "AdKit" always has a
// film ready: the city's storyteller by his fire. It shows no banners, and nothing that nobody asked for. "CommonKit"
// opens the page for a rating in the browser and makes up an identity for this device.
#pragma once

#include "platform/widgets/label.h"
#include "platform/widgets/slider.h"
#include "ui/ui_division.h"

#include <string>

struct CityKits {
    static void Provide();
};

// The film. It says once how it ended, also when something else takes it off the screen.
class UIFilmOverlay : public UIOverlay {
    CLASS(UIFilmOverlay, UIOverlay)
    FIELDS_OF(Super, seconds, taleCount, tale, progress)
    HANDLERS(Leave)

    float seconds = 8; // real ones
    int taleCount = 1; // of the terms "Film_Tale_1" and on, which take turns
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
