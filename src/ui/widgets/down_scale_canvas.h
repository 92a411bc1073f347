// Draws all that lies below it, the battle, with as many pixels as the player's power settings allow.
#pragma once

#include "common/power_settings.h"
#include "engine/widgets/widget.h"

class DownScaleCanvas : public Panel {
    CLASS(DownScaleCanvas, Panel)

    // Takes up a quality. The player's choice does it by itself while the object is there.
    void CreateRenderTexture(const PowerSettings::Quality& quality);
    // Until the next quality it is drawn with all pixels of the screen.
    void ReleaseRenderTexture();

    void OnWake() override;

private:
    void OnQualityChange();
};
