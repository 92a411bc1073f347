// What the event bus costs beside plain calls, and in a busy frame.
#include "events/events.h"
#include "measure.h"

#include <memory>

namespace {
struct Listener : Object, ITriggerEventListener {
    int heard = 0;
    bool isConcerned() { return heard >= 0; }
    void Hear() { ++heard; }

    explicit Listener(const char* eventName)
    {
        Listen(eventName, {.validator = Bind<&Listener::isConcerned>(this), .confirm = Bind<&Listener::Hear>(this)});
        Trigger::i->Register(*this);
    }
};

std::vector<std::unique_ptr<Listener>> Listeners(int count, const char* eventName)
{
    std::vector<std::unique_ptr<Listener>> listeners;
    for (int i = 0; i < count; ++i) listeners.push_back(std::make_unique<Listener>(eventName));
    return listeners;
}
}

MEASURE(BusReport)
{
    SceneObject::Create("Trigger").Add<Trigger>();
    const auto listeners = Listeners(1000, "UnitDamage");
    std::vector<std::pair<std::function<bool()>, std::function<void()>>> functions;
    for (const auto& listener : listeners)
        functions.emplace_back([target = listener.get()] { return target->isConcerned(); },
                               [target = listener.get()] { target->Hear(); });
    Compare(
        "a bus report to 1,000 listeners", 2, [] { Trigger::i->Report("UnitDamage"); },
        [&] {
            for (const auto& [validator, confirm] : functions)
                if (validator()) confirm();
        });
}

MEASURE(BusFrame)
{
    SceneObject::Create("Trigger").Add<Trigger>();
    const auto onUpdate = Listeners(300, "Update");
    const auto units = Listeners(50, "UnitDamage");
    CompareWithFrame("a frame's 60 bus reports", 1, [] {
        Trigger::i->Report("Update");
        for (int i = 0; i < 59; ++i) Trigger::i->Report("UnitDamage");
    });
}

MEASURE(BusTell)
{
    SceneObject::Create("Trigger").Add<Trigger>();
    SceneObject& window = SceneObject::Create("Window");
    const auto listeners = Listeners(10, "WindowOpen");
    Compare(
        "10,000 typed reports to 10 listeners", 9,
        [&] {
            for (int i = 0; i < 10000; ++i) Events::WindowOpen.Report(&window);
        },
        [&] {
            for (int i = 0; i < 10000; ++i) {
                Trigger::i->blackboard.openingWindow = &window;
                Trigger::i->ReportSafely("WindowOpen");
            }
        });
    Compare(
        "10,000 typed reports to nobody", 9,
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
