// Draws everything below it with the resolution that the player's power settings allow. Used for the battle.
#pragma once

#include "common/power_settings.h"
#include "engine/widgets/widget.h"

class DownScaleCanvas : public Panel {
    CLASS(DownScaleCanvas, Panel)

    // Applies a quality. Runs automatically when the object wakes and when the player changes the settings.
    void CreateRenderTexture(const PowerSettings::Quality& quality);
    // Draws with the screen's full resolution until the next call of CreateRenderTexture().
    void ReleaseRenderTexture();

    void OnWake() override;

private:
    void OnQualityChange();
};
