// Tests which object receives a touch, and whether the touch becomes a click, a drag or nothing.
#include "engine/input.h"

#include "diary.h"
#include "engine/box_collider.h"
#include "engine/game_time.h"
#include "engine/widgets/arrange.h"
#include "engine/widgets/button.h"
#include "engine/widgets/scroll_view.h"
#include "show.h"

namespace {
// Writes the touches that its object receives to the diary, such as "A:down A:up A:click ".
class Listener : public Behaviour {
    CLASS(Listener, Behaviour)

    void OnPress(bool isDown) override { diary += object().name + (isDown ? ":down " : ":up "); }
    void OnClick() override { diary += object().name + ":click "; }
};
DEFINE_CLASS(Listener)

// Accepts the mouse wheel only when it turns up. Also adds a behaviour to its own object while it handles the wheel,
// which must do no harm.
class Dial : public Behaviour, public DragReceiver {
    CLASS(Dial, Behaviour)

    void OnDrag(Vector2) override {}
    // Returning false passes the wheel on to the next object further out. The name is written
    // before the decision, so the diary also shows who was asked and refused.
    bool OnWheel(float turns) override
    {
        diary += object().name + " ";
        object().Add<Widget>();
        return turns > 0;
    }
};
DEFINE_CLASS(Dial)

// Throws an exception whenever it is dragged.
class ThrowingReceiver : public Behaviour, public DragReceiver {
    CLASS(ThrowingReceiver, Behaviour)

    void OnDrag(Vector2) override
    {
        // Written before the throw, so that the diary proves the call even though the exception
        // leaves the method.
        diary += "drag ";
        throw std::runtime_error("no target in this slot");
    }
    void OnDragEnd() override { diary += "end "; }
    void OnClick() override { diary += "tap "; }
};
DEFINE_CLASS(ThrowingReceiver)

class TestQuestion : public Behaviour, public Question {
    // Has no behaviour of its own. Deriving from Question is all that makes the input treat its
    // object differently.
    CLASS(TestQuestion, Behaviour)
};
DEFINE_CLASS(TestQuestion)

// Taps a point, and returns what this writes to the diary.
std::string TapAt(Vector2 point)
{
    // Empties the diary first, so that the result holds nothing from earlier touches. The tap only
    // waits in a queue until the frame is stepped.
    TakeDiary();
    Input::Tap(point);
    FrameLoop::Step(0.02f);
    return TakeDiary();
}

// Waits until the next tap no longer counts as part of a double tap.
void Pause()
{
    // Twenty frames are enough, while the five frames that other tests leave between taps still
    // count as a double tap.
    FrameLoop::Steps(20);
}

// Puts a finger on the first point, moves it to each point in a frame of its own, and lifts it at the last. Returns
// what was written to the diary.
std::string Slide(std::initializer_list<Vector2> points)
{
    TakeDiary();
    Input::Press(*points.begin());
    // The first point is dragged to as well, which moves nothing but gives the press a frame of
    // its own.
    for (const Vector2 point : points) {
        Input::Drag(point);
        FrameLoop::Step(0.02f);
    }
    Input::Release(*(points.end() - 1));
    FrameLoop::Step(0.02f);
    return TakeDiary();
}

// An empty string means that nothing receives the touch, so objects that a test expects to find
// need a name.
std::string ReceiverAt(Vector2 point)
{
    const SceneObject* receiver = Input::Receiver(point);
    return receiver ? receiver->name : "";
}
}

TEST(Input, GoesToTheTopmostObject)
{
    SceneObject& top = Show(R"(<Object>
        <Object name="Low" size="100 100"><BoxCollider/><Listener/></Object>
        <Object name="High" size="50 50"><BoxCollider/><Listener/></Object>
        <Object name="Unseen" size="100 100"/>
        <Object name="Body"><BoxCollider size="100 100 100"/></Object>
    </Object>)");
    // Later siblings lie above earlier ones, so High wins at the centre. It reaches only to x =
    // 25, which leaves 40 to Low, and Low ends at 50. Body comes last but gets nothing, as its box
    // has no flat object size to go with it.
    EXPECT_EQ(TapAt({0, 0}), "High:down High:up High:click ");
    EXPECT_EQ(TapAt({40, 0}), "Low:down Low:up Low:click ");
    EXPECT_EQ(TapAt({60, 0}), "");

    // The depth of a panel counts before that of widgets, and applies to everything below the panel.
    top.Child("High")->Add<Widget>().depth = 5;
    top.Child("Low")->Add<Widget>().depth = 9;
    EXPECT_EQ(ReceiverAt({0, 0}), "Low");
    // Now High wins with a panel depth of 1, although its widget depth of 5 is below Low's 9.
    top.Child("High")->Add<Panel>().depth = 1;
    EXPECT_EQ(ReceiverAt({0, 0}), "High");

    // A destroyed object receives nothing, although it exists until the frame ends.
    Destroy(*top.Child("High"));
    EXPECT_EQ(ReceiverAt({0, 0}), "Low");
    top.Child("Low")->SetActive(false);
    EXPECT_EQ(ReceiverAt({0, 0}), "");
}

