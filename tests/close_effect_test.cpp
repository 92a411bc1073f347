// Tests the fading image that an object with a CloseEffect leaves behind when it closes.
#include "engine/widgets/close_effect.h"

#include "engine/box_collider.h"
#include "engine/input.h"
#include "engine/widgets/label.h"
#include "engine/widgets/puppet_view.h"
#include "show.h"

namespace {
// Returns the text of the first visible label.
std::string VisibleText()
{
    const auto labels = SceneObject::Root().GetAllBelow<Label>();
    return labels.empty() ? "" : labels.front()->text;
}
}

TEST(CloseEffect, FadesAfterDestroyingOrDisablingAndTakesNoTouches)
{
    // The outer object stays open and only the inner one is closed, so the image has a parent that
    // outlives the popup.
    const char* const popup = R"(<Object><Object size="300 200"><Panel/><CloseEffect duration="0.1"/><BoxCollider/>
        <Object size="200 50"><Label text="Gone"/></Object></Object></Object>)";
    for (const bool isDestroyed : {true, false}) {
        SceneObject& top = Show(popup);
        SceneObject& shown = *top.Children().front();
        isDestroyed ? Destroy(shown) : shown.SetActive(false);
        FrameLoop::Step(0.02f);
        EXPECT_EQ(VisibleText(), "Gone");
        EXPECT_FALSE(top.GetBelow<BoxCollider>());
        const float alpha = top.GetBelow<Panel>()->alpha;
        // 0.02 s of 0.1 s have passed, so an even fade would be at 0.8. The next frame must bring
        // it lower still.
        EXPECT_GT(alpha, 0.7f);
        FrameLoop::Step(0.02f);
        EXPECT_LT(top.GetBelow<Panel>()->alpha, alpha);
        FrameLoop::Steps(10);
        EXPECT_EQ(VisibleText(), "");
        // VisibleText searches the whole scene, so anything left of this round would spoil the
        // next.
        Destroy(top);
        FrameLoop::Step(0.02f);
    }
}

TEST(CloseEffect, LeavesNothingWhenItsParentCloses)
{
    for (const bool isDestroyed : {true, false}) {
        SceneObject& top = Show(R"(<Object><Object><Panel/><CloseEffect/><Label text="Gone"/></Object></Object>)");
        // Here the parent closes, not the object that has the CloseEffect, and then even the first
        // frame must show no image.
        isDestroyed ? Destroy(top) : top.SetActive(false);
        FrameLoop::Step(0.02f);
        EXPECT_EQ(VisibleText(), "");
    }
}

TEST(CloseEffect, ProtectsObjectsBelowFromQuickTapsForAWhile)
{
    SceneObject& top = Show(R"(<Object><Object name="Below" size="300 200"><BoxCollider/></Object>
        <Object name="Story" size="300 200"><Panel depth="5"/><CloseEffect guardDuration="0.4"/><BoxCollider/></Object></Object>)");
    Destroy(*top.Child("Story"));
    FrameLoop::Step(0.02f);
    const SceneObject& below = *top.Child("Below");
    EXPECT_NE(Input::Receiver({}), &below);
    FrameLoop::Steps(15);
    // Story has gone, but for 0.4 s its place must still keep touches from Below. The guard must
    // hold after these 15 frames and be over 10 frames later.
    EXPECT_NE(Input::Receiver({}), &below);
    FrameLoop::Steps(10);
    EXPECT_EQ(Input::Receiver({}), &below);
}

TEST(CloseEffect, KeepsTextsThatCodeHasSetAndPuppets)
{
    SceneObject& top = Show(R"(<Object><Object name="Window"><Panel clip="true"/><CloseEffect duration="0.1"/>
        <Object size="200 50"><Label term="Common_OK"/></Object>
        <Object size="200 200"><Puppet picture="Atlases/Puppets/Bram"/><PuppetView/></Object></Object></Object>)");
    // The label now shows something else than its term would give. The image must take the text as
    // it is and not translate the term again.
    top.GetBelow<Label>()->text = "Build";
    Destroy(*top.Child("Window"));
    FrameLoop::Steps(3);
    EXPECT_EQ(VisibleText(), "Build");
    const auto* view = top.GetBelow<PuppetView>();
    EXPECT_TRUE(view && view->puppet);
    EXPECT_TRUE(top.GetBelow<Panel>()->clip) << "the rest of a list must stay hidden";
}
