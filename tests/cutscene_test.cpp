// Tests tutorials, and dialogs with their actors, texts and taps.
#include "common/translation.h"
#include "engine/input.h"
#include "engine/log.h"
#include "engine/utf8.h"
#include "engine/widgets/sprite.h"
#include "loaded_tables.h"
#include "show.h"
#include "ui/cutscenes/dialog.h"
#include "ui/cutscenes/ui_tutorial_cutscene_segment.h"
#include "ui/ui.h"

namespace {
// Templates reach this number through `CallCounter.Count`, which stands for whatever a button or
// an event would do in the game.
int calls = 0;

class CallCounter : public Behaviour {
    CLASS(CallCounter, Behaviour)
    HANDLERS(Count)
    void Count() { ++calls; }
};
DEFINE_CLASS(CallCounter)

class Cutscene : public testing::Test {
protected:
    // Prepares what each cutscene needs before it opens: the table of dialogs, a UI to open it in,
    // and a fixed nickname for texts that contain `{Account.Nickname}`.
    Cutscene()
    {
        LoadTables({"DialogTable"});
        Show(R"(<Object name="UI"><ScreenRoot/><UI/></Object>)");
        UICutsceneDisplayData::Nickname = [] { return std::string("Ember"); };
    }

    // Opens a cutscene with a tap area, Aldra's portrait and these segments.
    static UIDialogCutscene& Open(std::string_view segments)
    {
        std::vector<std::string> problems;
        // The callers' segments become children after the tap area, and events address them by
        // name, such as "1". `Cast` is inactive, because its portrait just serves as the prefab
        // `Cast/Aldra`. The tap button fills the screen, so a tap on any free place calls
        // `UICutscene.Next`.
        const auto made = ReadTemplate(R"(<Object size="1080 1920"><CallCounter/>
            <UIDialogCutscene _template="UI/Parts/DialogBox"/>
            <Object name="Cast" active="false"><Use template="Portrait" name="Aldra" picture="Aldra"/></Object>
            <Object name="Tap" size="* *"><Button onClick="UICutscene.Next"/></Object>)" +
                                           std::string(segments) + "</Object>",
                                       "test", problems);
        // A mistake in a template fails the test with its own message, which is easier to
        // understand than a later check that goes wrong.
        for (const auto& problem : problems) ADD_FAILURE() << problem;
        made->name = "Story";
        UIDialogCutscene& opened = *UI::Open(*made)->Get<UIDialogCutscene>();
        // The first segment does not begin until a frame has passed, so callers get a cutscene
        // that is already playing.
        FrameLoop::Step(0.02f);
        return opened;
    }
    // A tap takes effect in the next frame, so both belong together. Tests that need several taps
    // in one frame call `Input::Tap` themselves.
    static void Tap(Vector2 point)
    {
        Input::Tap(point);
        FrameLoop::Step(0.02f);
    }
    // Adding a half rounds to the nearest number of frames. Without it, a quotient just below a
    // whole number would lose a frame. Half a second is 25 frames.
    static void Wait(float seconds) { FrameLoop::Steps(static_cast<int>(seconds / 0.02f + 0.5f)); }
};
}

