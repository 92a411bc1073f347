// Tests the small behaviours of which screens are made, such as tabs, toggles and sort buttons.
#include "account/account.h"
#include "common/clock.h"
#include "common/time_controller.h"
#include "diary.h"
#include "engine/game_time.h"
#include "engine/input.h"
#include "engine/preferences.h"
#include "engine/screen.h"
#include "engine/sound.h"
#include "engine/widgets/text_input.h"
#include "events/events.h"
#include "screens/parts/account_counters.h"
#include "show.h"
#include "ui/widgets/amount_label.h"
#include "ui/widgets/button_enable_listener.h"
#include "ui/widgets/label_effect_tweens.h"
#include "ui/widgets/lifetime.h"
#include "ui/widgets/loop_value_button.h"
#include "ui/widgets/new_mark.h"
#include "ui/widgets/play_action.h"
#include "ui/widgets/root_aspect_fitter.h"
#include "ui/widgets/rotation.h"
#include "ui/widgets/selective_children.h"
#include "ui/widgets/sensitive_words.h"
#include "ui/widgets/spawn_here.h"
#include "ui/widgets/tab.h"
#include "ui/widgets/toggles.h"
#include "ui/widgets/window_resizer.h"

namespace {
// Each handler writes its name to the diary.
class Recorder : public Behaviour {
    CLASS(Recorder, Behaviour)
    HANDLERS(A, B, C)
    void A() { diary += "A"; }
    void B() { diary += "B"; }
    void C() { diary += "C"; }
};
DEFINE_CLASS(Recorder)

void Frame()
{
    // Tests that tap or change a key let one such step pass before they look at the result,
    // because input and per-frame updates are handled inside the step.
    FrameLoop::Step(0.02f);
}

// Returns "+" for each active child and "-" for each inactive one.
std::string ActiveChildren(const SceneObject& object)
{
    // The signs follow the order of the children, so the position of a sign is the index of its
    // child. isActiveSelf reads the child's own flag, so hiding the parent leaves the string as it
    // is.
    std::string states;
    for (const auto& child : object.Children()) states += child->isActiveSelf() ? '+' : '-';
    return states;
}
}

// The order matters: the sort button steps from Default to Name to Weight and then starts again at
// Default.
ENUM(FruitOrder, Default, Name, Weight)

class FruitSortButton : public UILoopValueButton<FruitOrder> {
    CLASS(FruitSortButton, UILoopValueButton<FruitOrder>)
    std::vector<FruitOrder> GetValueArray() override { return EnumValues<FruitOrder>(); }
    // This is the value that the button shows before the first click.
    FruitOrder GetDefaultValue() override { return FruitOrder::Default; }
};
DEFINE_CLASS(FruitSortButton)

class ShelfCounter : public UIStorageLevelCounter {
    CLASS(ShelfCounter, UIStorageLevelCounter)
    static inline int books = 0, room = 2;
    // The counter doesn't watch `books` and `room` itself. A change becomes visible when one of
    // these events is reported or when the widget is activated again.
    std::vector<std::string> refreshEventName() const override { return {"BookBought", "ShelfGrown"}; }
    std::string labelText() const override { return FormatText("{0}/{1}", books, room); }
    // Three is the highest level, so at room 3 the button disappears and further requests are
    // ignored.
    bool canLevelUp() const override { return room < 3; }
    // A full shelf already counts as exceeded: with 2 books and room for 2 the notice is shown.
    bool isExceeded() const override { return books >= room; }
    void RequestLevelUp() override { ++room; }
};
DEFINE_CLASS(ShelfCounter)

