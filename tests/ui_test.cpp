// Tests how screens open and close, and what windows, confirms, cutscenes and notices do.
#include "common/app_preferences.h"
#include "common/clock.h"
#include "common/translation.h"
#include "core/job.h"
#include "core/mask_state.h"
#include "diary.h"
#include "engine/box_collider.h"
#include "engine/input.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "engine/screen.h"
#include "engine/widgets/label.h"
#include "started_game.h"
#include "ui/developers_only.h"
#include "ui/notice_place.h"
#include "ui/ui_cancelable.h"
#include "ui/ui_default_confirm.h"
#include "ui/ui_notice.h"

namespace {
// Starts the game before each test, opens screens through UI or builds them by hand, and compares
// their state after stepping the frame loop. Steps matter because destroyed objects vanish, and
// many effects arrive, only with a later frame. WindowObserver writes the window events and clicks
// it receives into the diary, which a test reads with TakeDiary. State such as the pause, the
// effect count and the running mask is shared by the whole game, so tests watch it change rather
// than look at one screen alone.
class WindowObserver : public Behaviour, public ITriggerEventListener {
    CLASS(WindowObserver, Behaviour)
    void OnWake() override
    {
        // The lambda copies the pointer, which stays valid after the loop because it points to a
        // literal.
        for (const char* eventName : {"WindowLoad", "WindowOpen", "WindowClose"})
            Listen(eventName, {.confirm = {this, [eventName] { diary += std::string(eventName) + " "; }}});
        Trigger::Register(*this);
    }
    void OnDestroy() override { Trigger::Unregister(*this); }
    void OnClick() override { diary += "click"; }
};
DEFINE_CLASS(WindowObserver)

class WindowWithTabs : public UIWindow {
    // The using line below lets the test call the inherited CloseTabs directly.
    CLASS(WindowWithTabs, UIWindow)
    using UIWindow::CloseTabs;
};
DEFINE_CLASS(WindowWithTabs)

void PressBackKey()
{
    Input::PressKey(Input::backKey);
    FrameLoop::Steps(2);
}

int CountBelow(const SceneObject& object, const std::string& name)
{
    // Counts direct children only, which is where UI puts the screens it opens.
    return static_cast<int>(std::count_if(object.Children().begin(), object.Children().end(),
                                          [&](const auto& child) { return child->name == name; }));
}

class UITest : public testing::Test {
    void SetUp() override { StartGame(); }
};
}

TEST_F(UITest, OpensEachScreenOnceButANewMaskEachTime)
{
    SceneObject& ui = UI::i->object();
    SceneObject* popup = UI::OpenUI("Popups", "UILoginPopup");
    ASSERT_TRUE(popup);
    EXPECT_EQ(UI::OpenUI("Popups", "UILoginPopup"), popup);
    // CloseUI leaves a hidden screen alone, so the same object can come back.
    popup->SetActive(false);
    UI::CloseUI("UILoginPopup");
    FrameLoop::Step(0.02f);
    EXPECT_EQ(UI::OpenUI("Popups", "UILoginPopup"), popup) << "a hidden screen isn't destroyed, and shows again";
    EXPECT_TRUE(popup->isActive());

    // A visible screen counts as closed right away, even before its object is gone. Opening it in
    // the same frame must therefore create a new one, not return the dying one.
    UI::CloseUI("UILoginPopup");
    SceneObject* next = UI::OpenUI("Popups", "UILoginPopup");
    EXPECT_TRUE(next && next != popup) << "closed and opened again in one frame";
    popup = next;
    popup->SetActive(false);
    // DisposeUI, unlike CloseUI, also destroys a hidden screen.
    UI::DisposeUI("UILoginPopup");
    FrameLoop::Step(0.02f);
    EXPECT_FALSE(UI::Find("UILoginPopup"));

    UI::OpenUI("Masks", "UIFadeMask");
    UI::OpenUI("Masks", "UIFadeMask");
    EXPECT_EQ(CountBelow(ui, "UIFadeMask"), 2);

    EXPECT_FALSE(UI::OpenUI("Popups", "NoSuchPopup"));
    EXPECT_EQ(Log::Lines().back().text, "Screen Not Found: UI/Popups/NoSuchPopup");
    // The directory's name must match in upper and lower case too. Both failures return null and
    // leave a log line.
    EXPECT_FALSE(UI::OpenUI("popups", "UILoginPopup"));
    EXPECT_EQ(Log::Lines().back().text, "UI Directory Not Found: popups");
}