TEST_F(Cutscene, TypesEachSpeechThenWaitsAndATapSkipsEither)
{
    // When segment 0 finishes, its event starts segment 1. That one has `disableOnStart`, so it
    // stays inactive until then.
    UIDialogCutscene& story = Open(R"(
        <Object name="0"><UIDialogCutsceneSegment actorNameKey="Unit_Aldra_Title" actorSpeechKey="Hello, {Account.Nickname}!"
                                                  waitDuration="1" onFinish="1:UICutsceneSegment.Play"/></Object>
        <Object name="1"><UIDialogCutsceneSegment disableOnStart="true" actorSpeechKey="Goodbye." waitDuration="1"
                                                  onFinish="CallCounter.Count"/></Object>)");
    const auto* first = story.object().Child("0")->Get<UICutsceneSegment>();
    const auto* second = story.object().Child("1")->Get<UICutsceneSegment>();
    const UIDialogCutsceneTemplate& box = *story.box;
    EXPECT_EQ(box.actorName->text, Translation::Get("Unit_Aldra_Title"));
    // The nickname is filled in, and the box ends the speech with a line break.
    EXPECT_EQ(box.actorSpeech->text, "Hello, Ember!\n");
    EXPECT_TRUE(first->isPlaying);
    EXPECT_FALSE(second->isActive());
    // The first tap completes the typing: the segment no longer plays and the text is visible in
    // full, but it has not ended. The second tap cuts the waiting short, which ends the segment
    // and starts the next.
    Tap({});
    EXPECT_FALSE(first->isPlaying);
    EXPECT_EQ(box.actorSpeech->visibleCharacters, -1);
    Tap({});
    EXPECT_TRUE(first->isEnded);
    EXPECT_FALSE(first->isActive());
    EXPECT_EQ(box.actorSpeech->text, "Goodbye.\n");
    Wait(0.5f); // eight letters take a third of a second
    EXPECT_FALSE(second->isPlaying);
    EXPECT_FALSE(second->isEnded);
    // Typing and the wait of 1 s are over about 1.3 s after the speech began. The first check at
    // 0.5 s falls into the wait, this one at 1.5 s comes after it.
    Wait(1);
    EXPECT_TRUE(second->isEnded);
    EXPECT_EQ(calls, 1);
}

TEST_F(Cutscene, GivesSlowReadersTimeForEachSpeech)
{
    static constexpr float typedPerSecond = 30; // as in UI/Parts/DialogBox.xml
    // The number is the count of characters a slow reader manages per second. Chinese characters
    // carry more meaning each, so their rate is lower.
    for (const auto& [language, readPerSecond] : {std::pair{"Chinese (Simplified)", 3.0f}, {"English", 10.0f}}) {
        Translation::SetLanguage(language);
        for (const Dialog* dialog : DialogTable::i->instanceList) {
            const SceneObject& cutscene = *Resources::Template("UI/Cutscenes/" + dialog->MID());
            for (const auto* speech : cutscene.GetAllBelow<UIDialogCutsceneSegment>(true)) {
                // Counts the text that the player sees, after keys and placeholders are replaced.
                // It counts characters and not bytes, because a Chinese character takes several
                // bytes in UTF-8.
                const auto length =
                    static_cast<float>(CharacterCount(UI::i->displayData.Tokenize(speech->actorSpeechKey)));
                // A speech can be read while it is typed and while it waits. With 60 English
                // characters, typing takes 2 s and reading 6 s, so `waitDuration` must be at least
                // 4 s.
                EXPECT_GE(length / typedPerSecond + speech->waitDuration, length / readPerSecond)
                    << speech->actorSpeechKey;
            }
        }
    }
}