TEST(Input, RespectsPositionRotationScaleAndClipping)
{
    SceneObject& top = Show(R"(<Object at="100 0" scale="2" angle="90">
        <Object name="Long" at="50 0" size="100 20"><BoxCollider/></Object>
    </Object>)");
    // The parent moves the child's centre to (100, 100) and turns its doubled size of 200 by 40
    // upright. It covers x from 80 to 120 and y from 0 to 200. The point (190, 0) would only be
    // hit without the rotation.
    EXPECT_EQ(ReceiverAt({100, 190}), "Long");
    EXPECT_EQ(ReceiverAt({190, 0}), "");
    top.size = {100, 20};
    top.Add<Panel>().clip = true;
    // The clipping area is scaled and turned too, and reaches from y = -100 to 100. So 90 is
    // inside and 110 is cut off, although Long itself goes on to 200.
    EXPECT_EQ(ReceiverAt({100, 90}), "Long");
    EXPECT_EQ(ReceiverAt({100, 110}), "");
}

TEST(Input, PassesThroughADisabledButton)
{
    SceneObject& top = Show(R"(<Object>
        <Object name="Behind" size="100 100"><BoxCollider/></Object>
        <Object name="Button" size="100 100"><Button/></Object>
    </Object>)");
    EXPECT_EQ(ReceiverAt({0, 0}), "Button");
    top.Child("Button")->Get<Button>()->SetEnabled(false);
    EXPECT_EQ(ReceiverAt({0, 0}), "Behind");
}

// Two taps can arrive in one frame if the game was busy.
TEST(Input, TheSecondTapOfAFrameDoesNotReachWhatTheFirstHasOpened)
{
    SceneObject& top = Show(R"(<Object>
        <Object name="Opener" size="100 100"><BoxCollider/><Listener/><Button/></Object>
        <Object name="Hidden" size="100 100" active="false"><BoxCollider/><Listener/></Object>
        </Object>)");
    // Covers the opener in two ways, with an object that was hidden and with one that is newly
    // created, because the second tap must reach neither.
    const auto open = [&] {
        top.Child("Hidden")->SetActive(true);
        SceneObject& created = SceneObject::Create("New", &top);
        created.size = {100, 100};
        created.Add<BoxCollider>();
        created.Add<Listener>();
    };
    top.Child("Opener")->Get<Button>()->onClick.Add({&top, open});
    // This tap is still waiting when TapAt adds another, so both are handled in the same frame.
    // The diary must show only one of them.
    Input::Tap({0, 0});
    EXPECT_EQ(TapAt({0, 0}), "Opener:down Opener:up Opener:click ");
    Pause();
    EXPECT_EQ(TapAt({0, 0}), "New:down New:up New:click ");
    Destroy(*top.Child("New"));
    Pause();
    EXPECT_EQ(TapAt({0, 0}), "Hidden:down Hidden:up Hidden:click ");
    Pause();
    top.Child("Hidden")->SetActive(false);
    Input::Tap({0, 0});
    EXPECT_EQ(TapAt({0, 0}), "Opener:down Opener:up Opener:click ")
        << "must also ignore an object that was only hidden before";
}

