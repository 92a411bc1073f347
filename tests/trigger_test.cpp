// Tests the event bus: which listeners receive a report, in which order, and what their handlers may do.
#include "events/events.h"

#include "diary.h"
#include "engine/frame_loop.h"
#include "engine/log.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <stdexcept>

namespace {
// Writes each call of a handler to the diary: the listener's letter, then "?" for the validator, "c" for the condition,
// "!" for confirm or "x" for abort. Then runs the test's callback.
struct Listener : Object, ITriggerEventListener {
    explicit Listener(std::string letter) : letter(std::move(letter)) {}

    TriggerRegistry& ListenTo(std::string eventName)
    {
        // This only stores a registry in the listener's list. Reports arrive after
        // Trigger::Register has passed the list to the bus.
        return Listen(std::move(eventName), {.validator = Bind<&Listener::Validate>(this),
                                             .condition = Bind<&Listener::Agree>(this),
                                             .confirm = Bind<&Listener::Confirm>(this),
                                             .abort = Bind<&Listener::Abort>(this)});
    }

    // The comma operator writes the note and runs the callback first, and only then reads the flag
    // as the result.
    bool Validate() { return Note("?", onValidate), isConcerned; }
    bool Agree() { return Note("c", {}), isAgreeing; }
    void Confirm() { Note("!", onConfirm); }
    void Abort() { Note("x", {}); }
    void Note(const char* step, const std::function<void()>& then)
    {
        // The note comes before the callback, so a handler that throws still leaves its mark in
        // the diary.
        diary += letter + step + " ";
        if (then) then();
    }

    std::string letter;
    bool isConcerned = true, isAgreeing = true;
    std::function<void()> onValidate, onConfirm;
};

struct TriggerTest : testing::Test {
    Trigger& bus = SceneObject::Create("Trigger").Add<Trigger>();
    // Listeners are held by pointers so that a test can destroy one in the middle of a report.
    std::unique_ptr<Listener> a = std::make_unique<Listener>("A"), b = std::make_unique<Listener>("B"),
                              c = std::make_unique<Listener>("C");

    void LetAllListenTo(const char* eventName)
    {
        // The order of registration, A, B, C, is the order the expected diaries rely on.
        for (auto* listener : {a.get(), b.get(), c.get()}) {
            listener->ListenTo(eventName);
            Trigger::Register(*listener);
        }
    }
};
}

TEST_F(TriggerTest, RunsValidatorsThenConditionsThenHandlers)
{
    LetAllListenTo("Knock");
    bus.Report("Knock");
    EXPECT_EQ(TakeDiary(), "A? B? C? Ac Bc Cc A! B! C! ");

    // A listener whose validator says no drops out of this report: B is asked neither for its
    // condition nor to confirm.
    b->isConcerned = false;
    bus.Report("Knock");
    EXPECT_EQ(TakeDiary(), "A? B? C? Ac Cc A! C! ");

    // The first refusal ends the questions, so C's condition isn't asked. Then the concerned
    // listeners A and C get abort instead of confirm, and B, still not concerned, gets nothing.
    a->isAgreeing = false;
    bus.Report("Knock");
    EXPECT_EQ(TakeDiary(), "A? B? C? Ac Ax Cx ");

    // With nobody concerned, neither confirm nor abort follows the validators.
    a->isConcerned = c->isConcerned = false;
    bus.Report("Knock");
    EXPECT_EQ(TakeDiary(), "A? B? C? ");

    // The listeners registered without a number, so a report of the same event with 1 passes them
    // by.
    bus.Report("Knock", 1);
    bus.Report("Ring");
    EXPECT_EQ(TakeDiary(), "");
}

TEST_F(TriggerTest, IgnoresSecondRegistrationsAndKeywords)
{
    LetAllListenTo("Knock");
    // A is already registered and must not be called twice. Removing B a second time must do
    // nothing.
    Trigger::Register(*a);
    Trigger::Unregister(*b);
    Trigger::Unregister(*b);
    c->ListenTo("None");
    c->ListenTo("all");
    c->ListenTo("");
    // C's list now holds "Knock" and three names that the bus doesn't accept as events.
    // Registering the list again must neither double "Knock" nor let the others through.
    Trigger::Register(*c);
    for (const char* eventName : {"Knock", "None", "all", ""}) bus.Report(eventName);
    EXPECT_EQ(TakeDiary(), "A? C? Ac Cc A! C! ");

    // The front registry is "Knock". Registered with 7, it is separate from the one without a
    // number, so Unregister without a number leaves it in place and the report with 7 reaches C
    // alone.
    Trigger::Register(c->triggerRegistryList.front(), 7);
    Trigger::Unregister(*c);
    bus.Report("Knock", 7);
    EXPECT_EQ(TakeDiary(), "C? Cc C! ");
}

