// Settings that several screens share: colours, delays and text options.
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
        // Colours of a required amount: the player has provided enough, can still do so, or can't.
        Color detailAvailable{0, 1, 0, 1}, detailConsumable{1, 0.92f, 0.016f, 1}, detailUnavailable{1, 0, 0, 1};
        Color detailActive{0, 1, 0, 1}, detailInactive{0.5f, 0.5f, 0.5f, 1}; // not used yet
        Color counterNormal{1, 1, 1, 1}, counterMax{0, 1, 0, 1};
        // Colours while the player aims a skill: for points where it can be cast, for other points, and for its range.
        Color abilityGizmoExecutableColor{0, 1, 0, 1}, abilityGizmoNonExecutableColor{1, 0, 0, 1};
        Color abilityRangeGizmoColor{0, 0, 1, 1};
    };
    // The brackets that mark a term within a text. The translation replaces the term and its brackets.
    struct StringIdentifier {
        FIELDS(leftBracket, rightBracket)
        std::string leftBracket = "{{", rightBracket = "}}";
    };
    struct LevelSprite {
        FIELDS(level, spriteName)
        FromToInt level; // range of account levels
        std::string spriteName;
    };

    ColorPalette color;
    std::vector<std::string> enemyWarningOverlayRanks{"Champion", "Boss"}; // ranks that are announced with a warning
    float enemyWarningOverlayDelay = 0.5f;                                 // seconds
    StringIdentifier stringIdentifier;
    float repeatStageDelay = 3;                  // seconds after a victory until the stage is repeated
    std::vector<std::string> multiLineLanguages; // languages that keep line breaks in their texts
    std::vector<LevelSprite> levelSprite;
};
