// Colours, delays and text options that the screens share.
#pragma once

#include "core/ranges.h"
#include "core/unit_enums.h"
#include "data/world_settings.h"

#include <string>
#include <vector>

class UISettings : public WorldSettingsOf<UISettings> {
    CLASS(UISettings, WorldSettings)
    FIELDS(color, enemyWarningOverlayRanks, enemyWarningOverlayDelay, stringIdentifier, repeatStageDelay,
           multiLineLanguages, levelSprite)

    struct ColorData {
        FIELDS(main, border)
        Color main, border;
    };
    struct ColorPalette {
        struct Rarity {
            FIELDS(normal, magic, rare, epic, legendary)
            ColorData normal, magic, rare, epic, legendary;
        };
        struct Rank {
            FIELDS(regular, minion, elite, champion, boss, hero)
            ColorData regular, minion, elite, champion, boss, hero;
        };
        FIELDS(rarity, rank, detailAvailable, detailConsumable, detailUnavailable, detailActive, detailInactive,
               counterNormal, counterMax, abilityGizmoExecutableColor, abilityGizmoNonExecutableColor,
               abilityRangeGizmoColor)

        Rarity rarity;
        Rank rank;
        // What a requirement or a detail says: met, payable, missing; on, off.
        Color detailAvailable{0, 1, 0, 1}, detailConsumable{1, 0.92f, 0.016f, 1}, detailUnavailable{1, 0, 0, 1};
        Color detailActive{0, 1, 0, 1}, detailInactive{0.5f, 0.5f, 0.5f, 1};
        Color counterNormal{1, 1, 1, 1}, counterMax{0, 1, 0, 1};
        // Where an ability is aimed.
        Color abilityGizmoExecutableColor{0, 1, 0, 1}, abilityGizmoNonExecutableColor{1, 0, 0, 1};
        Color abilityRangeGizmoColor{0, 0, 1, 1};
    };
    // Marks a term inside a text, which its translation replaces.
    struct StringIdentifier {
        FIELDS(leftBracket, rightBracket)
        std::string leftBracket = "{{", rightBracket = "}}";
    };
    struct LevelSprite {
        FIELDS(level, spriteName)
        FromToInt level; // of the account
        std::string spriteName;
    };

    ColorPalette color;
    std::vector<std::string> enemyWarningOverlayRanks{"Champion", "Boss"};
    float enemyWarningOverlayDelay = 0.5f; // seconds
    StringIdentifier stringIdentifier;
    float repeatStageDelay = 3;                  // seconds between a victory and the stage's repetition
    std::vector<std::string> multiLineLanguages; // keep the line breaks of their texts
    std::vector<LevelSprite> levelSprite;
};
