// Enumerations for stages: the game mode that a stage belongs to (its context), its difficulty and its kind.
#pragma once

#include "engine/enum.h"

ENUM(ContextName, None, Test, Lobby, Scenario, DungeonNormal, DungeonNightmare, DungeonHell, DungeonInferno,
     DungeonExtinction, Arena)
ENUM(StageQuality, Normal, Nightmare, Hell)
ENUM(StageMode, Cinema = -3, Base = -2, Camp = -1, Arena = 0, Defence = 1, Siege = 2)
