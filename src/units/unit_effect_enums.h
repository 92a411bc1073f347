// What the effects of items, abilities and buffs can change.
#pragma once

#include "engine/enum.h"

// Whom an effect changes: `Self` is the unit that has it, `Account` its faction. Effects with another scope do nothing.
ENUM(UnitEffectScope, Self, Ally, AllyUnit, AllyTurret, AllyCore, Account)

// The properties up to SetShocked are flags of a unit, such as its conditions; all others are numbers. The properties
// from EnergyBase to ChestChance belong to a faction. No rule uses AttackCastSpeed and SkillCastSpeed: SpeedFactor
// speeds up everything that a unit does.
ENUM(UnitEffectProperty, None, SetAutoCaster, SetChainCaster, SetInvulnerable, SetInvisible, SetStonized, SetFrozen,
     SetStunned, SetStopped, SetPanicked, SetPossessed, SetConfused, SetBerserked, SetSilent, SetBlind, SetEntangled,
     SetAttracted, SetChilling, SetBurning, SetPoisoned, SetBleeding, SetTaunted, SetKidnapped, SetSentenced,
     SetTeleport, SetSummon, SetRevive, SetShocked, PowerBase, PenetrationBase, HealthBase, DefenceBase, SpeedFactor,
     VisionRange, RegenerationFactor, RegenerationBonus, DrainOnHitFactor, DrainOnHitBonus, DrainOnKillFactor,
     DrainOnKillBonus, ResistanceAll, ResistancePhysical, ResistanceFire, ResistanceIce, ResistanceLightning,
     ResistanceEarth, ResistanceLight, ResistanceDark, ResistanceWeak, ResistanceWeaken, ResistanceSlowed,
     ResistanceEntangled, ResistanceStunned, ResistanceStopped, ResistanceStonized, ResistanceBleeding,
     ResistanceBurning, ResistanceChilling, ResistanceFrozen, ResistanceShocked, ResistancePoisoned,
     ResistanceSentenced, ResistanceBlind, ResistanceSilent, ResistanceAttracted, ResistancePanicked,
     ResistanceConfused, ResistanceBerserked, ResistancePossessed, ResistanceTaunted, ResistanceTeleport,
     ResistanceSummon, ResistanceKidnapped, ResistanceRevive, ResistanceMinion, ResistanceUber, ResistanceHero,
     ResistanceElite, ResistanceChampion, ResistanceBoss, BlockChance, BlockFactor, BlockBonus, BoostAll, BoostPhysical,
     BoostFire, BoostIce, BoostLightning, BoostEarth, BoostLight, BoostDark, BoostWeak, BoostWeaken, BoostSlowed,
     BoostEntangled, BoostStunned, BoostStopped, BoostStonized, BoostBleeding, BoostBurning, BoostChilling, BoostFrozen,
     BoostShocked, BoostPoisoned, BoostSentenced, BoostBlind, BoostSilent, BoostAttracted, BoostPanicked, BoostConfused,
     BoostBerserked, BoostPossessed, BoostTaunted, BoostTeleport, BoostSummon, BoostKidnapped, BoostRevive, BoostMinion,
     BoostUber, BoostHero, BoostElite, BoostChampion, BoostBoss, CriticalChance, CriticalFactor, CriticalBonus,
     AttackPower, AttackCastSpeed, AttackCriticalChance, AttackCriticalFactor, AttackCriticalBonus, AttackSplashRadius,
     AttackSplashPower, SkillPower, SkillCastSpeed, SkillCriticalChance, SkillCriticalFactor, SkillCriticalBonus,
     SkillSplashRadius, SkillSplashPower, SkillCooltimeReduction, SkillCooltimeReductionOnHit,
     SkillCooltimeReductionOnKill, EnergyBase, EnergyRegenerationBonus, EnergyRegenerationFactor, GoldFactor,
     ChestChance, Aggression, DrainOnSkillHitBonus, DrainOnSkillHitFactor, BoostHealth)