TEST(UIStorageLevelCounter, RefreshesOnItsEventsAndOffersLevelsUntilTheHighest)
{
    // The counter gets its refreshes through Trigger::i, so an object with a Trigger has to exist
    // before the counter is made.
    Show("<Object><Trigger/></Object>");
    SceneObject& top = Show(R"(<Object><Label text="?"/><ShelfCounter levelUpButton="Grow" exceedNotice="Full"/>
                               <Object name="Grow"/><Object name="Full"/></Object>)");
    auto* shelf = top.Get<ShelfCounter>();
    // Joins the label with the states of Grow and Full, in that order. "0/2+-" therefore means
    // that a level is on offer and that there is room left.
    const auto shown = [&] { return top.Get<Label>()->text + ActiveChildren(top); };
    const auto report = [](const char* event) {
        // LateUpdate is reported by hand straight after the event, so that a refresh which is put
        // off until then has happened before the next check.
        Trigger::i->Report(event);
        Events::LateUpdate.Report();
    };
    EXPECT_EQ(shown(), "?++"); // unchanged, because there is no account
    // The account is set after the widget has been shown, which proves that the first refresh
    // without an account leaves the label alone.
    Account::i = &CreateAsset<Account>();
    report("BookBought");
    EXPECT_EQ(shown(), "0/2+-");
    // The number changes while the widget is hidden. The event must then have no effect, and
    // activating the widget must catch up: 2 >= 2 turns the notice on, and room 2 < 3 keeps the
    // button.
    ShelfCounter::books = 2;
    top.SetActive(false);
    report("BookBought");
    EXPECT_EQ(shown(), "0/2+-");
    top.SetActive(true);
    EXPECT_EQ(shown(), "2/2++");
    shelf->OnClick_StorageLevelUpButton();
    // The first click raises room to 3, where canLevelUp() turns false. The second click must not
    // get through to RequestLevelUp(), or the text would end in 4.
    shelf->OnClick_StorageLevelUpButton();
    report("ShelfGrown");
    EXPECT_EQ(shown(), "2/3--");
    // The account is global, and the first check of this test relies on there being none, so it is
    // cleared again.
    Account::i = nullptr;
}