TEST_F(UITest, ClearingKeepsTheRunningMask)
{
    Job::i->isComplete = false;
    UI::OpenUI("Masks", "UIFadeMask");
    UI::OpenUI("Popups", "UILoginPopup");
    FrameLoop::Steps(2);
    // Clear is a coroutine that works across frames, so the result is checked after two more
    // steps.
    FrameLoop::StartCoroutine(UI::Clear());
    FrameLoop::Steps(2);
    // The list is emptied completely, yet the mask's object stays below UI and goes on running.
    EXPECT_TRUE(UI::i->goList.empty());
    EXPECT_TRUE(UIMask::isRunning);
    EXPECT_EQ(CountBelow(UI::i->object(), "UIFadeMask"), 1);
}

TEST_F(UITest, TheBackKeyCancelsTheNewestScreen)
{
    Screen::OpenHeadless();
    SceneObject& a = SceneObject::Create("A");
    a.Add<WindowObserver>();
    // A brings its own onCancel. B, added later and therefore asked first, has none and gets a
    // click.
    a.Add<UICancelable>().onCancel.Add({&a, [] { diary += "A"; }});
    SceneObject& b = SceneObject::Create("B");
    b.Add<WindowObserver>();
    b.Add<UICancelable>();
    PressBackKey();
    EXPECT_EQ(TakeDiary(), "") << "there is no account yet";
    EnterTheLobby();
    Account::i->boolData.Set(Account::KEY_BOOL_TUTORIAL_COMPLETED, false);
    PressBackKey();
    EXPECT_EQ(TakeDiary(), "") << "the tutorial isn't completed";
    Account::i->boolData.Set(Account::KEY_BOOL_TUTORIAL_COMPLETED, true);
    PressBackKey();
    EXPECT_EQ(TakeDiary(), "click") << "a screen without onCancel is clicked instead";
    // B is still open and has used up its cancel. The press ends there and doesn't go on to A.
    PressBackKey();
    EXPECT_EQ(TakeDiary(), "") << "a screen that stays open is cancelled only once";
    b.SetActive(false);
    PressBackKey();
    EXPECT_EQ(TakeDiary(), "A");
    a.SetActive(false);
    // With isStep, a screen that stays open takes the key again and again, as one that goes back
    // step by step needs.
    b.Get<UICancelable>()->isStep = true;
    b.SetActive(true);
    PressBackKey();
    PressBackKey();
    EXPECT_EQ(TakeDiary(), "clickclick") << "with isStep, each press counts";
    b.SetActive(false);

    // Puts a square into the middle of the screen, above all others.
    auto cover = [depth = 5]() mutable -> SceneObject& {
        SceneObject& square = SceneObject::Create("Square", &UI::i->object());
        square.size = {900, 900};
        // The lambda keeps its own depth between calls: the first square gets 6, the second 7 and
        // so covers it.
        square.Add<Panel>().depth = ++depth;
        square.Add<BoxCollider>();
        return square;
    };
    SceneObject& button = cover();
    button.Add<WindowObserver>();
    // Without isStep the second press would be ignored anyway, and the last check would prove
    // nothing about covering.
    button.Add<UICancelable>().isStep = true;
    PressBackKey();
    EXPECT_EQ(TakeDiary(), "click");
    cover();
    PressBackKey();
    EXPECT_EQ(TakeDiary(), "") << "the player can't tap a covered button, either";
}

