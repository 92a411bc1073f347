// Tests how settings are installed, and their defaults.
#include "common/power_settings.h"
#include "common/ui_settings.h"
#include "data/debug_settings.h"
#include "engine/frame_loop.h"
#include "engine/resources.h"

#include <gtest/gtest.h>

namespace {
// Runs the WorldSettings install coroutine on settings assets and checks what the static i
// pointers hold afterwards: a copy apart from the asset, which a later install of the same class
// replaces. The loader here fetches an asset by name and gives null if it isn't a WorldSettings. A
// second test reads the values of settings created in code, with no asset loaded.
Ref<WorldSettings> Shipped(const std::string& name)
{
    return dynamic_cast<WorldSettings*>(Resources::LoadAsset("Settings/" + name));
}
}

TEST(Settings, AreInstalledAsOneCopyOfEachClass)
{
    FrameLoop::StartCoroutine(
        WorldSettings::Install({Shipped("PowerSettings"), Shipped("UISettings"), Shipped("DebugSettings")}));
    ASSERT_TRUE(PowerSettings::i && UISettings::i && DebugSettings::i);
    EXPECT_NE(PowerSettings::i, Shipped("PowerSettings").Get());
    EXPECT_GT(PowerSettings::i->quality.normal.targetFrameRate, PowerSettings::i->quality.powerSaver.targetFrameRate);
    EXPECT_EQ(UISettings::i->levelSprite.back().level.from, 50);
    EXPECT_EQ(UISettings::i->enemyWarningOverlayRanks, (std::vector<std::string>{"Champion", "Boss"}));
    EXPECT_FALSE(DebugSettings::i->useReferenceData);

    // Doesn't keep the first copy alive: the reference turns false once that object is gone.
    const Ref<PowerSettings> first = PowerSettings::i;
    // Only this field is changed, so reading 7 back later shows which object the installed copy
    // was made from.
    PowerSettings& changed = CreateAsset<PowerSettings>();
    changed.DELTA_TOLERANCE_MILLISECONDS = 7;
    FrameLoop::StartCoroutine(WorldSettings::Install({&changed}));
    FrameLoop::Steps(3);
    EXPECT_FALSE(first) << "the second copy replaces the first";
    ASSERT_TRUE(PowerSettings::i);
    EXPECT_EQ(PowerSettings::i->DELTA_TOLERANCE_MILLISECONDS, 7);

    Destroy(changed);
    FrameLoop::Step(0.02f);
    EXPECT_TRUE(PowerSettings::i) << "the installed copy doesn't need its original";
}

TEST(Settings, HaveDefaultsWithoutAFile)
{
    const auto& quality = CreateAsset<PowerSettings>().quality;
    EXPECT_EQ(quality.normal.downScaleRatio, 0.5f);
    EXPECT_EQ(quality.normal.targetFrameRate, 40);
    EXPECT_EQ(quality.powerSaver.downScaleRatio, 0.25f);
    EXPECT_EQ(quality.powerSaver.targetFrameRate, 15);
}
