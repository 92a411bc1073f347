// Tests which colours and sprites ranks, rarities and account levels have.
#include "common/rank_colors.h"

#include <gtest/gtest.h>

// Fills local settings, makes them the global ones and looks up ranks, rarities and levels in
// them.
TEST(RankColors, ComeFromTheSettings)
{
    UISettings settings;
    UISettings::i = &settings;
    settings.color.rank.regular.main = {1, 0, 0, 1};
    settings.color.rank.boss.main = {0, 1, 0, 1};
    settings.color.rarity.epic.border = {0, 0, 1, 1};
    settings.levelSprite = {{{1, 9}, "Low"}, {{9, 19}, "High"}};

    using Colors = ColorExtensionMethods;
    // Addresses are compared, because entries left at their defaults could have equal colours.
    for (const auto rank : {UnitRankName::None, UnitRankName::Regular, UnitRankName::All})
        EXPECT_EQ(&Colors::ToColorData(rank), &settings.color.rank.regular);
    EXPECT_EQ(&Colors::ToColorData(UnitRankName::Boss), &settings.color.rank.boss);
    EXPECT_EQ(&Colors::ToColorData(Rarity::Epic), &settings.color.rarity.epic);
    EXPECT_EQ(&Colors::ToColorData(Rarity::All), &settings.color.rarity.normal);
    // Level 9 is in both ranges, and the first one wins. Level 20 is in neither and gives an empty
    // name.
    EXPECT_EQ(Colors::ToAccountLevelSpriteName(9), "Low");
    EXPECT_EQ(Colors::ToAccountLevelSpriteName(10), "High");
    EXPECT_EQ(Colors::ToAccountLevelSpriteName(20), "");
    EXPECT_EQ(RarityExtensions::ToTranslationKey(Rarity::Legendary), "#ENUM_RARITY_LEGENDARY");
    // The settings end with this test, so the global pointer must not keep their address.
    UISettings::i = nullptr;
}
