// The battlefields as they look with both sides on them, drawn into pictures/fields/.
#include "platform/frame_loop.h"
#include "platform/log.h"
#include "platform/resources.h"
#include "platform/scenes.h"
#include "platform/screen.h"
#include "platform/world/world_puppet.h"

#include <gtest/gtest.h>

namespace {
// The parameter is the name of the scene to draw.
class EveryField : public testing::TestWithParam<std::string> {};

// Places only the body of a unit, as a puppet without any fight behind it. Bodies look along the x
// axis, towards the right or the left.
void Put(const std::string& unit, Vector3 place, bool looksLeft)
{
    SceneObject& body = Clone(*Resources::Template("World/Units/" + unit));
    body.Add<WorldPuppet>();
    body.SetWorldPosition(place);
    body.SetForward({looksLeft ? -1.0f : 1.0f, 0, 0});
}
}

TEST_P(EveryField, ShowsBothSides)
{
    Screen::OpenHeadless(1080, 1920);
    Scenes::LoadAdditively(GetParam());
    Scenes::LoadAdditively("Path_Wall");
    FrameLoop::Steps(2);
    const char* const heroes[]{"Bram", "Aldra", "Dagna", "Fenn", "Hulda", "Ignar", "Ilse", "Lume", "Mosa", "Nefra"};
    const char* const night[]{"Ghoul", "Bonekin", "Nightwolf", "Gloomling", "Raider", "Hexer", "Crusher", "Duskbat"};
    // Two rows of five, with columns from -4.2 to 4.2: the first five heroes stand at z = -4, the
    // others behind them at -6.5.
    for (int i = 0; i < 10; ++i)
        Put(heroes[i], {static_cast<float>(i % 5 - 2) * 2.1f, 0, i < 5 ? -4.0f : -6.5f}, false);
    // Three rows of five at z = 2, 5 and 8, shifted by 0.4 against the heroes' columns. There are
    // only eight kinds, so the ninth unit is a Ghoul again.
    for (int i = 0; i < 15; ++i)
        Put(night[i % 8], {static_cast<float>(i % 5 - 2) * 2.1f + 0.4f, 0, 2.0f + static_cast<float>(i / 5) * 3}, true);
    FrameLoop::Steps(30);
    EXPECT_TRUE(Screen::SavePicture("pictures/fields/" + GetParam() + ".png"));
    EXPECT_FALSE(Log::Has(LogLevel::Error, ""));
}

// The last argument names each test after its scene instead of a number.
INSTANTIATE_TEST_SUITE_P(Scenes, EveryField,
                         testing::Values("Field_OuterWall", "Field_WitheredFields", "Field_Wolfwood",
                                         "Field_DrownedBell", "Field_CinderVale", "Field_FrostPass", "Field_SaltTombs",
                                         "Field_StormSteppe", "Field_GraveCity", "Field_EclipseGate"),
                         [](const auto& field) { return field.param; });
