// Compares the event bus with plain function calls, and measures it in a busy frame.
#include "benchmark.h"
#include "events/events.h"

#include <memory>

namespace {
struct Listener : Object, ITriggerEventListener {
    int received = 0;
    // Reads the counter, which starts at 0 and is only raised by Receive(), so a listener doesn't
    // drop out while it is measured.
    bool isConcerned() { return received >= 0; }
    void Receive() { ++received; }

    explicit Listener(const char* eventName)
    {
        Listen(eventName, {.validator = Bind<&Listener::isConcerned>(this), .confirm = Bind<&Listener::Receive>(this)});
        Trigger::Register(*this);
    }
};

// Each listener binds its own address, so it lives on the heap, where it stays put while the
// vector grows. The caller must keep the vector until the measurement is over.
std::vector<std::unique_ptr<Listener>> Listeners(int count, const char* eventName)
{
    std::vector<std::unique_ptr<Listener>> listeners;
    for (int i = 0; i < count; ++i) listeners.push_back(std::make_unique<Listener>(eventName));
    return listeners;
}
}

BENCHMARK(BusReport)
{
    SceneObject::Create("Trigger").Add<Trigger>();
    const auto listeners = Listeners(1000, "UnitDamage");
    // The minimal version makes the same 1,000 checks and 1,000 calls, through one pair of
    // functions for each listener.
    std::vector<std::pair<std::function<bool()>, std::function<void()>>> functions;
    for (const auto& listener : listeners)
        functions.emplace_back([target = listener.get()] { return target->isConcerned(); },
                               [target = listener.get()] { target->Receive(); });
    Compare(
        "an event with 1,000 listeners", 2, [] { Trigger::i->Report("UnitDamage"); },
        [&] {
            for (const auto& [validator, confirm] : functions)
                if (validator()) confirm();
        });
}

BENCHMARK(BusFrame)
{
    SceneObject::Create("Trigger").Add<Trigger>();
    const auto onUpdate = Listeners(300, "Update");
    const auto units = Listeners(50, "UnitDamage");
    CompareWithFrame("60 events in a frame", 1, [] {
        Trigger::i->Report("Update");
        // Together with "Update" these are 60 events. They address 300 + 59 * 50 = 3,250
        // listeners, within 1 % of a frame, which is 0.25 ms.
        for (int i = 0; i < 59; ++i) Trigger::i->Report("UnitDamage");
    });
}

BENCHMARK(TypedBusReport)
{
    SceneObject::Create("Trigger").Add<Trigger>();
    SceneObject& window = SceneObject::Create("Window");
    const auto listeners = Listeners(10, "WindowOpen");
    Compare(
        "10,000 typed events with 10 listeners", 9,
        [&] {
            for (int i = 0; i < 10000; ++i) Events::WindowOpen.Report(&window);
        },
        [&] {
            for (int i = 0; i < 10000; ++i) {
                // By hand, the window is put on the blackboard before the report, so that
                // listeners could find it there.
                Trigger::i->blackboard.openingWindow = &window;
                Trigger::i->ReportSafely("WindowOpen");
            }
        });
    // Nobody listens to this event here, so what remains is the fixed cost of a report.
    Compare(
        "10,000 typed events without listeners", 9,
        [&] {
            for (int i = 0; i < 10000; ++i) Events::WindowClose.Report(&window);
        },
        [&] {
            for (int i = 0; i < 10000; ++i) {
                Trigger::i->blackboard.closingWindow = &window;
                Trigger::i->ReportSafely("WindowClose");
            }
        });
}