TEST_F(UITest, AWindowClosesItsOpenTabs)
{
    std::vector<Ref<UIObject>> tabs;
    for (int i = 0; i < 3; ++i) tabs.emplace_back(&SceneObject::Create("Tab").Add<UIContext>());
    // The middle reference now points to a destroyed object, as when a tab was closed by other
    // means.
    Destroy(tabs[1]->object());
    FrameLoop::Step(0.02f);
    WindowWithTabs::CloseTabs(tabs);
    // CloseTabs removes the dead entry from the list and closes the two others, whose objects
    // vanish with the next frame.
    EXPECT_EQ(tabs.size(), 2u);
    FrameLoop::Step(0.02f);
    EXPECT_FALSE(SceneObject::Find("Tab"));
}

TEST_F(UITest, WindowsReportWhenTheyOpenAndClose)
{
    EnterTheLobby();
    // The observer has to exist before the window opens, or it would miss the first events.
    SceneObject::Create("Listener").Add<WindowObserver>();
    SceneObject* window = UI::OpenUI("Windows", "UISettingsWindow");
    FrameLoop::Steps(2);
    EXPECT_EQ(TakeDiary(), "WindowLoad WindowOpen ");
    EXPECT_EQ(Trigger::i->blackboard.openingWindow, window);
    // Hiding and showing report at once, without a step in between. The window isn't loaded again,
    // so "WindowLoad" doesn't come a second time.
    window->SetActive(false);
    window->SetActive(true);
    EXPECT_EQ(TakeDiary(), "WindowClose WindowOpen ");
}

TEST_F(UITest, AConfirmPausesTheBattleAndAnswersOnce)
{
    int answers = 0;
    // The answer is bound to UI and not to the confirm, which is closing when the answer is given.
    const Callback<void()> answer(UI::i.Get(), [&] { ++answers; });
    const auto ask = [&] {
        auto* confirm = UI::Open<UIDefaultConfirm>("Confirms");
        confirm->Initialize("?", "", answer);
        return confirm;
    };
    const auto isPaused = [] { return CLOCK::i->globalClock->paused; };
    UIDefaultConfirm* confirm = ask();
    FrameLoop::Steps(2);
    EXPECT_TRUE(isPaused());
    confirm->OnClick_YES();
    // The second click comes before a frame has passed, while the confirm's object still exists.
    // It must not answer again.
    confirm->OnClick_YES();
    FrameLoop::Steps(2);
    EXPECT_EQ(answers, 1);
    EXPECT_FALSE(isPaused());
    confirm = ask();
    FrameLoop::Steps(2);
    confirm->OnClick_NO();
    FrameLoop::Steps(2);
    // NO closes the question and lets the battle go on without calling the answer, so the count
    // stays 1.
    EXPECT_EQ(answers, 1);
    EXPECT_FALSE(UI::Find("UIDefaultConfirm"));

    // If two confirms are open, the battle continues only when both have closed.
    SceneObject& other = SceneObject::Create("Other");
    // This second confirm keeps the pause while the first one closes. Hiding it is enough to end
    // the pause, even without a step.
    other.Add<UIConfirm>();
    confirm = ask();
    FrameLoop::Steps(2);
    confirm->OnClick_NO();
    FrameLoop::Steps(2);
    EXPECT_TRUE(isPaused());
    other.SetActive(false);
    EXPECT_FALSE(isPaused());

    // The answer to one question may open the next.
    const Callback<void()> askOn(UI::i.Get(), [&] { ask(); });
    // YES opens a confirm of the same name while the first is closing. The new one must survive
    // the closing, and the battle must stay paused.
    UI::Open<UIDefaultConfirm>("Confirms")->Initialize("1", "", askOn);
    FrameLoop::Step(0.02f);
    UI::Find("UIDefaultConfirm")->Get<UIDefaultConfirm>()->OnClick_YES();
    FrameLoop::Steps(2);
    ASSERT_TRUE(UI::Find("UIDefaultConfirm"));
    EXPECT_TRUE(isPaused());
    UI::Find("UIDefaultConfirm")->Get<UIDefaultConfirm>()->OnClick_YES();
    // One answer came from the first question and one from this last one. The question "1" in
    // between called askOn instead.
    EXPECT_EQ(answers, 2);
}

