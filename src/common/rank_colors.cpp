/*
 * Looks up display data in the loaded UISettings, which must exist before the colour and sprite
 * lookups are called. The colour functions return references into those settings, not copies.
 */
#include "common/rank_colors.h"

#include "core/format.h"
#include "engine/utf8.h"

const UISettings::ColorData& ColorExtensionMethods::ToColorData(UnitRankName rank)
{
    const auto& palette = UISettings::i->color.rank;
    switch (rank) {
    case UnitRankName::Minion: return palette.minion;
    case UnitRankName::Elite: return palette.elite;
    case UnitRankName::Champion: return palette.champion;
    case UnitRankName::Hero: return palette.hero;
    case UnitRankName::Boss: return palette.boss;
    default: return palette.regular;
    }
}

const UISettings::ColorData& ColorExtensionMethods::ToColorData(Rarity rarity)
{
    const auto& palette = UISettings::i->color.rarity;
    switch (rarity) {
    case Rarity::Magic: return palette.magic;
    case Rarity::Rare: return palette.rare;
    case Rarity::Epic: return palette.epic;
    case Rarity::Legendary: return palette.legendary;
    default: return palette.normal;
    }
}

std::string ColorExtensionMethods::ToAccountLevelSpriteName(int level)
{
    // The first row that covers the level wins, so the order of the rows matters if their ranges
    // overlap.
    for (const auto& row : UISettings::i->levelSprite)
        if (row.level.Covers(level)) return row.spriteName;
    return {};
}

std::string RarityExtensions::ToTranslationKey(Rarity rarity)
{
    // Rarity::Magic first gives "#Enum_Rarity_Magic"; the keys are in capitals, so the whole text
    // is converted.
    return ToUpper(FormatText("#Enum_Rarity_{0}", rarity));
}
