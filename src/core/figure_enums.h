// Enumerations for figures: their states, motions and looks.
#pragma once

#include "engine/enum.h"

ENUM(FigureStateID, None, Appear, Enter, Spawn, Idle, Move, Surrender, Retire, Stopped, Stunned, Frozen, Stonized,
     Shocked, Panicked, Attack_START, Attack_MOVE, Attack_IDLE, Attack_HIT, Skill_START, Skill_MOVE, Skill_HIT,
     Cinematic)

// How a figure is tinted. The colours are in figures/figure_state_colors.h.
ENUM(SkinStateName, Focused, Stucked, Stonized, Frozen, Sentenced, Chilling, Burning, Poisoned, Invisible, Berserked,
     Normal)

// The step of an attack or a skill at which it consumes energy.
ENUM(CostConsumeState, None, MOVE, HIT)
// The ability that a state uses and pays for.
ENUM(StateAbilityType, None, Attack, Skill)

// The ability that a motion's hit event triggers: the one that the state uses, its special variant, or the unit's
// abilities for idling or moving.
ENUM(MotionAbilityType, None, Self, Special, Idle, Move)
// How a motion moves its figure. Linear, EaseIn and EaseOut aren't implemented: the figure stays where it is.
ENUM(MotionMoveType, None, Pathfinder, Instant, Linear, EaseIn, EaseOut)

// Points of a figure at which effects appear and from which projectiles start.
ENUM(PivotName, HUD, CENTER, ORIGIN, SHADOW, WEAPON, SUBWEAPON, MUZZLE_WEAPON, MUZZLE_SUBWEAPON, HEAD_HORIZONTAL,
     HEAD_VERTICAL)
