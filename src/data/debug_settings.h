// Switches for developers, all off in the game.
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

    bool useReferenceData = false; // tables answer the lists of their assets and read no XML
    bool makeTableAsset = false;
    GizmoStyle gizmoStyle;
};
