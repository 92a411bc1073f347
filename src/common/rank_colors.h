// The colours and sprites for ranks, rarities and account levels. They come from UISettings::i, which is `nullptr`
// until the game has loaded its settings.
#pragma once

#include "common/ui_settings.h"
#include "core/unit_enums.h"

#include <string>

struct ColorExtensionMethods {
    // Return the colours of a rank or a rarity. `None` and `All` have those of Regular and Normal.
    static const UISettings::ColorData& ToColorData(UnitRankName rank);
    static const UISettings::ColorData& ToColorData(Rarity rarity);
    // Returns the name of the sprite for an account level, or an empty text if there is none.
    static std::string ToAccountLevelSpriteName(int level);
};

struct RarityExtensions {
    // Returns the translation key for the name of a rarity, such as "#ENUM_RARITY_MAGIC".
    static std::string ToTranslationKey(Rarity rarity);
};
