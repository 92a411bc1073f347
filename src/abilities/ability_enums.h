// The kinds by which abilities are told apart.
#pragma once

#include "platform/enum.h"

// The slot that an ability fills in its unit.
ENUM(AbilityType, None, Attack, AttackSpecial, Skill, SkillSpecial, AuraLive, AuraIdle, AuraMove, CounterDamaged,
     CounterRetired, HookAllyDamaged, HookAllyRetired, HookEnemyDamaged, HookEnemyRetired)