TEST(Input, ADoubleTapDoesNotClickWhatItsFirstTapHasOpened)
{
    SceneObject& top = Show(R"(<Object>
        <Object name="Buy" size="200 100"><BoxCollider/><Listener/><Button/></Object>
        <Object name="Question" size="600 600" active="false"><BoxCollider/><Listener/></Object></Object>)");
    SceneObject& question = *top.Child("Question");
    top.Child("Buy")->Get<Button>()->onClick.Add({&top, [&] { question.SetActive(true); }});
    const std::string answer = "Question:down Question:up Question:click ";
    // The pause comes before the tap, so that it doesn't count as part of an earlier double tap.
    // The five frames after it are short enough for the next tap to count as the second of one.
    const auto buy = [&] {
        question.SetActive(false);
        Pause();
        EXPECT_EQ(TapAt({0, 0}), "Buy:down Buy:up Buy:click ");
        FrameLoop::Steps(5);
    };
    buy();
    EXPECT_EQ(TapAt({50, 20}), "") << "must ignore a second tap even if it is a little beside the first";
    // This point is outside Buy, which ends at y = 50, but inside Question, which reaches to 300.
    EXPECT_EQ(TapAt({0, 200}), answer) << "a tap in another place must count";
    buy();
    EXPECT_EQ(TapAt({0, 0}), "");
    Pause();
    EXPECT_EQ(TapAt({0, 0}), answer);

    // If the player keeps tapping, the new object reacts after a second.
    buy();
    // Counts the taps that have no effect. They come ten frames apart, one in TapAt and nine
    // between, and the sixth must get through. The limit of 100 ends the loop if none ever does.
    int ignored = 0;
    while (TapAt({0, 0}).empty() && ++ignored < 100) FrameLoop::Steps(9);
    EXPECT_EQ(ignored, 5);

    // A Question only reacts after a pause, so that nobody answers before reading it.
    question.Add<TestQuestion>();
    buy();
    // Twenty taps over 200 frames must all fail, although the sixth was enough for an object that
    // isn't a Question.
    for (int i = 0; i < 20; ++i, FrameLoop::Steps(9)) EXPECT_EQ(TapAt({0, 0}), "");
    Pause();
    EXPECT_EQ(TapAt({0, 0}), answer);
}

TEST(Input, TwoQuickTapsCloseTwoWindowsAndAThirdClicksNothingBehindThem)
{
    SceneObject& top = Show(R"(<Object>
        <Object name="Settings" size="200 100"><BoxCollider/><Listener/><Button/></Object>
        <Object name="Outer" size="200 100"><BoxCollider/><Listener/><Button leadsOut="true"/></Object>
        <Object name="Inner" size="200 100"><BoxCollider/><Listener/><Button leadsOut="true"/></Object></Object>)");
    // Inner lies on top and closes first, then Outer. Both buttons have leadsOut, so the second
    // quick tap counts. The third would hit Settings, which lacks it, and must do nothing.
    for (const char* name : {"Inner", "Outer"}) {
        SceneObject& window = *top.Child(name);
        window.Get<Button>()->onClick.Add({&window, [&] { window.SetActive(false); }});
        EXPECT_NE(TapAt({0, 0}), "");
        EXPECT_FALSE(window.isActive());
        FrameLoop::Steps(5);
    }
    EXPECT_EQ(TapAt({0, 0}), "");
}

TEST(Input, QuickTapsAllClickEvenIfEachRebuildsTheList)
{
    SceneObject& list = Show(R"(<Object size="200 100"><Grid cell="200 100" columns="1"/></Object>)");
    int collected = 0;
    // Each click destroys the button that is being clicked and puts a new one in its place. The
    // taps are five frames apart, yet none may be taken for the second half of a double tap. The
    // type is std::function because the lambda calls itself.
    const std::function<void()> build = [&] {
        DestroyChildren(list);
        SceneObject& entry = SceneObject::Create("Achievement " + std::to_string(collected), &list);
        SceneObject& collect = SceneObject::Create("Collect", &entry);
        collect.size = {200, 100};
        collect.Add<BoxCollider>();
        collect.Add<Button>().onClick.Add({&list, [&] {
                                               ++collected;
                                               build();
                                           }});
        list.Get<Grid>()->Reposition();
    };
    build();
    for (int i = 0; i < 10; ++i) {
        TapAt({0, 0});
        FrameLoop::Steps(4);
    }
    EXPECT_EQ(collected, 10);
}

TEST(Input, SlidingAcrossAButtonDoesNotClick)
{
    Show(R"(<Object name="A" size="400 100"><BoxCollider/><Listener/></Object>)");
    EXPECT_EQ(Slide({{0, 0}, {20, 5}, {30, 0}}), "A:down A:up A:click ")
        << "must click although the finger has moved a little";
    EXPECT_EQ(Slide({{-150, 0}, {0, 5}, {150, 0}}), "A:down A:up ");
    // The greatest distance from the first point counts, not the last one: the finger ends where
    // it began but was 100 away, against 30 in the first slide.
    EXPECT_EQ(Slide({{0, 0}, {100, 0}, {0, 0}}), "A:down A:up ") << "must not click, even if the finger comes back";
}