TEST_F(Cutscene, MovesActorsToTheirPlaces)
{
    // Both entries of the first segment use the same prefab, so they must create two separate
    // actors. The first stays where it is, the second walks in for 0.1 s.
    UIDialogCutscene& story = Open(R"(
        <Object name="0"><UIDialogCutsceneSegment actorSpeechKey="A">
            <actList prefab="Cast/Aldra" flip="Horizontally" from="Left_Rear" to="Left_Rear"/>
            <actList prefab="Cast/Aldra" from="Left_Out" to="Right_Front" duration="0.1"/>
        </UIDialogCutsceneSegment></Object>
        <Object name="1"><UIDialogCutsceneSegment disableOnStart="true" actorSpeechKey="B">
            <actList prefab="Cast/Aldra" from="Right_Out" to="Right_Out"/></UIDialogCutsceneSegment></Object>)");
    const UIDialogCutsceneTemplate& box = *story.box;
    // A reference to the container's own list, so the sizes below are always current.
    const auto& actors = box.actorContainer->Children();
    // An actor stands at a place if its position, scale and transparency all match. The comparison
    // is exact, so a movement must end precisely on the pivot and not just near it.
    const auto stands = [&](const SceneObject& actor, DialogActorPosition position) {
        const SceneObject& pivot = *box.Pivot(position);
        return actor.WorldPosition() == pivot.WorldPosition() && actor.scale == pivot.scale &&
               actor.GetBelow<Texture>()->alpha == box.Alpha(position);
    };
    ASSERT_EQ(actors.size(), 2u);
    EXPECT_TRUE(stands(*actors[0], DialogActorPosition::Left_Rear));
    EXPECT_EQ(actors[0]->GetBelow<Texture>()->flip, Flip::Horizontally);
    // One frame of 0.02 s has passed since the start, so the second actor is still on its way.
    EXPECT_FALSE(stands(*actors[1], DialogActorPosition::Right_Front));
    Wait(0.1f);
    EXPECT_TRUE(stands(*actors[1], DialogActorPosition::Right_Front));
    // Starting the next segment must clear away the actors of the previous one at once, without
    // waiting for a frame.
    story.object().Child("1")->Get<UICutsceneSegment>()->Play();
    ASSERT_EQ(actors.size(), 1u);
    // A place outside the stage makes its actor fully transparent.
    EXPECT_EQ(actors[0]->GetBelow<Texture>()->alpha, 0);
}

TEST_F(Cutscene, CountsADialogWhenItEndsOrIsReplaced)
{
    // Static, because the member functions of a local struct cannot use the ordinary local
    // variables around it.
    static std::string finished;
    struct Listener : Object, ITriggerEventListener {
        Listener() { Listen("DialogFinish", {.confirm = Bind<&Listener::OnFinish>(this)}); }
        // While the event is sent, the blackboard tells which dialog is ending. The names
        // collected here show both the order and the number of the events.
        void OnFinish() { finished += Trigger::i->blackboard.exitingDialog->MID() + " "; }
    } listener;
    Trigger::Register(listener);

    Dialog& dialog = *DialogTable::i->instanceList.front();
    EXPECT_FALSE(dialog.isRead());
    UIDialogCutscene* first = dialog.Play();
    ASSERT_TRUE(first);
    EXPECT_EQ(first->dialog(), &dialog);
    FrameLoop::Step(0.02f);
    EXPECT_EQ(UIDialogCutscene::current, first);
    // Opening another cutscene ends the running dialog early. This must report and count it just
    // like a dialog that was played to its end, and remove its window.
    UIDialogCutscene& second = Open(R"(<Object name="0"><UIDialogCutsceneSegment actorSpeechKey="A"/></Object>)");
    EXPECT_EQ(finished, dialog.MID() + " ");
    EXPECT_EQ(UIDialogCutscene::current, &second);
    EXPECT_EQ(UI::Find(dialog.MID()), nullptr);

    Ref<UIDialogCutscene> again = dialog.Play();
    // The reference becomes empty when the cutscene is deleted, which ends the loop. The limit
    // keeps a dialog that never closes from hanging the test.
    for (int taps = 0; again && taps < 100; ++taps) Tap({});
    EXPECT_FALSE(again);
    EXPECT_FALSE(UIDialogCutscene::current);
    // One for the dialog that was replaced and one for the dialog that was tapped through.
    EXPECT_EQ(dialog.playCount(), 2);
    EXPECT_EQ(finished, dialog.MID() + " " + dialog.MID() + " ");
    // A lower number must not reduce the count.
    dialog.SetPlayCount(1);
    EXPECT_EQ(dialog.playCount(), 2);
}

