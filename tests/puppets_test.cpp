// Tests the templates of all units in resources/World/Units/: a battle needs certain animations and events from them.
// Draws each animation as a strip of poses into pictures/puppets/, where torn joints and stiff limbs can be seen.
#include "engine/animator.h"
#include "engine/puppet.h"
#include "engine/resources.h"
#include "engine/screen.h"
#include "engine/widgets/frame_renderer.h"
#include "engine/widgets/puppet_view.h"
#include "engine/world/world_puppet.h"
#include "engine/world/world_view.h"
#include "files.h"
#include "show.h"

#include <filesystem>
#include <regex>
#include <set>

namespace {
// The tests clone unit templates, play or pose their animations, and check what comes out:
// positions of followers such as the muzzle, drawn textures and pixels, recorded events, and the
// state in which the animator ends. The names of the required models and states are partly read
// from the game's tables, so new table entries are tested without a change here. The parameterized
// suite runs once for each unit and saves its poses as a picture.
class EveryUnit : public testing::TestWithParam<std::string> {};

std::string NameOf(const std::string& path)
{
    // "World/Units/Bram" becomes "Bram". Without a slash, rfind() gives npos, and npos + 1 is 0,
    // so the whole text is returned.
    return path.substr(path.rfind('/') + 1);
}

// Returns all values in columns whose names match a regular expression, from all tables.
std::set<std::string> ValuesOf(const std::string& columns)
{
    std::set<std::string> values;
    // The column name is itself part of the expression and must not contain a capturing group,
    // because group 1 has to be the value. Empty cells don't match.
    const std::regex cell("<" + columns + ">([^<]+)<");
    for (const std::string& table : Resources::List("Database/Xml Data")) {
        // The iterators below point into this text, so it needs a name and must live as long as
        // the loop.
        const std::string text = Resources::Text(table).value_or("");
        for (std::sregex_iterator found(text.begin(), text.end(), cell), end; found != end; ++found)
            values.insert((*found)[1]);
    }
    return values;
}

std::string events; // those that the unit's animations have sent
// Appends each event to the shared text as state, colon, name and space, such as "Attack:AttackHit
// ". The test can thus compare number, order and origin of the events at once.
class EventRecorder : public Behaviour, public AnimationEventReceiver {
    CLASS(EventRecorder, Behaviour)
    void OnAnimationEvent(const AnimationEvent& event) override { events += event.state.name + ":" + event.name + " "; }
};
DEFINE_CLASS(EventRecorder)
}

// Also draws a picture of all units, as the camera of a battle shows them.
TEST(Puppet, KeepsTheHudAtItsHeightOnTheScreen)
{
    Screen::OpenHeadless(1080, 1920);
    SceneObject& eye = SceneObject::Create("Eye");
    eye.position = {0, 22, -22};
    // The camera looks down at 45 degrees.
    eye.SetForward({0, -1, 1});
    Camera& camera = eye.Add<Camera>();
    SceneObject& window = SceneObject::Create("Window");
    window.size = Screen::size;
    window.Add<WorldView>().camera = &camera;
    std::vector<SceneObject*> bodies;
    for (const std::string& path : Resources::List("World/Units")) {
        const auto index = static_cast<int>(bodies.size());
        SceneObject& body = Clone(*Resources::Template(path));
        // Six units stand in each row. Number 8 is in column 2 of row 1, at x = 2 * 2 - 5 = -1 and
        // z = 2.6 - 9 = -6.4.
        body.position = {static_cast<float>(index % 6) * 2 - 5, 0, static_cast<float>(index / 6) * 2.6f - 9};
        body.SetForward({index % 6 < 3 ? 1.0f : -1.0f, 0, 0});
        body.GetBelow<Animator>()->Play(index % 4 == 0 ? "Attack" : index % 4 == 1 ? "Run" : "Idle");
        bodies.push_back(&body);
    }
    FrameLoop::Steps(20, 0.02f);
    EXPECT_TRUE(Screen::SavePicture("pictures/puppets/_field.png"));
    for (const SceneObject* body : bodies) {
        const Vector3 feet = camera.ToInterface(body->WorldPosition());
        const Vector3 head = camera.ToInterface(body->Descendant("Hud")->WorldPosition());
        // Converts the distance on the screen back to metres, at the depth of the feet. A plain
        // projection from this angle would shorten upright distances to roughly 0.7 of their
        // length, but the full height is expected.
        const float height = (head.y - feet.y) / camera.UnitsPerMetre(feet.z);
        EXPECT_NEAR(height, body->Descendant("Hud")->WorldPosition().y, 0.01f) << body->name;
    }
}

