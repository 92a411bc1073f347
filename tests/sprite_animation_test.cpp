// Tests sprites in the world, which can face the camera, play frame by frame, or hop and vanish.
#include "common/clock.h"
#include "common/sprite_animation.h"
#include "core/battle_camera.h"
#include "core/sprite_billboard.h"
#include "engine/frame_loop.h"
#include "engine/random.h"

#include <gtest/gtest.h>

namespace {
void ExpectNear(Vector3 actual, Vector3 expected)
{
    EXPECT_LT((actual - expected).Length(), 1e-3f) << actual.x << " " << actual.y << " " << actual.z;
}

Camera& CameraTurned(float degrees)
{
    SceneObject& object = SceneObject::Create("Camera");
    object.rotation = Quaternion::AboutAxis({0, 1, 0}, degrees);
    return object.Add<Camera>();
}
}

TEST(SpriteBillboard, FacesADirectionAccordingToItsMethodAndTiming)
{
    SceneObject& object = SceneObject::Create("Flame");
    SpriteBillboard& flame = object.Add<SpriteBillboard>();
    FrameLoop::Step(0.02f);
    ExpectNear(object.Forward(), {0, 0, 1}); // there is no camera yet
    flame._eye = &CameraTurned(90);
    FrameLoop::Step(0.02f);
    // Turned by 90 degrees, the camera looks along x, and the flame faces the opposite way. Both
    // objects stand at the same place, so only the camera's rotation matters.
    ExpectNear(object.Forward(), {-1, 0, 0});

    // None has to stay last: it leaves the rotation alone, so the direction expected for it is the
    // one that Downward has just set.
    const std::pair<BillboardMethod, Vector3> directions[] = {{BillboardMethod::Forward, {0, 0, 1}},
                                                              {BillboardMethod::Backward, {0, 0, -1}},
                                                              {BillboardMethod::Upward, {0, 1, 0}},
                                                              {BillboardMethod::Downward, {0, -1, 0}},
                                                              {BillboardMethod::None, {0, -1, 0}}};
    for (const BillboardTiming timing :
         {BillboardTiming::EveryFrame, BillboardTiming::AfterFrame, BillboardTiming::PhysicsStep}) {
        flame.timing = timing;
        for (const auto& [method, direction] : directions) {
            flame.method = method;
            FrameLoop::Step(0.02f);
            ExpectNear(object.Forward(), direction);
        }
    }

    // With this timing a frame changes nothing, so the flame still faces down from the loop above.
    // Only activating the object turns it, at once and without a frame.
    flame.timing = BillboardTiming::Enabled;
    flame.method = BillboardMethod::Backward;
    FrameLoop::Step(0.02f);
    ExpectNear(object.Forward(), {0, -1, 0});
    object.SetActive(false);
    object.SetActive(true);
    ExpectNear(object.Forward(), {0, 0, -1});
}

TEST(SpriteBillboard, FacesTheBattlefieldsCameraWhileThereIsOne)
{
    SceneObject& object = SceneObject::Create("Flame");
    object.Add<DirectorSpriteBillboard>()._eye = &CameraTurned(90);
    FrameLoop::Step(0.02f);
    ExpectNear(object.Forward(), {-1, 0, 0});
    // The object's own camera remains set, but the battle camera now takes precedence over it.
    BattleCamera::i = &CameraTurned(180);
    FrameLoop::Step(0.02f);
    ExpectNear(object.Forward(), {0, 0, 1});
}

TEST(SpriteAnimation, ShowsEachSpriteForTheSameTime)
{
    SceneObject& object = SceneObject::Create("Torch");
    Sprite& sprite = object.Add<Sprite>();
    auto& torch = object.Add<ScaledSpriteAnimation>();
    torch.stateList = {{"Burn", 1, true, {"a", "b"}}, {"Die", 1, false, {"c", "d"}}};
    torch.initialState = "Burn";
    // Notes the sprite's name after each frame, so the result reads as a timeline with a quarter
    // of a second for each letter.
    const auto show = [&](int frames) {
        std::string shown;
        for (int i = 0; i < frames; ++i) {
            FrameLoop::Step(0.25f);
            shown += sprite.sprite;
        }
        return shown;
    };
    // Each sprite shows for half a second, which is two frames, and for the frame in which it changes.
    EXPECT_EQ(show(9), "aabbbaaab");
    torch.Play("Die");
    // "Die" doesn't repeat: it stays on its last sprite and then reports that it no longer plays.
    EXPECT_EQ(show(7), "ccddddd");
    EXPECT_FALSE(torch.isPlaying);
    // A state that has ended can be played again and starts with its first sprite.
    torch.Play("Die");
    EXPECT_EQ(show(1), "c");
    EXPECT_TRUE(torch.isPlaying);
    // No state has this name. The animation stops on the sprite it shows, as "Die" would otherwise
    // have gone on to d within these four frames.
    torch.Play("Burn out");
    EXPECT_EQ(show(4), "cccc");

    // Activating the object restarts the animation. With a timeline, the animation pauses when the battle's clock does.
    SceneObject::Create("Clock").Add<CLOCK>().globalClock->paused = true;
    torch.timeline = &object.Add<Timeline>();
    object.SetActive(false);
    object.SetActive(true);
    EXPECT_EQ(show(9), "aaaaaaaaa");
}

TEST(AnimatePop, HopsByTheBattlesClockAndIsDestroyed)
{
    CLOCK& clock = SceneObject::Create("Clock").Add<CLOCK>();
    SceneObject& object = SceneObject::Create("Coin");
    object.position = {1, 2, 3};
    AnimatePop& pop = object.Add<AnimatePop>();
    pop.curve = {{{0, 0}, {0.5f, 1}, {1, 0}}};
    const Ref<SceneObject> coin = &object;
    // The direction is random, so a fixed seed makes the test repeatable.
    Random::Seed(7);

    FrameLoop::Step(0.25f);
    // The first frame doesn't move the coin yet.
    ExpectNear(object.position, {1, 2, 3});
    const Vector3 direction = object.Forward();
    EXPECT_TRUE(direction.x > 0 && direction.y > 0 && direction.z > 0.5f);
    FrameLoop::Steps(2, 0.25f);
    // After half a second the curve is at its peak, which adds 1 to y. Along z the coin covers 1.5
    // units a second, so 3 becomes 3.75.
    ExpectNear(object.position, {1, 3, 3.75f});
    clock.globalClock->paused = true;
    FrameLoop::Steps(9, 0.25f);
    // The pause takes effect one frame late. Of the nine frames only the first counts and brings
    // the coin to 0.75 seconds: half the height and a z of 3 + 1.5 * 0.75 = 4.125.
    ExpectNear(object.position, {1, 2.5f, 4.125f});
    clock.globalClock->paused = false;
    // Resuming is late by a frame as well, so only the second frame counts and completes the
    // second.
    FrameLoop::Steps(2, 0.25f);
    ExpectNear(object.position, {1, 2, 4.5f});
    FrameLoop::Step(0.25f);
    // The coin remains for the frame in which its curve ends and is gone after the next one.
    EXPECT_FALSE(coin);
}