TEST_F(Cutscene, LetsAListenerPlayTheNextDialog)
{
    static Dialog &first = *DialogTable::i->instanceList[0], &second = *DialogTable::i->instanceList[1];
    struct Listener : Object, ITriggerEventListener {
        Listener() { Listen("DialogFinish", {.confirm = Bind<&Listener::OnFinish>(this)}); }
        void OnFinish()
        {
            // The event is also sent for the second dialog. Without this condition, its end would
            // start it again.
            if (Trigger::i->blackboard.exitingDialog == &first) second.Play();
        }
    } listener;
    Trigger::Register(listener);
    first.Play();
    for (int taps = 0; !first.isRead() && taps < 50; ++taps) Tap({});
    // The second dialog was opened while the first was still closing. After this frame, the end of
    // the first must not have cleared `current`, which now belongs to the second.
    FrameLoop::Step(0.02f);
    EXPECT_EQ(first.playCount(), 1);
    ASSERT_TRUE(UIDialogCutscene::current);
    EXPECT_EQ(UIDialogCutscene::current->dialog(), &second);
}

// A slow frame may receive many taps at once.
TEST_F(Cutscene, CountsADialogEvenIfItIsSkippedWithinAFrame)
{
    const Dialog& dialog = *DialogTable::i->instanceList.front();
    const Ref<UIDialogCutscene> story = dialog.Play();
    Tap({}); // before the first speech has begun
    // The early tap must be ignored, or the player would miss the first speech.
    EXPECT_TRUE(story->object().Child("0")->Get<UICutsceneSegment>()->isPlaying);
    // No frame lies between these taps, so one step has to carry the dialog through its remaining
    // segments and close it. The count must still rise just once.
    for (int taps = 0; taps < 50; ++taps) Input::Tap(Vector2{});
    FrameLoop::Step(0.02f);
    EXPECT_FALSE(story);
    EXPECT_EQ(dialog.playCount(), 1);
}

TEST_F(Cutscene, PlaysASegmentOnceIfAnotherSegmentStartsIt)
{
    // Segment 0 starts both others from its `onPlay`. Segment 2 is inactive in the template, so
    // playing it also activates it. Two calls would mean that it had played once for each.
    const UIDialogCutscene& story = Open(R"(
        <Object name="0"><UIDialogCutsceneSegment actorSpeechKey="A" onPlay="1:UICutsceneSegment.Play, 2:UICutsceneSegment.Play"/></Object>
        <Object name="1"><UIInstantCutsceneSegment disableOnStart="true" waitDuration="0.1"/></Object>
        <Object name="2" active="false"><UIInstantCutsceneSegment onPlayEvent="CallCounter.Count"/></Object>)");
    EXPECT_EQ(calls, 1);
    // Segment 1 has `disableOnStart`, but it was told to play before its own start. It must keep
    // running and end after its 0.1 s.
    Wait(0.2f);
    EXPECT_TRUE(story.object().Child("1")->Get<UICutsceneSegment>()->isEnded);
}