TEST(Input, TouchingAMovingListStopsItWithoutAClick)
{
    SceneObject& list = Show(R"(<Object size="300 300"><ScrollView/><Object name="Rows" size="300 3000"><Widget/>
        <Object name="Buy" size="300 3000"><BoxCollider/><Listener/></Object></Object></Object>)");
    const auto position = [&] { return list.Child("Rows")->position.y; };
    // The finger is still moving fast when it lifts, which makes the list roll on afterwards.
    const auto flick = [] { Slide({{0, -100}, {0, -40}, {0, 40}, {0, 100}}); };
    flick();
    const float before = position();
    FrameLoop::Step(0.02f);
    const float stopped = position();
    ASSERT_GT(stopped, before + 10) << "the list must continue to move after the flick";
    // The touch that stops the list must not even write a down. The next one finds the list at
    // rest and clicks normally.
    EXPECT_EQ(Slide({{0, 0}, {0, 0}}), "");
    EXPECT_EQ(position(), stopped);
    EXPECT_EQ(TapAt({0, 0}), "Buy:down Buy:up Buy:click ");
    flick();
    FrameLoop::Steps(60); // the list still moves, but too slowly to see
    EXPECT_EQ(TapAt({0, 0}), "Buy:down Buy:up Buy:click ");
}

TEST(Input, ReleasingOverAnotherObjectDoesNotClick)
{
    SceneObject& top = Show(R"(<Object><Object name="A" size="100 100"><BoxCollider/><Listener/></Object></Object>)");
    Input::Press({0, 0});
    Input::Drag({200, 0});
    Input::Release({200, 0});
    FrameLoop::Step(0.02f);
    // The touch belongs to the object where it began, so A gets the up although the finger is 150
    // beyond its edge.
    EXPECT_EQ(TakeDiary(), "A:down A:up ");
    EXPECT_TRUE(Input::isReleased());

    // Releasing over the same object doesn't click either if something has covered the object since the press.
    Input::Press({0, 0});
    // The press must be handled before the mask exists, or the mask would receive it.
    FrameLoop::Step(0.02f);
    EXPECT_FALSE(Input::isReleased());
    SceneObject& mask = SceneObject::Create("Mask", &top);
    mask.size = {1080, 1920};
    mask.Add<BoxCollider>();
    Input::Release({0, 0});
    FrameLoop::Step(0.02f);
    EXPECT_EQ(TakeDiary(), "A:down A:up ");
}

TEST(Input, TheWheelGoesToTheNearestObjectThatUsesIt)
{
    Show(R"(<Object name="Outer" size="100 100"><Dial/>
        <Object name="Inner" size="100 100"><Dial/><BoxCollider/></Object>
    </Object>)");
    // Both dials refuse a negative turn, so the wheel passes from Inner to its parent. A positive
    // turn is used by Inner and must not reach Outer.
    Input::Wheel({0, 0}, -1);
    FrameLoop::Step(0.02f);
    EXPECT_EQ(TakeDiary(), "Inner Outer ");
    Input::Wheel({0, 0}, 1);
    FrameLoop::Step(0.02f);
    EXPECT_EQ(TakeDiary(), "Inner ");
}

TEST(Input, ANewPressEndsATouchWhoseReleaseWasMissed)
{
    Show(R"(<Object><Object name="A" size="100 100"><BoxCollider/><Listener/></Object></Object>)");
    Input::Press({0, 0});
    FrameLoop::Step(0.02f);
    // The first up ends the old touch and has no click. The rest is the complete new tap.
    EXPECT_EQ(TapAt({0, 0}), "A:up A:down A:up A:click ");
}

TEST(Input, FindsAPointWhereAnObjectIsNotCovered)
{
    SceneObject& top = Show(R"(<Object>
        <Object name="Row" size="400 100"><BoxCollider/></Object>
        <Object name="Cover" size="200 100"><BoxCollider/></Object>
    </Object>)");
    // Cover hides the middle of Row, from x = -100 to 100, so the point must lie in one of the
    // free ends. Once Cover is as wide as Row, there is none.
    const auto point = Input::TapPoint(*top.Child("Row"));
    ASSERT_TRUE(point);
    EXPECT_EQ(ReceiverAt(*point), "Row");
    top.Child("Cover")->size = {400, 100};
    EXPECT_FALSE(Input::TapPoint(*top.Child("Row")));
    EXPECT_FALSE(Input::Tap(*top.Child("Row")));
}

