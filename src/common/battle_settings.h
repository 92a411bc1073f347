// The tuning values of the battle.
#pragma once

#include "core/item_enums.h"
#include "core/ranges.h"
#include "data/world_settings.h"
#include "engine/curve.h"

class BattleSettings : public WorldSettingsOf<BattleSettings> {
    CLASS(BattleSettings, WorldSettings)
    FIELDS(slowEffectTimescale, boostModeTimescale, clampData, energyMaxDefault, energyStartDefault,
           energyRestorationDefault, energyRestorationBonusForLevel, autoCastSkillInterval, autoCastSkillCountMax,
           maxUnitCount, minReentryStageIndex, stuckDuration, panickedMoveSpeed, regenerationInterval, damageMin,
           penetrationInterval, tickInterval, combatantEnteringInterval, positionHoldDistanceTolerance,
           idleStateYieldDuration, animatorStateNormalizedTimeAsComplete, trajectoryHeightBase, trajectoryHeightCurve,
           trajectoryAngleBase, trajectoryAngleCurve, artilleryHeightFactor, projectileFallingHeight, camShakeAmplitude,
           camShakeLoopTime, camShakeDuration, camShakeAnimationCurve, coreHealthLowWarningRate, stageClearRewardCount,
           abilityRangeCalculateErrorLimit, equipItemCategory, firstBossRewardFactor)

    // Between these every unit's final speed and resistances stay.
    struct UnitPropertyClampData {
        FIELDS(speed, resistance)
        MinMaxFloat speed, resistance;
    };

    float slowEffectTimescale = 0.3f; // the battle's speed while the player aims a skill
    float boostModeTimescale = 2;     // and while the player has the boost on
    UnitPropertyClampData clampData;

    // The energy that the units of a side share: the most, what the player begins a stage with, and what
    // comes back each second, more for each level of the account.
    float energyMaxDefault = 10, energyStartDefault = 0;
    float energyRestorationDefault = 1, energyRestorationBonusForLevel = 0.01f;

    // --- stages; times in seconds
    float autoCastSkillInterval = 5; // between two turns of automatic casting
    int autoCastSkillCountMax = 99;  // skills in one turn
    int maxUnitCount = 50;           // no more are summoned
    int minReentryStageIndex = 1;    // from this stage on the player may change the context
    float combatantEnteringInterval = 0.5f;
    float coreHealthLowWarningRate = 0.2f; // the share of its health below which a core is in danger
    int stageClearRewardCount = 3;
    int firstBossRewardFactor = 4; // how many times these come when a boss falls for the first time

    // What each slot of a side's equipment takes.
    std::vector<ItemCategory> equipItemCategory{ItemCategory::Weapon, ItemCategory::Subweapon, ItemCategory::Helmet,
                                                ItemCategory::Armor,  ItemCategory::Accessory, ItemCategory::Rune};

    // --- figures
    float positionHoldDistanceTolerance = 0.02f;   // square metres: who is nearer to its post stands there
    float idleStateYieldDuration = 1;              // seconds until a figure walks back to its post
    float panickedMoveSpeed = 1.5f;                // of the unit's own speed
    float regenerationInterval = 1;                // seconds
    float abilityRangeCalculateErrorLimit = 1e-4f; // metres
    float animatorStateNormalizedTimeAsComplete = 0.95f;

    // --- hits
    float damageMin = 1;
    float stuckDuration = 0.1f;       // seconds for which a hit holds its target, before all factors
    float penetrationInterval = 0.2f; // seconds until a projectile hits the same target again
    float tickInterval = 1;           // seconds between two ticks of a buff

    // --- the way of projectiles, from their start at 0 to their end at 1
    float trajectoryHeightBase = 3; // metres
    Curve trajectoryHeightCurve{{{0, 0}, {0.5f, 1}, {1, 0}}};
    float trajectoryAngleBase = 35; // degrees
    Curve trajectoryAngleCurve{{{0, 1}, {1, -1}}};
    float artilleryHeightFactor = 2;
    float projectileFallingHeight = 10; // metres

    // --- the shaking camera; the curve runs over one loop
    float camShakeAmplitude = 0.2f; // of its view
    float camShakeLoopTime = 0.2f, camShakeDuration = 1;
    Curve camShakeAnimationCurve;
};
