// Tests how cameras convert points, and in which order and proportions they draw the world.
#include "engine/frame_loop.h"
#include "engine/screen.h"
#include "engine/world/world_view.h"
#include "ui/ui_background.h"

#include <gtest/gtest.h>

namespace {
// The camera stands ten units above and ten behind (2, 0, 0). Its 45 degree tilt aims it at that
// point, sqrt(100 + 100) away.
Camera& CameraLookingDown(float orthographicSize = 0)
{
    SceneObject& object = SceneObject::Create("Camera");
    object.position = {2, 10, -10};
    object.rotation = Quaternion::FromAngles({45, 0, 0});
    auto& camera = object.Add<Camera>();
    camera.fieldOfView = 60;
    camera.orthographicSize = orthographicSize;
    return camera;
}

void ExpectNear(Vector3 value, Vector3 expected)
{
    EXPECT_LT((value - expected).Length(), 0.001f) << value.x << " " << value.y << " " << value.z;
}

// Grows with every draw, so a test clears it before each Screen::Draw() that it checks.
std::string drawn; // names of marks, in the order of drawing
class Mark : public WorldRenderer {
    CLASS(Mark, WorldRenderer)
    void Draw(WorldCanvas&) override { drawn += object().name; }
};
DEFINE_CLASS(Mark)

void Put(const char* name, float away, int order = 0, const char* layer = "")
{
    SceneObject& object = SceneObject::Create(name);
    object.layer = layer;
    object.position = {0, 0, away};
    object.Add<Mark>().order = order;
}
}

TEST(Camera, ConvertsPointsToTheScreenAndBack)
{
    for (const float orthographicSize : {0.0f, 5.0f}) {
        const Camera& camera = CameraLookingDown(orthographicSize);
        // The middle of the screen shows the ground ten metres in front of the camera.
        ExpectNear(camera.ToInterface({2, 0, 0}), {0, 0, std::sqrt(200.0f)});
        // This point lies on the ground, to the right of (2, 0, 0) and farther away, so it must
        // appear right of the middle and above it.
        const Vector3 place{3, 0, 4}, seen = camera.ToInterface(place);
        EXPECT_GT(seen.x, 0);
        EXPECT_GT(seen.y, 0);
        ExpectNear(camera.FromInterface(seen), place);
        const Ray ray = camera.ScreenRay(seen);
        // Follows the ray until its height is zero. This gives back the place only because the
        // place has y = 0.
        ExpectNear(ray.origin + ray.direction * (-ray.origin.y / ray.direction.y), place);
    }
}

TEST(WorldView, DrawsByOrderThenFromBackToFront)
{
    Camera& camera = CameraLookingDown();
    SceneObject& window = SceneObject::Create("Window");
    window.Add<WorldView>().camera = &camera;
    // A mark at z = away has a depth of (20 + away) * 0.707 along the view: "near " about 14.8,
    // "far " about 18.4. "behind " gets -14.1 and must not be drawn. "glow " lies between "near "
    // and "far ", but its higher order puts it last.
    Put("near ", 1);
    Put("glow ", 5, 1);
    Put("far ", 6);
    Put("mark ", 0, -1);
    Put("behind ", -40);
    Put("sky ", 3, 0, WorldView::background);
    Screen::OpenHeadless(54, 96);
    drawn.clear();
    Screen::Draw();
    EXPECT_EQ(drawn, "mark far near glow ");

    // The camera draws only marks of its own layer, so this move swaps which ones appear.
    camera.object().layer = WorldView::background;
    drawn.clear();
    Screen::Draw();
    EXPECT_EQ(drawn, "sky ");
}

TEST(Material, FindsValuesByNameAndType)
{
    Material skin{{"_ToneColor", Color{1, 0, 0, 1}}, {"_DissolveStep", 1.0f}};
    // Copied before the change below, to show that the copy keeps its own values.
    const Material backup = skin;
    skin.Set("_DissolveStep", 0.25f);
    EXPECT_TRUE(skin.Has("_ToneColor"));
    EXPECT_FALSE(skin.Has("_ToneIntensity"));
    EXPECT_EQ(skin.Get<float>("_DissolveStep"), 0.25f);
    EXPECT_EQ(backup.Get<float>("_DissolveStep"), 1);
    EXPECT_EQ(skin.Get<int>("_DissolveStep"), 0) << "a value of another type must not be converted";
}

TEST(Camera, KeepsTheProportionsOfABackgroundOnEveryDisplay)
{
    CameraExtension::useLetterbox = CameraExtension::usePillarbox = true;
    const auto viewOn = [](Vector2 display) {
        Screen::testSize = display;
        SceneObject& object = SceneObject::Create("Background");
        object.Add<UIBackground>();
        auto& camera = object.Add<Camera>();
        camera.orthographicSize = 960;
        object.Add<UIBackgroundCamera>();
        // The view and the link to the camera are checked after this frame, so the display size
        // must be set before it.
        FrameLoop::Steps(1);
        EXPECT_EQ(object.Get<UIBackground>()->cam->cam, &camera);
        ExpectNear(camera.FromInterface(camera.ToInterface({30, 40, 5})), {30, 40, 5});
        return camera.view;
    };
    EXPECT_EQ(viewOn({1080, 2160}), (Rect{0, 0, 1, 1}));
    // The wide display keeps 1125 * 0.5 = 562.5 of its width for a height of 1000, a ratio of
    // 0.5625. The narrow one keeps 500 of its height for a width of 225, a ratio of 0.45. The
    // display above has 0.5, which lies between them, so it is filled.
    const Rect wide = viewOn({1125, 1000}), narrow = viewOn({225, 1000});
    EXPECT_NEAR(wide.left, 0.25, 0.001);
    EXPECT_NEAR(wide.width, 0.5, 0.001);
    EXPECT_NEAR(narrow.bottom, 0.25, 0.001);
    EXPECT_NEAR(narrow.height, 0.5, 0.001);
    // These settings are static and would otherwise carry over into later tests.
    Screen::testSize = {};
    CameraExtension::useLetterbox = CameraExtension::usePillarbox = false;
}