TEST(Puppet, TurnsWithItsObjectAndTakesItsFollowersAlong)
{
    Screen::OpenHeadless(270, 480);
    SceneObject& body = Clone(*Resources::Template("World/Units/Morrow"));
    FrameLoop::Step(0.02f);
    const SceneObject& muzzle = *body.Descendant("Muzzle");
    const float ahead = muzzle.WorldPosition().x;
    const Rect box = body.GetBelow<Puppet>()->Draw(1).box;
    EXPECT_GT(muzzle.WorldPosition().y, 0.5f);
    body.SetForward({-1, 0, 0.1f});
    FrameLoop::Steps(20);
    EXPECT_NEAR(muzzle.WorldPosition().x, -ahead, 0.02f);
    const Rect turned = body.GetBelow<Puppet>()->Draw(1).box;
    // Mirroring swaps the edges: a box from -20 to 50 must then reach from -50 to 20, so the new
    // left edge is the negated right one.
    EXPECT_NEAR(turned.left, -(box.left + box.width), 3) << "the drawing must be mirrored";
    EXPECT_NEAR(muzzle.WorldPosition().z, 0, 0.01f) << "followers must stay in the plane of the drawing";
    // This direction has neither left nor right, so the unit must keep the side it faced last.
    body.SetForward({0, 0, 1});
    FrameLoop::Steps(20);
    EXPECT_NEAR(muzzle.WorldPosition().x, -ahead, 0.02f) << "turning away from the player must not change the side";
}

TEST(Puppet, KeepsMovingInAStateThatLoops)
{
    Screen::OpenHeadless(270, 480);
    SceneObject& body = Clone(*Resources::Template("World/Units/Bram"));
    const SceneObject& muzzle = *body.Descendant("Muzzle");
    FrameLoop::Step(0.02f);
    body.GetBelow<Animator>()->Play("Run");
    // Runs for many frames first, so that an animation that stops after its first pass would be
    // standing still by now.
    FrameLoop::Steps(500);
    const Vector3 before = muzzle.WorldPosition();
    // The pointer is only compared with a later one. Another texture means that another pose was
    // drawn.
    const SDL_Texture* drawn = body.GetBelow<Puppet>()->Draw(1).texture;
    FrameLoop::Steps(10);
    EXPECT_NE(muzzle.WorldPosition(), before);
    EXPECT_NE(body.GetBelow<Puppet>()->Draw(1).texture, drawn);
}

TEST(Puppet, DissolvesAndTakesTheColourOfItsCondition)
{
    Screen::OpenHeadless(270, 480);
    SceneObject& eye = SceneObject::Create("Eye");
    eye.position = {0, 1, -5};
    SceneObject& window = SceneObject::Create("Window");
    window.size = Screen::size;
    window.Add<WorldView>().camera = &eye.Add<Camera>();
    // The set holds equal pictures only once, so its size is 3 only if all three differ.
    std::set<std::string> pictures;
    const auto draw = [&] {
        const std::string file = Application::DataFolder() + "/body.png";
        // A failed ASSERT leaves only this lambda, not the test. The missing picture then also
        // fails the count at the end.
        ASSERT_TRUE(Screen::SavePicture(file));
        pictures.insert(ReadFile(file));
    };
    SceneObject& body = Clone(*Resources::Template("World/Units/Bram"));
    Material& skin = body.GetBelow<WorldPuppet>()->material;
    draw();
    skin.Set("_ToneColor", Color{0, 0, 1, 1});
    skin.Set("_ToneIntensity", 0.5f);
    draw();
    skin.Set("_DissolveStep", 0.5f);
    draw();
    EXPECT_EQ(pictures.size(), 3u) << "each must look different";
}

TEST(Puppet, CanBeShownOnTheInterface)
{
    Screen::OpenHeadless(270, 480);
    SceneObject& body = Clone(*Resources::Template("World/Units/Bram")).GetBelow<Puppet>()->object();
    const auto paintedPixels = [] {
        Screen::Draw();
        return FrameRenderer::PixelsPainted();
    };
    paintedPixels();
    // Nothing may be painted on the interface until the puppet has a PuppetView.
    EXPECT_EQ(paintedPixels(), 0);
    body.size = {256, 256};
    body.Add<PuppetView>();
    EXPECT_GT(paintedPixels(), 0);
}

TEST(UnitTemplates, ExistForAllModelsInTheTables)
{
    const auto models = ValuesOf("prefab_model");
    // Without this lower bound, the loop would pass with an empty set if the column were no longer
    // found.
    EXPECT_GE(models.size(), 47u);
    for (const std::string& model : models) EXPECT_TRUE(Resources::Exists("World/Units/" + model)) << model;
}

