// The kinds by which abilities and buffs are told apart.
#pragma once

#include "engine/enum.h"

#include <string>

// The slot that an ability fills in its unit.
ENUM(AbilityType, None, Attack, AttackSpecial, Skill, SkillSpecial, AuraLive, AuraIdle, AuraMove, CounterDamaged,
     CounterRetired, HookAllyDamaged, HookAllyRetired, HookEnemyDamaged, HookEnemyRetired)

ENUM(Element, None, Physical, Fire, Ice, Lightning, Earth, Light, Dark, All)

// How a skill is aimed. Each kind has a template of its name.
ENUM(AbilityGizmoName, None, SELF_CIRCULAR, TARGET_CIRCULAR, TARGET_HORIZONTAL, TARGET_VERTICAL, NONTARGET_CIRCULAR,
     NONTARGET_HORIZONTAL, NONTARGET_VERTICAL, NONTARGET_RADIAL_SPLASH_DEGREE, NONTARGET_RADIAL_DEPLOY_DEGREE,
     NONTARGET_LINEAR_POSITION, NONTARGET_LINEAR_RANGE)

// Where the area lies in which targets are looked for, and its shape.
ENUM(SearchOrigin, None, Self, Target, Muzzle)
ENUM(SearchArea, None, Circular, SplashDegree, DeployDegree, Horizontal, Vertical)

// How a projectile moves; without a kind the ability hits at once. Those of Place and Attach don't fly.
ENUM(ProjectileMoveType, None, Place, Attach, Missile, Wave, Boomerang, Rush, Trajectory, Artillery, Fall, DirectFall,
     Beam)
// How the projectiles of one cast spread.
ENUM(ProjectileDeployType, None, Distribute, Fork, Bounce, Spread)

// Where summoned units appear.
ENUM(SummonPosition, None, Caster, Target, Position)

// What a buff does beyond changing values.
ENUM(BuffScript, ModifyStat, Taunt, Sentence, Teleport, Kidnap, Summon, Revive, SuicideExplosion)
// What becomes of a buff whose category its target already carries.
ENUM(BuffMethod, Ignore, HardExtendBySID, IgnoreBySID, SoftExtendBySID)
// When a buff deals its damage.
ENUM(BuffContext, None, Tick, Initialize, Expire)
// From where a buff pushes, and towards what it pulls.
ENUM(BuffOrigin, None, Caster, Projectile)