TEST(Input, DraggingAListScrollsItWithoutAClick)
{
    SceneObject& list = Show(R"(<Object size="100 300"><ScrollView/>
        <Object name="Rows"><Grid cell="100 100" columns="1"/>
            <Object name="1" size="100 100"><BoxCollider/><Listener/></Object>
            <Object name="2" size="100 100"><BoxCollider/><Listener/></Object>
            <Object name="3" size="100 100"><BoxCollider/><Listener/></Object>
            <Object name="4" size="100 100"><BoxCollider/><Listener/></Object>
            <Object name="5" size="100 100"><BoxCollider/><Listener/></Object>
        </Object>
    </Object>)");
    EXPECT_EQ(ReceiverAt({0, 149}), "1");
    GameTime::scale = 0; // lists also scroll while the game is paused
    Input::Press({0, 0});
    Input::Drag({0, 50});
    Input::Drag({0, 100});
    FrameLoop::Step(0.02f);
    // The up comes as soon as the drag takes over, before the finger is lifted, and no click
    // follows.
    EXPECT_EQ(TakeDiary(), "2:down 2:up ");
    EXPECT_EQ(ReceiverAt({0, 149}), "2");
    Input::Release({0, 100});
    FrameLoop::Steps(200);
    // Five rows of 100 in a list of 300 can scroll by 200 at most, which puts row 3 at the top and
    // row 5 at the bottom.
    EXPECT_EQ(ReceiverAt({0, -149}), "5"); // the list scrolled on to its end and stopped there
    EXPECT_EQ(ReceiverAt({0, 149}), "3");

    // A list in which all rows fit begins at the top.
    for (const char* row : {"1", "2", "3", "4"}) Destroy(*list.Child("Rows")->Child(row));
    list.Child("Rows")->Get<Grid>()->Reposition();
    FrameLoop::Step(0.02f);
    EXPECT_EQ(ReceiverAt({0, 149}), "5");
    EXPECT_EQ(ReceiverAt({0, 0}), "");
}

// The first finger scrolls the list. When it is lifted, the second one takes over.
TEST(Input, AListFollowsOneFingerAtATime)
{
    const auto& list = *Show(R"(<Object size="100 300"><ScrollView/>
        <Object name="A" at="0 50" size="100 100"><BoxCollider/><Listener/></Object>
        <Object name="B" at="0 -50" size="100 100"><BoxCollider/><Listener/></Object>
        <Object at="0 -400" size="100 600"/>
    </Object>)")
                            .Get<ScrollView>();
    // Returns how far the list moved in this one step, so each check stands for itself.
    const auto drag = [&](int finger, Vector2 point) {
        const float before = list.Offset().y;
        Input::Drag(point, finger);
        FrameLoop::Step(0.02f);
        return list.Offset().y - before;
    };
    Input::Press({0, 50}, 1);
    Input::Press({0, -50}, 2);
    EXPECT_FLOAT_EQ(drag(1, {0, 90}), 40);
    // The second finger moves by 50, but the first still holds the list.
    EXPECT_FLOAT_EQ(drag(2, {0, 0}), 0);
    EXPECT_FLOAT_EQ(drag(1, {0, 100}), 10);
    Input::Release({0, 100}, 1);
    // Only the 30 since the second finger's last place may count, not its whole way. The check
    // allows more because a released list can also roll on.
    EXPECT_GE(drag(2, {0, 30}), 30);
    Input::Release({0, 30}, 2);
    FrameLoop::Steps(2);
    EXPECT_EQ(TakeDiary(), "A:down B:down A:up B:up ");
}

TEST(Input, ADragEndsNormallyEvenIfItsReceiverThrows)
{
    Show(R"(<Object size="100 100"><BoxCollider/><ThrowingReceiver/></Object>)");
    TakeDiary();
    Input::Press({0, 0});
    Input::Drag({0, 60});
    Input::Release({0, 60});
    Input::Tap(Vector2{0, 0});
    FrameLoop::Step(0.02f);
    // The exception from the first drag must not keep the second one, the end or the following tap
    // from arriving.
    EXPECT_EQ(TakeDiary(), "drag drag end tap ");
    EXPECT_FALSE(Input::isHeld());
    EXPECT_EQ(Input::current, -1);
}

TEST(Input, AKeyCountsAsPressedForOneFrame)
{
    Input::PressKey(Input::backKey);
    FrameLoop::Step(0.02f);
    // 27 is the code of the back key pressed above. No release is sent: the next frame ends the
    // press by itself.
    EXPECT_TRUE(Input::isKeyPressed(27));
    FrameLoop::Step(0.02f);
    EXPECT_FALSE(Input::isKeyPressed(27));
}