TEST(AmountLabel, ShowsInItsColourWhetherTheAmountSuffices)
{
    UISettings settings;
    UISettings::i = &settings;
    const auto& colors = settings.color;
    Label label;
    // Each row needs 20 and has the limit 1000. `consumable` picks the colour just while the
    // amount falls short, as the two rows with 5 show. 999 is still written out, whereas 1000
    // reaches the limit and becomes a star.
    const struct {
        int owned;
        bool consumable;
        const char* text;
        Color color;
    } cases[] = {{5, true, "5/20", colors.detailConsumable},
                 {5, false, "5/20", colors.detailUnavailable},
                 {20, false, "20/20", colors.detailAvailable},
                 {999, true, "999/20", colors.detailAvailable},
                 {1000, true, "*/20", colors.detailAvailable}};
    for (const auto& row : cases) {
        AmountLabelExtensions::SetAvailableAmountFormat(label, "{0}/{1}", row.owned, 20, "N0", 1000, row.consumable);
        EXPECT_EQ(label.text, row.text);
        EXPECT_EQ(label.color, row.color) << row.owned;
    }
    // 5400 is above the limit of 1000 but below the 8100 needed, so passing the limit isn't enough
    // for the short form. N0 gives the thousands separators.
    AmountLabelExtensions::SetAvailableAmountFormat(label, "{0}/{1}", 5400, 8100, "N0", 1000, false);
    EXPECT_EQ(label.text, "5,400/8,100") << "a star would say that it's enough";
    // Both amounts are too large for 32 bits. The given word takes the place of the star, and it
    // replaces just the owned amount: the needed one is over the limit too, yet stays a number.
    AmountLabelExtensions::SetAvailableAmountFormat(label, "{0} of {1}", std::int64_t(7'000'000'000), 6'000'000'000,
                                                    "N0", 1'000'000, "many", true);
    EXPECT_EQ(label.text, "many of 6,000,000,000");
    // `settings` lives on this function's stack, so the global pointer has to be cleared before
    // the function returns.
    UISettings::i = nullptr;
}

TEST(SensitiveWords, AreMaskedWhileThePlayerTypes)
{
    SceneObject& top = Show(R"(<Object><TextInput/><SensitiveWordInput/><Object><Label/></Object></Object>)");
    auto* input = top.Get<TextInput>();
    // A word is replaced by one star per character, not per byte: two for the Chinese word and
    // five for the English one. Both get masked although a single OnInputChange call handles one
    // word, so the input has to repeat the check until nothing is found.
    input->SetValue("你这个笨蛋, idiot!");
    EXPECT_EQ(input->Value(), "你这个**, *****!");
    input->SetValue("守火人");
    EXPECT_EQ(input->Value(), "守火人");
    EXPECT_EQ(CheckSensitiveInput::OnInputChange("idiot 笨蛋"),
              "idiot **"); // each call masks only one word
    // An empty result means that there was nothing to mask. A caller must not write it into the
    // input, which would erase harmless text.
    EXPECT_EQ(CheckSensitiveInput::OnInputChange("守火人"), "");
}

TEST(UITab, GivesTheOtherTabsTheOppositeValue)
{
    SceneObject& top = Show(R"(<Object><Recorder/>
        <Object name="A" at="-100 0" size="90 90"><UITab contentOnTrue="PageA" onValueChange="Recorder.A"/></Object>
        <Object name="B" at="0 0" size="90 90"><UITab contentOnTrue="PageB" onValueChange="Recorder.B"/></Object>
        <Object name="C" at="100 0" size="90 90"><UITab contentOnTrue="PageC" onValueChange="Recorder.C"/></Object>
        <Object name="PageA"/><Object name="PageB"/><Object name="PageC"/></Object>)");
    // The tabs are 90 wide and 100 apart, so B covers -45 to 45 and the tap at 0 reaches no other
    // tab.
    Input::Tap({0, 0});
    Frame();
    // The tapped tab runs its handler first, and then the others follow in the order of the
    // children.
    EXPECT_EQ(TakeDiary(), "BAC");
    EXPECT_EQ(ActiveChildren(top), "+++-+-"); // tabs, then pages
    // The opposite value works in both directions: switching B off switches on both A and C. The
    // tabs therefore don't guarantee that a single one is on.
    top.Child("B")->Get<UITab>()->SetValue(false);
    EXPECT_TRUE(top.Child("A")->Get<UITab>()->Value());
    EXPECT_TRUE(top.Child("C")->Get<UITab>()->Value());
}

TEST(UINewMark, ShowsWhileOneOfItsKeysIsOn)
{
    using Key = UINewMark::Key;
    SceneObject& top = Show(R"(<Object><Object><UINewMark keys="ItemUpdated, UnitUpdated"/></Object>
                                       <Object><UINewMark keys="TurretUpdated"/></Object></Object>)");
    EXPECT_EQ(ActiveChildren(top), "--");
    UINewMark::SetState(Key::ItemUpdated, true); // also reaches hidden marks
    UINewMark::SetState(Key::UnitUpdated, true);
    // UnitUpdated is still on, so the first mark has to stay visible. A mark may hide once the
    // last of its keys is off.
    UINewMark::SetState(Key::ItemUpdated, false);
    EXPECT_EQ(ActiveChildren(top), "+-");
    UINewMark::SetState(Key::UnitUpdated, false);
    EXPECT_EQ(ActiveChildren(top), "--");
    // A key that this test never set reads as off.
    EXPECT_FALSE(UINewMark::GetState(Key::ShopUpdated));
    Destroy(top);
    // The frame lets the destruction finish before the next change of state is sent to the marks.
    Frame();
    UINewMark::SetState(Key::ItemUpdated, true); // must not access the destroyed marks
}

TEST(UILoopValueButton, StepsThroughItsValuesAndShowsTheCurrentOne)
{
    SceneObject& top = Show(R"(<Object size="100 100"><Recorder/><Button/>
        <FruitSortButton context="OnClick" label="Name" labelTextFormat="Sort_{0}" labelTextModificationOption="UpperCase"
                         button="." spriteNameFormat="Order_{0}" onChangeValue="Recorder.A"/>
        <Sprite/><Object name="Name"><Label/></Object></Object>)");
    // `button="."` refers to the Button on the same object, while `label="Name"` refers to a
    // child, which is why the text and the sprite are read from different objects.
    auto* button = top.Get<FruitSortButton>();
    const auto shown = [&] { return top.Child("Name")->Get<Label>()->text + " " + top.Get<Sprite>()->sprite; };
    // The upper case applies to the value before it is put into the format, so "Sort_" keeps its
    // letters. The sprite name uses the unmodified value.
    EXPECT_EQ(shown(), "Sort_DEFAULT Order_Default");
    // The change handler already runs once when the button shows its initial value.
    EXPECT_EQ(TakeDiary(), "A");
    Input::Tap({0, 0});
    Frame();
    EXPECT_EQ(shown(), "Sort_NAME Order_Name");
    // Setting a value from code also calls the handler. With the tap before and the click after
    // it, that makes the three entries in the diary. The click moves on from Weight, the last
    // value, to Default.
    button->SetValue(FruitOrder::Weight);
    top.SendClick();
    EXPECT_EQ(button->value(), FruitOrder::Default);
    EXPECT_EQ(TakeDiary(), "AAA");

    SceneObject& sorting = Show(R"(<Object size="100 100"><Object name="Name"><Label/></Object>
        <UIRosterSortButton label="Name" labelTextFormat="Sort_{0}"/></Object>)");
    EXPECT_EQ(sorting.Child("Name")->Get<Label>()->text, "Sort_Default") << "must use the format from the template";
}

TEST(ExecuteOnMonoEvent, ExecutesOnlyAtTheMomentInItsTemplate)
{
    SceneObject& top = Show(R"(<Object><Recorder/>
        <Object name="Enable"><PlayActionOnMonoEvent context="OnEnable" onExecute="Recorder.A"/></Object>
        <Object name="Once"><PlayActionOnMonoEvent context="OnEnable" isOneShot="true" onExecute="Recorder.B"/></Object>
        <Object name="Custom"><PlayActionOnMonoEvent onExecute="Recorder.C"/></Object></Object>)");
    EXPECT_EQ(TakeDiary(), "AB");
    // Switching the objects off and on repeats OnEnable. Enable runs again, Once has used up its
    // single run, and Custom doesn't listen to this moment.
    for (const char* name : {"Enable", "Once", "Custom"}) {
        top.Child(name)->SetActive(false);
        top.Child(name)->SetActive(true);
    }
    EXPECT_EQ(TakeDiary(), "A");
    top.Child("Custom")->Get<PlayActionOnMonoEvent>()->OnCustom();
    // This call must do nothing, since the action's moment is OnEnable. A second "executed by
    // hand" would add an A to the diary.
    top.Child("Enable")->Get<PlayActionOnMonoEvent>()->OnCustom();
    EXPECT_EQ(TakeDiary(), "C");
}

namespace {
// Execute writes to the diary as well, so the test fails if a trigger event reaches it in addition
// to the routine for that event.
class Guard : public ExecuteOnMonoEvent {
    CLASS(Guard, ExecuteOnMonoEvent)
    void Execute() override { diary += "executed "; }
    void OnTriggerEnterRoutine(Collider& other) override { diary += "in " + other.object().name + " "; }
    void OnTriggerExitRoutine(Collider& other) override { diary += "out " + other.object().name + " "; }
};
DEFINE_CLASS(Guard)
}

TEST(ExecuteOnMonoEvent, CallsOnlyTheTriggerRoutineOfItsMoment)
{
    SceneObject& top = Show(R"(<Object>
        <Object><Guard context="OnTriggerEnter"/><SphereCollider radius="1" isTrigger="true"/></Object>
        <Object at="9 0"><Guard context="OnTriggerExit"/><SphereCollider radius="1" isTrigger="true"/></Object>
        <Object name="Wolf" at="30 0"><SphereCollider radius="1"/></Object></Object>)");
    // At 0 the wolf enters the first guard, which writes "in". At 9 it leaves the first and enters
    // the second, and neither reports because their moments are the other ones. At 30 it leaves
    // the second, which writes "out".
    for (const float x : {0.0f, 9.0f, 30.0f}) {
        top.Child("Wolf")->position.x = x;
        Frame();
    }
    EXPECT_EQ(TakeDiary(), "in Wolf out Wolf ");
}

TEST(ToggleTimeScale, ChangesTheSpeedOfTheBattleAndSavesTheChoice)
{
    Show("<Object><Trigger/><CLOCK/></Object>");
    // Builds the same toggle each time it is called, so a second call shows what a newly made
    // toggle takes from the saved preference.
    const auto show = [] {
        SceneObject& top = Show(R"(<Object><Toggle/><Label/>
            <ToggleTimeScale toggle="." preferenceKey="Fast" timescaleOnTrue="3" label="." format="x {0}"/></Object>)");
        return top.Get<Toggle>();
    };
    Toggle* toggle = show();
    // Showing the toggle is enough to store the preference, even before the player touches it.
    EXPECT_TRUE(Preferences::Has("Fast"));
    EXPECT_EQ(CLOCK::i->timeScale(), 1);
    EXPECT_EQ(toggle->object().Get<Label>()->text, "x 1");
    toggle->SetValue(true);
    EXPECT_EQ(CLOCK::i->timeScale(), 3);
    Destroy(toggle->object());
    // The speed goes back to 1 first, so the 3 below can come from nothing but the saved choice.
    CLOCK::i->SetTimeScale(1);
    EXPECT_TRUE(show()->Value());
    EXPECT_EQ(CLOCK::i->timeScale(), 3);
}

TEST(PlayAudioAction, PlaysASoundOrAPlaylist)
{
    auto& action = CreateAsset<PlayAudioAction>();
    action.clipName = "Coin";
    action.isOneshot = true;
    // A one-shot sound is counted but leaves the playlist alone. Without isOneshot the same
    // clipName is taken as the name of a playlist.
    action.Execute();
    EXPECT_EQ(Sound::PlayCount("Coin"), 1);
    EXPECT_EQ(Sound::Playlist(), "");
    action.clipName = "Lobby";
    action.isOneshot = false;
    action.Execute();
    EXPECT_EQ(Sound::Playlist(), "Lobby");
}

TEST(Lifetime, BehavioursDestroyHideOrKeepTheirObject)
{
    SceneObject& top = Show(R"(<Object>
        <Object name="Timed"><DestroyOnTime time="0.1"/></Object>
        <Object name="OnRequest"><DoDestroyThis duration="0.1"/></Object>
        <Object name="Hidden"><DisableOnAwake/></Object>
        <Object name="Permanent"><DontDestroyThis/></Object></Object>)");
    // DisableOnAwake has already acted when Show returns, with no frame in between.
    EXPECT_EQ(ActiveChildren(top), "++-+");
    FrameLoop::Steps(6);
    // The string is one sign shorter because Timed is gone. OnRequest has an equal duration but
    // survives, since its time starts with DestroyLater.
    EXPECT_EQ(ActiveChildren(top), "+-+");
    top.Child("OnRequest")->Get<DoDestroyThis>()->DestroyLater();
    FrameLoop::Steps(3);
    EXPECT_TRUE(top.Child("OnRequest"));
    FrameLoop::Steps(4);
    EXPECT_FALSE(top.Child("OnRequest"));
    EXPECT_TRUE(top.Child("Permanent")->isPermanent);
}

TEST(UISpawnHere, ArrangesItsCopiesInTheGrid)
{
    SceneObject& top = Show(R"(<Object><Grid cell="100 100"/>
        <Object name="0"><UISpawnHere prefab="Row" parent="/" count="2" context="OnStart"/></Object>
        <Object name="Row" at="7 7"/></Object>)");
    // The four children are the spawner, the template and its two copies. The test stops here if
    // the number differs, because the next lines read index 3.
    ASSERT_EQ(top.Children().size(), 4u);
    EXPECT_EQ(top.Children()[3]->name, "Row");
    // The last copy is in the fourth cell, and 3 * 100 is 300. The grid overrides the position 7
    // that the copy has from its template.
    EXPECT_EQ(top.Children()[3]->position.x, 300);
}

TEST(UIToggleByEvent, ReactsToItsEventsWhileHidden)
{
    SceneObject::Create("Bus").Add<Trigger>();
    SceneObject& top = Show(
        R"(<Object><Object><UIToggleByEvent activateEventName="DayBegins" deactivateEventName="DayEnds"/></Object></Object>)");
    EXPECT_EQ(ActiveChildren(top), "-");
    // The object is inactive at this point, so its subscription must not depend on being enabled.
    // Otherwise nothing could ever show it again.
    Trigger::i->Report("DayBegins");
    EXPECT_EQ(ActiveChildren(top), "+");
    Trigger::i->Report("DayEnds");
    EXPECT_EQ(ActiveChildren(top), "-");
}

TEST(UIToggleThis, RunsItsHandlersWhenItStartsShowsOrHides)
{
    SceneObject& top = Show(R"(<Object><Recorder/><Object>
        <UIToggleThis disableOnStart="true" onStart="Recorder.A" onEnable="Recorder.B" onDisable="Recorder.C"/></Object></Object>)");
    // The start handler runs before the object hides itself, and the enable handler isn't called
    // for this first start.
    EXPECT_EQ(TakeDiary(), "AC");
    auto* toggle = top.Children()[0]->Get<UIToggleThis>();
    toggle->Enable();
    toggle->Disable();
    EXPECT_EQ(TakeDiary(), "BCC");
}

TEST(UIExToggle, ShowsAndChangesItsPreference)
{
    SceneObject& top = Show(R"(<Object size="100 100"><Toggle/><UIExToggle toggleableData="Toggles/Music"/></Object>)");
    auto* toggle = top.Get<Toggle>();
    EXPECT_TRUE(toggle->Value());
    // The first tap turns the preference off and the second turns it on again, so it ends as it
    // began. The stored value is compared too, since the toggle could change without it.
    for (const bool expected : {false, true}) {
        Input::Tap({0, 0});
        Frame();
        EXPECT_EQ(toggle->Value(), expected);
        EXPECT_EQ(top.Get<UIExToggle>()->toggleableData->Get(), expected);
    }
}

TEST(SelectiveChildren, ShowsOneChildEvenIfTheIndexIsOutOfRange)
{
    SceneObject& top = Show(R"(<Object><UISelectiveChildren children="A, B, C" initialIndex="1"/>
        <Object name="A"/><Object name="B"/><Object name="C"/></Object>)");
    EXPECT_EQ(ActiveChildren(top), "-+-");
    auto* pages = top.Get<UISelectiveChildren>();
    // Indexes start at 0 and are limited to the existing children: 7 becomes 2, which is C, and -3
    // becomes 0, which is A.
    pages->SetIndex(7);
    EXPECT_EQ(ActiveChildren(top), "--+");
    pages->SetIndex(-3);
    EXPECT_EQ(ActiveChildren(top), "+--");
}

TEST(LabelEffectTweens, ReachTheirEndValueImmediatelyOrOverTime)
{
    SceneObject& top = Show(R"(<Object><Label effect="Outline" effectColor="000000" effectDistance="2 2"/></Object>)");
    auto* label = top.Get<Label>();
    // With a duration of 0 the end value is set inside Begin, and the tween is switched off
    // without waiting for a frame.
    auto& color = TweenLabelEffectColor::Begin(top, 0, {1, 0, 0, 1});
    EXPECT_EQ(label->effectColor, (Color{1, 0, 0, 1}));
    EXPECT_FALSE(color.isEnabled());
    TweenLabelEffectDistance::Begin(top, 0.1f, {6, 4});
    // Half of the 0.1 seconds have passed, so x is halfway from 2 to 6, which is 4.
    FrameLoop::Step(0.05f);
    EXPECT_FLOAT_EQ(label->effectDistance.x, 4);
    FrameLoop::Step(0.05f);
    EXPECT_EQ(label->effectDistance, (Vector2{6, 4}));
}

TEST(SteppedRotation, TurnsByOneStepAtATime)
{
    SceneObject& top = Show(R"(<Object><SteppedRotation rotation="0 0 -30" dim="0.09"/></Object>)");
    FrameLoop::Steps(4);
    EXPECT_EQ(top.rotation, Quaternion{});
    FrameLoop::Step(0.02f); // the 0.09 seconds of `dim` are over, so the object turns
    // Angles are read as positive values, so a turn by -30 degrees appears as 330.
    EXPECT_NEAR(top.rotation.Angles().z, 330, 0.01f);
    // A second turn would give 300. It must not come yet, which shows that the object turns in
    // steps and not in every frame.
    FrameLoop::Steps(5);
    EXPECT_NEAR(top.rotation.Angles().z, 330, 0.01f);
}

TEST(UIWindowResizer, FitsWindowsIntoTheScreen)
{
    Screen::testSize = {540, 960};
    SceneObject& top =
        Show(R"(<Object><ScreenRoot/><RootAspectFitter/><Object><Widget/><UIWindowResizer/></Object></Object>)");
    EXPECT_EQ(top.Children()[0]->Get<Widget>()->ScreenRect(), Screen::area);
    UIWindowResizer::ResizeTest(30, 20);
    // 540 pixels are shown as 1080 units, so margins of 30 and 20 pixels become 60 and 40 units.
    // The window then reaches from -920 to 900 in place of -960 to 960.
    EXPECT_EQ(top.Children()[0]->Get<Widget>()->ScreenRect(), (Rect{-540, -920, 1080, 1820}));
    EXPECT_TRUE(top.Get<ScreenRoot>()->fitHeight);
    Screen::testSize = {1920, 1080};
    // The fitter notices the new screen size during a frame. The screen is now wider than it is
    // high, so the fit changes from height to width.
    Frame();
    EXPECT_TRUE(top.Get<ScreenRoot>()->fitWidth);
    EXPECT_FALSE(top.Get<ScreenRoot>()->fitHeight);
}

TEST(ButtonEnableListener, EnablesItsButtonAfterTheCountdownWhileUsesAreLeftToday)
{
    Show(R"(<Object><TimeController><countdowns key="SummonHeroCD" allSeconds="60"/>
                                    <intDailyRefreshes key="FreeGem" refreshValue="1"/></TimeController></Object>)");
    SceneObject& top =
        Show(R"(<Object><Button/><ButtonEnableListener daily="FreeGem" count="SummonHeroCD"/></Object>)");
    // A frame has to pass before the button is read, because the listener updates it there and not
    // at the moment when a counter changes.
    const auto isEnabled = [&] {
        Frame();
        return top.Get<Button>()->isEnabled();
    };
    // A countdown that was never started counts as finished, and the daily counter begins with one
    // use.
    EXPECT_TRUE(isEnabled());
    TimeController::StartCountdown(TimeCtrlKey::SummonHeroCD);
    EXPECT_FALSE(isEnabled());
    // Ends the countdown at once, so the test needn't wait for its 60 seconds.
    TimeController::GetCountdown(TimeCtrlKey::SummonHeroCD).Set(0);
    EXPECT_TRUE(isEnabled());
    // The countdown is over, but no use is left. Both conditions must hold for the button to be
    // enabled.
    TimeController::GetIntDailyRefresh(TimeCtrlKey::FreeGem).Set(0);
    EXPECT_FALSE(isEnabled());
}
