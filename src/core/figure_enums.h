// What a figure does, and what its motions, tables and abilities name by it.
#pragma once

#include "engine/enum.h"

ENUM(FigureStateID, None, Appear, Enter, Spawn, Idle, Move, Surrender, Retire, Stopped, Stunned, Frozen, Stonized,
     Shocked, Panicked, Attack_START, Attack_MOVE, Attack_IDLE, Attack_HIT, Skill_START, Skill_MOVE, Skill_HIT,
     Cinematic)

// What shows on a figure's skin.
ENUM(SkinStateName, Focused, Stucked, Stonized, Frozen, Sentenced, Chilling, Burning, Poisoned, Invisible, Berserked,
     Normal)

// The step of an attack or a skill at which its energy is paid.
ENUM(CostConsumeState, None, MOVE, HIT)
// Which of its unit's abilities a state pays for.
ENUM(StateAbilityType, None, Attack, Skill)

// What the hit event of a motion fires: the state's own ability, its special variant, or the abilities
// that the unit has for idling and for moving.
ENUM(MotionAbilityType, None, Self, Special, Idle, Move)
// How a motion moves its figure.
ENUM(MotionMoveType, None, Pathfinder, Instant, Linear, EaseIn, EaseOut)

// The points of a body to which effects are attached and from which hits leave.
ENUM(PivotName, HUD, CENTER, ORIGIN, SHADOW, WEAPON, SUBWEAPON, MUZZLE_WEAPON, MUZZLE_SUBWEAPON, HEAD_HORIZONTAL,
     HEAD_VERTICAL)