TEST_F(TriggerTest, RegisteringWithoutABusDoesNothing)
{
    a->ListenTo("Knock");
    Destroy(bus.object());
    // The step lets the destruction take effect, so that the following calls find no bus.
    FrameLoop::Step(0.02f);
    Trigger::Register(*a);
    Trigger::Unregister(*a);
    Trigger::Register(*a);

    Trigger& next = SceneObject::Create("Trigger").Add<Trigger>();
    next.Report("Knock");
    // Nothing was saved up for a later bus: A has to register again before the new one knows it.
    EXPECT_EQ(TakeDiary(), "");
    Trigger::Register(*a);
    next.Report("Knock");
    EXPECT_EQ(TakeDiary(), "A? Ac A! ");
}

TEST_F(TriggerTest, RegistrationsChangedDuringAReportCountFromTheNextOne)
{
    LetAllListenTo("Knock");
    Listener d("D");
    d.ListenTo("Knock");
    // A's handler changes the registrations while the bus is going through them. The running
    // report keeps to the listeners it began with, so B still confirms and D hears nothing.
    a->onConfirm = [&] {
        Trigger::Unregister(*a);
        Trigger::Unregister(*b);
        Trigger::Register(d);
    };
    bus.Report("Knock");
    EXPECT_EQ(TakeDiary(), "A? B? C? Ac Bc Cc A! B! C! ");
    bus.Report("Knock");
    // The changes show now: A and B are gone, and D comes after C because it registered last.
    EXPECT_EQ(TakeDiary(), "C? D? Cc Dc C! D! ");
}

TEST_F(TriggerTest, RemainingListenersKeepTheirOrder)
{
    LetAllListenTo("Knock");
    Trigger::Unregister(*a);
    bus.Report("Knock");
    EXPECT_EQ(TakeDiary(), "B? C? Bc Cc B! C! ");
    // Registering again gives A a new place at the end, not its former one.
    Trigger::Register(*a);
    bus.Report("Knock");
    EXPECT_EQ(TakeDiary(), "B? C? A? Bc Cc Ac B! C! A! ");
}

TEST_F(TriggerTest, SkipsDestroyedListeners)
{
    LetAllListenTo("Knock");
    // A has already validated when B's validator destroys it, so "A?" is in the diary but "Ac" is
    // not.
    b->onValidate = [&] { a.reset(); };
    // B's confirm has run by then, so its loss shows only in the next report. There the handler
    // resets an empty pointer, which does nothing.
    c->onConfirm = [&] { b.reset(); };
    bus.Report("Knock");
    EXPECT_EQ(TakeDiary(), "A? B? C? Bc Cc B! C! ");
    bus.Report("Knock");
    EXPECT_EQ(TakeDiary(), "C? Cc C! ");
}

TEST_F(TriggerTest, ANestedReportRunsToItsEndFirst)
{
    LetAllListenTo("Request");
    Listener window("W");
    window.ListenTo("Done");
    Trigger::Register(window);
    int depth = 0;
    a->onConfirm = [&] { bus.Report("Done"); };
    window.onConfirm = [&] {
        // The handler reports its own event again until depth reaches 100, so a hundred reports of
        // "Done" lie inside each other.
        if (++depth < 100) bus.Report("Done");
    };
    bus.Report("Request");
    const std::string text = TakeDiary();
    // Each step takes three characters, so 39 cover thirteen: six questions, "A!" and two rounds
    // of W. B and C confirm only after the innermost W has returned.
    EXPECT_EQ(text.substr(0, 39), "A? B? C? Ac Bc Cc A! W? Wc W! W? Wc W! ");
    EXPECT_EQ(text.substr(text.size() - 9), "W! B! C! ");
    EXPECT_EQ(depth, 100);
}

TEST_F(TriggerTest, AnExceptionReachesTheReporterAndTheBusStillWorks)
{
    LetAllListenTo("Knock");
    b->onConfirm = [] { throw std::runtime_error("broken"); };
    // Report passes the exception on, and C, which comes after B, isn't called.
    EXPECT_THROW(bus.Report("Knock"), std::runtime_error);
    EXPECT_EQ(TakeDiary(), "A? B? C? Ac Bc Cc A! B! ");
    b->onConfirm = {};
    bus.Report("Knock");
    EXPECT_EQ(TakeDiary(), "A? B? C? Ac Bc Cc A! B! C! ");
}