// Battles freeze if one of these animations is missing or never ends, or if an attack has no hit event.
TEST(UnitTemplates, HaveAllStatesWithTheirHitEventsAndEnds)
{
    std::set<std::string> states = ValuesOf("motion_\\w*state");
    states.insert({"Idle", "Run", "Attack", "Skill", "Retire", "Appear", "Enter", "Spawn"});
    for (const std::string& path : Resources::List("World/Units")) {
        SCOPED_TRACE(path);
        SceneObject& body = Clone(*Resources::Template(path));
        auto& animator = *body.GetBelow<Animator>();
        animator.object().Add<EventRecorder>();
        for (const std::string& state : states) {
            // All states are played on the same body, so events of the previous one must be
            // removed first.
            events.clear();
            ASSERT_TRUE(animator.Play(state)) << state;
            ASSERT_GT(animator.CurrentState().length, 0) << state;
            // These are 1.6 seconds. By then, all states but Run and Retire must have returned to
            // Idle.
            FrameLoop::Steps(32, 0.05f);
            const bool stays = state == "Run" || state == "Retire";
            EXPECT_EQ(animator.CurrentState().name, stays ? state : "Idle");
            const bool hitsWhileRunning = path == "World/Units/Ironhoof" && state == "Run";
            const bool shakesTheGroundAtItsEnd = path.starts_with("World/Units/Nest") && state == "Retire";
            // The whole text is compared, so a second hit or an unexpected event fails as well. An
            // attack must give exactly "Attack:AttackHit ".
            EXPECT_EQ(events, state == "Attack" || state == "Skill" ? state + ":" + state + "Hit "
                              : hitsWhileRunning                    ? "Run:Hit Run:Hit "
                              : shakesTheGroundAtItsEnd             ? "Retire:Hit "
                                                                    : "");
        }
        for (const char* point : {"Hud", "Center", "Muzzle", "Shadow"}) EXPECT_TRUE(body.Descendant(point)) << point;
        // A body left behind would keep moving in later frames and could add its events to those
        // of the next unit.
        Destroy(body);
    }
}

TEST_P(EveryUnit, IsDrawnInAllItsPoses)
{
    Screen::OpenHeadless(1080, 1920);
    const SceneObject* body = Resources::Template(GetParam());
    ASSERT_NE(body, nullptr);
    SceneObject& wall = SceneObject::Create("Wall");
    const char* states[] = {"Idle", "Run", "Attack", "Skill", "Retire", "Appear", "Enter", "Spawn"};
    // Moments of Attack and Skill as shares of the clip's length, closest together from 0.38 to
    // 0.6.
    const float strike[] = {0, 0.2f, 0.38f, 0.45f, 0.5f, 0.6f, 0.75f, 0.9f};
    for (int row = 0; row < 8; ++row)
        for (int column = 0; column < 8; ++column) {
            SceneObject& place = SceneObject::Create("Place", &wall);
            // Columns are 131 apart and rows 232, so x goes from -465 to 452. The row of Appear
            // sits 70 lower than its place in the grid.
            place.position = {-465.0f + 131.0f * static_cast<float>(column),
                              (row == 5 ? 730.0f : 800.0f) - 232.0f * static_cast<float>(row), 0};
            place.scale = {0.58f, 0.58f, 1};
            SceneObject& copy = Clone(*body, &place);
            // An active animator would replace the pose in the frame below.
            copy.GetBelow<Animator>()->SetEnabled(false);
            auto& puppet = *copy.GetBelow<Puppet>();
            // Idle and Run divide by 8, so their last pose is at 0.875: the end of a loop would
            // only repeat its start. The rows from Retire on divide by 7 and include the final
            // pose.
            for (const auto& [state, clip] : copy.GetBelow<Animator>()->Clips())
                if (state == states[row])
                    puppet.Pose(*clip, clip->length * (row == 2 || row == 3 ? strike[column]
                                                       : row < 2            ? column / 8.0f
                                                                            : column / 7.0f));
            puppet.object().size = {256, 256};
            puppet.object().Add<PuppetView>();
        }
    FrameLoop::Step(0.02f);
    std::filesystem::create_directories("pictures/puppets");
    EXPECT_TRUE(Screen::SavePicture("pictures/puppets/" + NameOf(GetParam()) + ".png"));
}

// GoogleTest allows no slashes in the names of tests, so only the last part of the path is used.
INSTANTIATE_TEST_SUITE_P(UnitTemplates, EveryUnit, testing::ValuesIn(Resources::List("World/Units")),
                         [](const auto& info) { return NameOf(info.param); });
