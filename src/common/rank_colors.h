// How the interface shows ranks, rarities and account levels. The colours and sprites themselves are
// set in the UI settings, which have to be installed.
#pragma once

#include "common/ui_settings.h"
#include "core/unit_enums.h"

#include <string>

struct ColorExtensionMethods {
    // A rank or rarity without colours of its own has those of Regular or Normal.
    static const UISettings::ColorData& ToColorData(UnitRankName rank);
    static const UISettings::ColorData& ToColorData(Rarity rarity);
    // The first sprite whose range of levels holds this one; empty when none does.
    static std::string ToAccountLevelSpriteName(int level);
};

struct RarityExtensions {
    // The term of the rarity's name, such as "#ENUM_RARITY_MAGIC".
    static std::string ToTranslationKey(Rarity rarity);
};