TEST_F(TriggerTest, ReportSafelyReachesAllListenersEvenIfSomeThrow)
{
    LetAllListenTo("Tick");
    // A fails in its validator and B in its confirm. A then counts as not concerned, while B's
    // failure doesn't keep C from confirming.
    a->onValidate = b->onConfirm = [] { throw std::runtime_error("broken"); };
    bus.ReportSafely("Tick");
    bus.ReportSafely("Tick");
    EXPECT_EQ(TakeDiary(), "A? B? C? Bc Cc B! C! A? B? C? Bc Cc B! C! ");
    // Two reports with two failures each make four exceptions, but just two log lines. The
    // compared ending is the same for A and B.
    EXPECT_EQ(std::count_if(Log::Lines().begin(), Log::Lines().end(),
                            [](const LogLine& line) { return line.text.ends_with("Listener: broken"); }),
              2)
        << "each failing listener is logged once";
}

TEST_F(TriggerTest, BusEventsReachAllListenersEvenIfOneThrows)
{
    LetAllListenTo("WindowOpen");
    a->onConfirm = [] { throw std::runtime_error("broken"); };
    SceneObject& window = SceneObject::Create("Window");
    // Unlike bus.Report, this goes on after A's exception. It also puts the window on the
    // blackboard.
    Events::WindowOpen.Report(&window);
    EXPECT_EQ(TakeDiary(), "A? B? C? Ac Bc Cc A! B! C! ");
    EXPECT_EQ(bus.blackboard.openingWindow, &window);
}

TEST_F(TriggerTest, AHandlerLivesUntilItReturnsEvenIfItRemovesItself)
{
    const auto held = std::make_shared<int>(0);
    long usesDuringTheCall = 0;
    a->Listen("Tick", {.confirm = {a.get(), [&, held] {
                                       // If the bus kept no hold on the handler, this would
                                       // destroy the lambda while it runs, and the next line would
                                       // read captures that are gone.
                                       a->triggerRegistryList.clear(); // removes the running handler
                                       usesDuringTheCall = held.use_count();
                                   }}});
    Trigger::Register(*a);
    bus.Report("Tick");
    // One use is the test's own pointer, the other the copy inside the running handler. After the
    // report only the first is left.
    EXPECT_EQ(usesDuringTheCall, 2);
    EXPECT_EQ(held.use_count(), 1);
}

TEST_F(TriggerTest, MissingFieldsOfTheBlackboardAreLogged)
{
    SceneObject& window = SceneObject::Create("Window");
    bus.blackboard.openingWindow = &window;
    EXPECT_EQ(Trigger::Required(&TriggerBlackboard::openingWindow, "openingWindow"), &window);

    Destroy(window);
    FrameLoop::Step(0.02f);
    // A field whose object was destroyed reads as null and is logged like one that was never set.
    EXPECT_EQ(Trigger::Required(&TriggerBlackboard::openingWindow, "openingWindow"), nullptr);
    EXPECT_TRUE(Log::Has(LogLevel::Error, "Trigger Blackboard Field Required: openingWindow"));

    Destroy(bus.object());
    FrameLoop::Step(0.02f);
    EXPECT_EQ(Trigger::Required(&TriggerBlackboard::openingWindow, "openingWindow"), nullptr);
    EXPECT_TRUE(Log::Has(LogLevel::Error, "Trigger Not Ready"));
}

TEST_F(TriggerTest, ANestedReportChangesWhatLaterListenersRead)
{
    SceneObject &bram = SceneObject::Create("Bram"), &wren = SceneObject::Create("Wren");
    std::string noted;
    // The name is read from the blackboard at the moment of the call, not remembered from the
    // start of the report.
    const auto note = [&](const char* who) { noted += who + bus.blackboard.openingWindow->name + " "; };
    const auto openAnother = [&] {
        note("1:");
        // Only Bram leads to another report. Without this condition, the report for Wren would
        // start itself again without end.
        if (bus.blackboard.openingWindow == &bram) Events::WindowOpen.Report(&wren);
    };
    TriggerRegistry first(Events::WindowOpen, {.confirm = {&bus, openAnother}});
    TriggerRegistry second(Events::WindowOpen, {.confirm = {&bus, [&] { note("2:"); }}});
    Trigger::Register(first);
    Trigger::Register(second);
    Events::WindowOpen.Report(&bram);
    // First notes Bram and reports Wren, which both listeners note. When the outer report goes on,
    // the blackboard still holds Wren, so second never sees Bram.
    EXPECT_EQ(noted, "1:Bram 1:Wren 2:Wren 2:Wren ");
}
