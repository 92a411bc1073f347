// Game modes and the kinds of stages.
#pragma once

#include "engine/enum.h"

ENUM(ContextName, None, Test, Lobby, Scenario, DungeonNormal, DungeonNightmare, DungeonHell, DungeonInferno,
     DungeonExtinction, Arena)
ENUM(StageQuality, Normal, Nightmare, Hell)
ENUM(StageMode, Cinema = -3, Base = -2, Camp = -1, Arena = 0, Defence = 1, Siege = 2)