TEST_F(UITest, EachVisibleCutsceneStopsEffects)
{
    const auto count = [] { return CLOCK::i->stopEffectAgentCount.value(); };
    // The checks compare with this number, so they don't depend on what the started game already
    // counts.
    const int before = count();
    SceneObject &first = SceneObject::Create("First"), &second = SceneObject::Create("Second");
    for (SceneObject* object : {&first, &second}) object->Add<UICreditCutscene>();
    FrameLoop::Step(0.02f);
    EXPECT_EQ(count(), before + 2);
    first.SetActive(false);
    EXPECT_EQ(count(), before + 1);
    // Destroying a visible cutscene must take back its count just as hiding does, or effects would
    // stay stopped.
    Destroy(second);
    FrameLoop::Step(0.02f);
    EXPECT_EQ(count(), before);
}

TEST_F(UITest, NoticesWaitForEachOther)
{
    // Gives the text only while a notice is visible, so a hidden one with an old text reads as
    // empty.
    const auto shown = [] {
        const auto* notice = UIDefaultNotice::i();
        return notice && notice->object().isActive() ? notice->message->text : "";
    };
    // With true, a notice waits its turn: "1" shows, "2" and "3" queue up.
    for (const char* text : {"1", "2", "3"}) UIDefaultNotice::Play(true, {text});
    FrameLoop::Step(0.02f);
    EXPECT_EQ(shown(), "1");
    // This replaces "1" at once, but the queue behind it is kept.
    UIDefaultNotice::Play({"now", "Common", "UI_Star"});
    EXPECT_EQ(shown(), " now") << "this one doesn't wait; the blank leaves room for the icon";
    std::string all;
    for (int frame = 0; frame < 600; ++frame) {
        FrameLoop::Step(0.02f);
        // The same text is seen in many frames, so it is added only if the collected text doesn't
        // end with it. 600 steps, 12 seconds, give " now", then "2", then "3".
        if (!shown().empty() && !all.ends_with(shown())) all += shown();
    }
    EXPECT_EQ(all, " now23") << "the template's tween ends each message";
    EXPECT_EQ(shown(), "");

    UIDefaultNotice::Play({"lost"});
    // The notice is destroyed before its tween could report an end. The queue must not go on
    // waiting for that end.
    Destroy(UIDefaultNotice::i()->object());
    UIDefaultNotice::Play(true, {"waits"});
    FrameLoop::Steps(2);
    EXPECT_EQ(shown(), "waits") << "a destroyed notice doesn't block the next";

    MaskState::isRunning = true;
    // The current notice ends first, so that only the mask can hold back the next one.
    UIDefaultNotice::i()->EndPlay();
    UIDefaultNotice::Play(true, {"behind a mask"});
    FrameLoop::Steps(2);
    EXPECT_EQ(shown(), "") << "the mask would hide it";
    MaskState::isRunning = false;
    FrameLoop::Steps(2);
    EXPECT_EQ(shown(), "behind a mask");
}

TEST_F(UITest, ANoticeShowsAtLeastAsLongAsItsTemplateSays)
{
    // New notices are copied from this template, so the change reaches those created below.
    const_cast<SceneObject&>(*Resources::Template("UI/Notices/UIDefaultNotice")).Get<TweenAlpha>()->delay = 5;
    // Five letters keep the template's delay of 5, while 200 letters raise it to 10. The last pair
    // repeats the first to show that a long delay isn't carried over to a short message.
    for (const auto& [length, delay] : {std::pair{5, 5.0f}, {200, 10.0f}, {5, 5.0f}}) {
        UIDefaultNotice::Play({std::string(length, 'x')});
        EXPECT_EQ(UIDefaultNotice::i()->object().Get<TweenAlpha>()->delay, delay) << length;
    }
}

