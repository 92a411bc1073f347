/*
 * Applies DEFINE_CLASS to BattleSettings, whose default values stand in the header.
 */
#include "common/battle_settings.h"

DEFINE_CLASS(BattleSettings)
