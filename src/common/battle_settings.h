// Settings for the rules of battles. The values here are defaults for those that resources/Settings/ doesn't set.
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

    // The limits for the final speed and the resistances of all units.
    struct UnitPropertyClampData {
        FIELDS(speed, resistance)
        MinMaxFloat speed, resistance;
    };

    float slowEffectTimescale = 0.3f; // speed of the battle while the player aims a skill
    float boostModeTimescale = 2;     // speed of the battle while the boost is on
    UnitPropertyClampData clampData;

    // The energy that all units of a faction share: its maximum, the player's energy when a stage begins, and how much
    // is restored per second. The player's account level adds a bonus.
    float energyMaxDefault = 10, energyStartDefault = 0;
    float energyRestorationDefault = 1, energyRestorationBonusForLevel = 0.01f;

    // --- stages; times in seconds
    float autoCastSkillInterval = 5;        // between two rounds of automatic casting
    int autoCastSkillCountMax = 99;         // the most skills in one round
    int maxUnitCount = 50;                  // with this many units on the battlefield, nobody can summon more
    int minReentryStageIndex = 1;           // from this stage on, the player may begin again at the first stage
    float combatantEnteringInterval = 0.5f; // between two units that enter the battlefield
    float coreHealthLowWarningRate = 0.2f;  // a warning is shown when a core has less than this part of its health
    int stageClearRewardCount = 3;          // rewards for a victory
    int firstBossRewardFactor = 4;          // multiplies the amount of each reward at the first victory over a boss

    // The category of items that fits into each slot of an equipment deck.
    std::vector<ItemCategory> equipItemCategory{ItemCategory::Weapon, ItemCategory::Subweapon, ItemCategory::Helmet,
                                                ItemCategory::Armor,  ItemCategory::Accessory, ItemCategory::Rune};

    // --- figures

    // A unit is at its post if the squared distance is smaller than this (square metres).
    float positionHoldDistanceTolerance = 0.02f;
    float idleStateYieldDuration = 1; // seconds until a figure walks back to its post
    float panickedMoveSpeed = 1.5f;   // multiplies the unit's own speed
    float regenerationInterval = 1;   // seconds
    // A target may be this many metres out of range.
    float abilityRangeCalculateErrorLimit = 1e-4f;
    // A surrendering figure disappears at this part of its animation (1 is the end).
    float animatorStateNormalizedTimeAsComplete = 0.95f;

    // --- hits
    float damageMin = 1;              // the least damage of a hit, however strong the defence is
    float stuckDuration = 0.1f;       // seconds for which a hit stops its target; multiplied by the ability's factor
    float penetrationInterval = 0.2f; // seconds between two hits of a projectile that penetrates its targets
    float tickInterval = 1;           // seconds between two ticks of a buff

    // --- the path of projectiles that fly in an arc. The curves depend on the share of the squared
    // distance that is left: 1 at the start, 0 at the target.
    float trajectoryHeightBase = 3; // metres
    Curve trajectoryHeightCurve{{{0, 0}, {0.5f, 1}, {1, 0}}};
    float trajectoryAngleBase = 35; // degrees
    Curve trajectoryAngleCurve{{{0, 1}, {1, -1}}};
    float artilleryHeightFactor = 2;    // multiplies the height for ProjectileMoveType::Artillery
    float projectileFallingHeight = 10; // metres

    // --- the shaking of the camera
    float camShakeAmplitude = 0.2f;                      // as a part of the camera's field of view
    float camShakeLoopTime = 0.2f, camShakeDuration = 1; // seconds
    Curve camShakeAnimationCurve;                        // repeated every camShakeLoopTime
};