TEST_F(UITest, ANoticeShowsWhereTheScreenLeavesRoom)
{
    UIDefaultNotice::Play({"Common_Yes"});
    const SceneObject& line = *UIDefaultNotice::i()->message->object().Parent();
    // This is a copy, needed at the end because the line itself moves to the strip.
    const Vector3 own = line.position;
    // The margin between the line and its words must stay the same when the line takes the strip's
    // width.
    const float sides = line.size.x - UIDefaultNotice::i()->message->object().size.x;
    SceneObject& place = SceneObject::Create("Strip", &UI::i->object());
    place.position = {0, 900, 0};
    place.size = {1000, 66};
    place.Add<NoticePlace>();
    // The line follows the strip from the next frame on, in both position and size.
    FrameLoop::Step(0.02f);
    EXPECT_EQ(line.position, place.position);
    EXPECT_EQ(line.size, place.size);
    EXPECT_EQ(line.size.x - UIDefaultNotice::i()->message->object().size.x, sides);

    // Both a low and a high strip are tried, as the icon has to fit into either.
    for (const float height : {66.0f, 118.0f}) {
        place.size.y = height;
        UIDefaultNotice::Play({"Common_Yes", "Units", "Ignar"});
        FrameLoop::Step(0.02f);
        const SceneObject &words = UIDefaultNotice::i()->message->object(),
                          &sign = UIDefaultNotice::i()->icon->object();
        // Positions are centres here: the icon's right edge, its centre plus half its scaled
        // width, must lie left of the words' left edge.
        EXPECT_LT(sign.position.x + sign.size.x * sign.scale.x / 2, words.position.x - words.size.x / 2)
            << "the icon covers the first word";
        EXPECT_LT(sign.size.y * sign.scale.y, height);
    }
    // Once no place is offered, the line returns to where its template put it.
    place.SetActive(false);
    FrameLoop::Step(0.02f);
    EXPECT_EQ(line.position, own);
}

TEST_F(UITest, APlayersBuildHasNoButtonsForDevelopers)
{
    EnterTheLobby();
    const auto count = [](const char* path) {
        SceneObject& screen = *UI::Open(*Resources::Template(path));
        // The labels are read before any frame has passed, so a button hidden one frame late would
        // be counted.
        const auto labels = screen.GetAllBelow<Label>(true);
        const auto found = std::count_if(labels.begin(), labels.end(), [](const Label* label) {
            return label->term.starts_with("Debug_") && label->object().isActive();
        });
        // The screen is removed so that the next count starts with a fresh one. The result is a
        // number and doesn't refer to its labels.
        Destroy(screen);
        FrameLoop::Step(0.02f);
        return found;
    };
    DevelopersOnly::isPlayersBuild = false;
    for (const char* path : {"UI/Windows/UIAccountWindow", "UI/Tabs/UIInventoryAssetTab", "UI/Tabs/UIShopPremiumTab",
                             "UI/Popups/UIAssetDetailPopup", "UI/Windows/UIAchievementWindow"}) {
        AppPreferences::SetDebugMode(false);
        EXPECT_EQ(count(path), 0) << path << " shows developers' buttons in its first frame";
        AppPreferences::SetDebugMode(true);
        // This proves that the screen has such buttons at all. Otherwise the zeros around it would
        // mean nothing.
        EXPECT_GT(count(path), 0) << path;
        // Debug mode stays on here, so the zero comes from the players' build alone. The flag is
        // taken back afterwards, because the next path starts as a developers' build.
        DevelopersOnly::isPlayersBuild = true;
        EXPECT_EQ(count(path), 0) << path;
        DevelopersOnly::isPlayersBuild = false;
    }
}
