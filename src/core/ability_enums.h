// Enumerations for abilities, projectiles and buffs.
#pragma once

#include "engine/enum.h"

#include <string>

// Says into which slot of its unit an ability goes.
ENUM(AbilityType, None, Attack, AttackSpecial, Skill, SkillSpecial, AuraLive, AuraIdle, AuraMove, CounterDamaged,
     CounterRetired, HookAllyDamaged, HookAllyRetired, HookEnemyDamaged, HookEnemyRetired)

ENUM(Element, None, Physical, Fire, Ice, Lightning, Earth, Light, Dark, All)

// How the player aims a skill. The marker on the battlefield is the template AbilityGizmo_<name>.
ENUM(AbilityGizmoName, None, SELF_CIRCULAR, TARGET_CIRCULAR, TARGET_HORIZONTAL, TARGET_VERTICAL, NONTARGET_CIRCULAR,
     NONTARGET_HORIZONTAL, NONTARGET_VERTICAL, NONTARGET_RADIAL_SPLASH_DEGREE, NONTARGET_RADIAL_DEPLOY_DEGREE,
     NONTARGET_LINEAR_POSITION, NONTARGET_LINEAR_RANGE)

// The centre and the shape of the area that is searched for targets.
ENUM(SearchOrigin, None, Self, Target, Muzzle)
ENUM(SearchArea, None, Circular, SplashDegree, DeployDegree, Horizontal, Vertical)

// How a projectile moves. With None the ability hits immediately. Place and Attach don't fly; Boomerang and Beam fly
// like Missile.
ENUM(ProjectileMoveType, None, Place, Attach, Missile, Wave, Boomerang, Rush, Trajectory, Artillery, Fall, DirectFall,
     Beam)
// Distribute fans several projectiles out, Fork sends each to another target, Spread scatters them around a point. With
// Bounce, a single projectile jumps from target to target.
ENUM(ProjectileDeployType, None, Distribute, Fork, Bounce, Spread)

// Where summoned units appear: beside a unit, or at the point that was aimed at.
ENUM(SummonPosition, None, Caster, Target, Position)

// The special effect of a buff. Every buff can also change a stat, deal damage or push its target; those that do
// nothing else are ModifyStat.
ENUM(BuffScript, ModifyStat, Taunt, Sentence, Teleport, Kidnap, Summon, Revive, SuicideExplosion)
// What happens if the target already has the buff:
//   Ignore           it gets the buff once more
//   IgnoreBySID      a buff by the same caster stays as it is, and no other is added
//   SoftExtendBySID  a buff by the same caster starts again, and no other is added
//   HardExtendBySID  the same, and buffs by other casters end
ENUM(BuffMethod, Ignore, HardExtendBySID, IgnoreBySID, SoftExtendBySID)
// When a buff deals its damage.
ENUM(BuffContext, None, Tick, Initialize, Expire)
// The point from which a buff pushes its target, or to which it pulls it.
ENUM(BuffOrigin, None, Caster, Projectile)
