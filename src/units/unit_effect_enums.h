// What the effects of items, abilities, formations and buffs change.
#pragma once

#include "engine/enum.h"

// On whom an effect takes hold: the unit that carries it, or the player's whole side.
ENUM(UnitEffectScope, Self, Ally, AllyUnit, AllyTurret, AllyCore, Account)

// Up to SetShocked flags, then numbers. From EnergyBase to ChestChance they belong to a side. Nothing in
// a battle reads the two cast speeds: SpeedFactor quickens all that a body does.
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
