/*
 * Defines the class that holds the tuning values of battles.
 */
#include "stages/battle_settings.h"

DEFINE_CLASS(BattleSettings)
