// Settings for developers. All are off by default.
#pragma once

#include "data/world_settings.h"

#include <string>

class DebugSettings : public WorldSettingsOf<DebugSettings> {
    CLASS(DebugSettings, WorldSettings)
    FIELDS(useReferenceData, makeTableAsset, gizmoStyle)

    // Names of text styles for debug drawing.
    struct GizmoStyle {
        FIELDS(text, textOutline, unitInfo_CINEMATIC, unitInfo_COMBATANT, unitInfo_RETIRED)
        std::string text, textOutline, unitInfo_CINEMATIC, unitInfo_COMBATANT, unitInfo_RETIRED;
    };

    bool useReferenceData = false; // tables use their prebuilt definitions (`dataList`) and read no XML
    bool makeTableAsset = false;   // not used yet
    GizmoStyle gizmoStyle;         // not used yet
};
