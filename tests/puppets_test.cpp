// Every body below resources/World/Units can do what a battle asks of it, and is drawn in strips, one for each of
// its clips, into pictures/puppets/: torn joints and stiff limbs show there.
#include "platform/animator.h"
#include "platform/puppet.h"
#include "platform/resources.h"
#include "platform/screen.h"
#include "platform/widgets/puppet_view.h"
#include "show.h"

#include <filesystem>

namespace {
class EveryBody : public testing::TestWithParam<std::string> {};

std::string NameOf(const std::string& path)
{
    return path.substr(path.rfind('/') + 1);
}
}

TEST_P(EveryBody, IsDrawnInStrips)
{
    Screen::OpenHeadless(1080, 1920);
    const SceneObject* body = Resources::Template(GetParam());
    ASSERT_NE(body, nullptr);
    SceneObject& wall = SceneObject::Create("Wall");
    const char* states[] = {"Idle", "Run", "Attack", "Skill", "Retire", "Appear", "Enter", "Spawn"};
    const float strike[] = {0, 0.2f, 0.38f, 0.45f, 0.5f, 0.6f, 0.75f, 0.9f};
    for (int row = 0; row < 8; ++row)
        for (int column = 0; column < 8; ++column) {
            SceneObject& place = SceneObject::Create("Place", &wall);
            place.position = {-465.0f + 131.0f * static_cast<float>(column),
                              (row == 5 ? 660.0f : 730.0f) - 232.0f * static_cast<float>(row), 0};
            place.scale = {0.58f, 0.58f, 1};
            SceneObject& copy = Clone(*body, &place);
            copy.GetBelow<Animator>()->SetEnabled(false);
            auto& puppet = *copy.GetBelow<Puppet>();
            for (const auto& [state, clip] : copy.GetBelow<Animator>()->Clips())
                if (state == states[row])
                    puppet.Pose(*clip, clip->length * (row == 2 || row == 3 ? strike[column]
                                                       : row < 2            ? column / 8.0f
                                                                            : column / 7.0f));
            puppet.object().Add<PuppetView>();
        }
    FrameLoop::Step(0.02f);
    std::filesystem::create_directories("pictures/puppets");
    EXPECT_TRUE(Screen::SavePicture("pictures/puppets/" + NameOf(GetParam()) + ".png"));
}

INSTANTIATE_TEST_SUITE_P(Units, EveryBody, testing::ValuesIn(Resources::List("World/Units")),
                         [](const auto& info) { return NameOf(info.param); });
