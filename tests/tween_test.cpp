// Tests tweens and the typewriter, which run in real time and report their end.
#include "engine/widgets/tween.h"

#include "engine/game_time.h"
#include "engine/widgets/typewriter.h"
#include "show.h"

namespace {
// Shows small templates, steps the frame loop and checks what tweens and the typewriter have
// changed by then. A step lasts 0.02 seconds, so 25 steps make half a second. Counter sits on the
// shown object and counts the reported ends and letters in these two variables.
int finished, letters;
class Counter : public Behaviour {
    // The names listed below let a template attach these methods as "Counter.Finish" and
    // "Counter.Letter".
    CLASS(Counter, Behaviour)
    HANDLERS(Finish, Letter)
    void Finish() { ++finished; }
    void Letter() { ++letters; }
};
DEFINE_CLASS(Counter)
}

TEST(Tween, RunsWhileTheGameIsPaused)
{
    SceneObject& window = Show("<Object><Panel/><Counter/></Object>");
    GameTime::scale = 0;
    auto& tween = TweenAlpha::Begin(window, 1, 0);
    tween.onFinished.Add(Bind<&Counter::Finish>(window.Get<Counter>()));
    FrameLoop::Steps(25);
    EXPECT_NEAR(window.Get<Panel>()->alpha, 0.5f, 0.03f);
    // Now 51 steps, 1.02 seconds, have passed: just beyond the duration of 1.
    FrameLoop::Steps(26);
    EXPECT_EQ(window.Get<Panel>()->alpha, 0);
    EXPECT_EQ(finished, 1);
    EXPECT_FALSE(tween.isEnabled());
    FrameLoop::Steps(10);
    EXPECT_EQ(finished, 1);
}

TEST(Tween, CanStartAgainFromItsOwnEndHandler)
{
    SceneObject& window = Show("<Object><Widget/><Counter/></Object>");
    auto& first = TweenPosition::Begin(window, 0.1f, {100, 0, 0});
    first.onFinished.Add({&window, [&] {
                              // Begin takes the existing tween again instead of adding another.
                              // The handler that is running must not stay attached, or it would
                              // start the tween once more at the next end.
                              auto& second = TweenPosition::Begin(window, 0.1f, {0, 0, 0});
                              EXPECT_EQ(&second, &first);
                              second.onFinished.Add(Bind<&Counter::Finish>(window.Get<Counter>()));
                          }});
    // Six steps are 0.12 seconds, so the first move has ended and the way back has hardly begun.
    FrameLoop::Steps(6);
    EXPECT_GT(window.position.x, 50);
    EXPECT_EQ(finished, 0);
    FrameLoop::Steps(6);
    EXPECT_EQ(window.position.x, 0);
    EXPECT_EQ(finished, 1);
    EXPECT_EQ(window.GetAllBelow<Tweener>().size(), 1u);
}

TEST(Tween, WithoutDurationEndsImmediatelyAndStillReportsIt)
{
    SceneObject& window = Show("<Object><Counter/></Object>");
    // The scale is set at once, but the end is reported in the next frame. That leaves time to add
    // a handler to the tween that Begin returns.
    TweenScale::Begin(window, 0, {2, 2, 1}).onFinished.Add(Bind<&Counter::Finish>(window.Get<Counter>()));
    EXPECT_EQ(window.scale.x, 2);
    EXPECT_EQ(finished, 0);
    FrameLoop::Step(0.02f);
    EXPECT_EQ(finished, 1);
}

TEST(Tween, InATemplateWaitsForItsDelayAndCanStartOver)
{
    SceneObject& notice = Show(R"(<Object><Widget/><Counter/>
        <TweenAlpha from="0" to="1" duration="0.2" delay="0.2" onFinished="Counter.Finish"/></Object>)");
    auto* widget = notice.Get<Widget>();
    // After 0.1 seconds the delay of 0.2 still runs, yet the start value already applies.
    FrameLoop::Steps(5);
    EXPECT_EQ(widget->alpha, 0);
    // Altogether 21 steps, 0.42 seconds, cover the delay and the duration of 0.2 each.
    FrameLoop::Steps(16);
    EXPECT_EQ(widget->alpha, 1);
    EXPECT_EQ(finished, 1);
    auto* tween = notice.Get<TweenAlpha>();
    tween->PlayFromBeginning();
    EXPECT_EQ(widget->alpha, 0);
    FrameLoop::Steps(21);
    EXPECT_EQ(finished, 2);
}

TEST(Tween, GoesBackAndForthWithoutEnd)
{
    SceneObject& sign = Show(R"(<Object><TweenPosition to="100 0 0" duration="1" repeat="BackAndForth"/></Object>)");
    // Each 25 steps cover half of the way, so the sign turns at 100 and again at 0.
    for (const float place : {50, 100, 50, 0, 50}) {
        FrameLoop::Steps(25);
        EXPECT_NEAR(sign.position.x, place, 5);
    }
}

TEST(Tween, EveryEaseLeadsFromTheStartToTheEnd)
{
    // The tween is disabled so that only Sample moves the object.
    SceneObject& object = Show("<Object><TweenPosition to='100 0' enabled='false'/></Object>");
    auto* tween = object.Get<TweenPosition>();
    for (const auto& ease : EnumList<Ease>()) {
        tween->ease = ease.value;
        tween->Sample(0);
        EXPECT_NEAR(object.position.x, 0, 0.01f) << ease.name;
        tween->Sample(1);
        EXPECT_NEAR(object.position.x, 100, 0.01f) << ease.name;
    }
}

TEST(Typewriter, CountsCharactersWithoutMarkupOrBlanks)
{
    // The brackets are markup, and the blank and the two line breaks don't count, which leaves
    // four characters.
    SceneObject& speech = Show(R"(<Object><Counter/><Label text="[ff9e43]余烬[-] 守着&#10;&#10;"/>
        <Typewriter charactersPerSecond="10" onCharacter="Counter.Letter" onFinished="Counter.Finish"/></Object>)");
    auto* label = speech.Get<Label>();
    auto* typewriter = speech.Get<Typewriter>();
    GameTime::scale = 0;
    // Ten steps are 0.2 seconds, enough for two characters at 10 per second.
    FrameLoop::Steps(10);
    EXPECT_EQ(label->visibleCharacters, 2 + 1); // the following blank shows, too
    EXPECT_EQ(letters, 2);
    FrameLoop::Steps(11);
    EXPECT_EQ(letters, 4);
    EXPECT_EQ(finished, 1);
    // At the end the limit is lifted with -1, so the trailing line breaks show as well.
    EXPECT_EQ(label->visibleCharacters, -1);
    typewriter->Finish();
    EXPECT_EQ(finished, 1);

    // A changed text makes the typewriter start over without a call.
    label->text = "新的一句话";
    FrameLoop::Step(0.02f);
    EXPECT_EQ(label->visibleCharacters, 0);
    // Set replaces the handler from the template, where Add would keep it.
    typewriter->onFinished.Set({&speech, [] { finished = 100; }});
    typewriter->Finish();
    EXPECT_EQ(finished, 100);
    EXPECT_EQ(label->visibleCharacters, -1);
}