TEST_F(Cutscene, TutorialWaitsForATapOnTheRealButton)
{
    SceneObject& ui = UI::i->object();
    // Two objects are called "Shop". The first has a connector but no button, so the tutorial must
    // pass over it and choose the one at (200, -300). "Bag" is a working button that the tutorial
    // does not ask for.
    SceneObject& menus = Show(R"(<Object name="Menus">
        <Object name="Shop" at="0 300" size="100 100"><BoxCollider/><UIPseudoButtonConnector/></Object>
        <Object name="Shop" at="200 -300" size="160 120"><CallCounter/><Button onClick="CallCounter.Count"/><UIPseudoButtonConnector/></Object>
        <Object name="Bag" at="-200 -300" size="160 120"><CallCounter/><Button onClick="CallCounter.Count"/></Object></Object>)");
    menus.SetParent(&ui);
    // The collider of the segment fills the screen and keeps taps away from the menus behind it.
    UIDialogCutscene& story = Open(R"(<Object name="0" size="* *"><BoxCollider/>
        <UITutorialCutsceneSegment uiName="Menus" buttonName="Shop" arrowRotation="90" waitDuration="0.1"
                                   onFinish="UIDialogCutscene.Close"/></Object>)");
    auto* segment = story.object().Child("0")->Get<UITutorialCutsceneSegment>();
    Wait(0.2f);
    ASSERT_TRUE(segment->isActivated);
    // The tutorial has no speech, so the dialog box is hidden.
    EXPECT_FALSE(story.box->isActive());
    menus.scale = {0.9f, 0.9f, 1}; // as while a window opens
    Wait(0.02f);
    // The copy of the button must follow the real one in each frame: 200 * 0.9 = 180 and -300 *
    // 0.9 = -270.
    EXPECT_EQ(segment->pseudoButton->object().WorldPosition(), (Vector3{180, -270, 0}));
    menus.scale = {1, 1, 1};
    Wait(0.02f);
    EXPECT_EQ(segment->pseudoButton->object().WorldPosition(), (Vector3{200, -300, 0}));
    EXPECT_EQ(segment->pseudoButton->object().size, (Vector2{160, 120}));
    EXPECT_NEAR(segment->pseudoButton->arrow->rotation.Angles().z, 90, 0.01f);
    // Far longer than `waitDuration`, to show that the tutorial does not end without the right
    // tap.
    Wait(5);
    Tap({-200, -300}); // another button
    Tap({});
    EXPECT_TRUE(segment->isPlaying);
    EXPECT_EQ(calls, 0);
    Tap({200, -300});
    // The cutscene has not closed yet when this second tap arrives. It must not click the button
    // again.
    Tap({200, -300});
    EXPECT_EQ(calls, 1);
    segment->Play(); // plays the tutorial again
    Tap({200, -300});
    EXPECT_EQ(calls, 2);
    // The cutscene is deleted below, so its end is checked through a `Ref`, which becomes empty,
    // and not through `story`.
    const Ref<UIDialogCutscene> open = &story;
    Wait(0.2f);
    EXPECT_FALSE(open);
}

TEST_F(Cutscene, TutorialReportsAMissingButton)
{
    // The menu exists but has no "Shop", so the search fails at the button and not at the menu.
    Show(R"(<Object name="Menus" size="100 100"><BoxCollider/></Object>)").SetParent(&UI::i->object());
    Open(R"(<Object name="0"><UITutorialCutsceneSegment uiName="Menus" buttonName="Shop"/></Object>)");
    Wait(0.2f);
    Tap({});
    // Ten frames and a tap have passed, yet each message appears once and not in every frame. The
    // assertion also protects the two accesses by index below.
    ASSERT_EQ(Log::Lines().size(), 2u);
    EXPECT_EQ(Log::Lines()[0].text, "PseudoButton Not Found: Menus, Shop");
    EXPECT_EQ(Log::Lines()[1].text, "Target Button Not Found: Menus, Shop");
}

TEST_F(Cutscene, TutorialCanPassAClickOnInEveryWay)
{
    // The segment finds no button of its own here. It just lends its `EvaluateClick`, which gets
    // the target directly.
    UIDialogCutscene& story = Open(R"(<Object name="0"><UITutorialCutsceneSegment uiName="Nowhere"/></Object>
                <Object name="Target" size="100 100"><CallCounter/><Button onClick="CallCounter.Count"/></Object>)");
    auto& segment = *story.object().Child("0")->Get<UITutorialCutsceneSegment>();
    SceneObject& target = *story.object().Child("Target");
    // Goes through the whole enum, so a method added later is tested as well. The counter is reset
    // so that each method is judged alone.
    for (const auto& method : EnumList<OnClickEmulationMethod>()) {
        calls = 0;
        segment.EvaluateClick(target, method.value);
        // Leaves time for a method that clicks in a later frame, and would also reveal a second
        // click.
        Wait(0.3f);
        EXPECT_EQ(calls, 1) << method.name;
    }
}
