// Tests boosters and regeneration: they report only real changes, and copies are independent.
#include "units/regeneration.h"
#include "units/value_boosters.h"

#include <gtest/gtest.h>

namespace {
// One template fits events of different types: it ignores what changed and just counts the
// reports.
struct Counter : Object {
    int count = 0;
    template <class Changed>
    void Count(Changed&)
    {
        ++count;
    }
};
}

TEST(ValueBoosters, ReportEachValueThatChanged)
{
    Counter counter;
    ConditionalValueBooster critical(0.1f, 0.5f, 0);
    critical.onChange.Add(Bind<&Counter::Count<ConditionalValueBooster>>(&counter));
    // The first value stays at 0.1 and the other two differ, so there are two reports and not one
    // for each argument.
    critical.Reset(0.1f, 0.6f, 3);
    EXPECT_EQ(counter.count, 2);

    ContextualValueBooster boost;
    boost.onChange.Add(Bind<&Counter::Count<ContextualValueBooster>>(&counter));
    // Resetting to equal values is silent, and so is the second Set. Only the first 0.2 adds to
    // the count, which makes 3.
    boost.Reset(ContextualValueBooster::Values{});
    boost.Set(ContextualFactor::fire, 0.2f);
    boost.Set(ContextualFactor::fire, 0.2f);
    EXPECT_EQ(counter.count, 3);

    Regeneration regeneration;
    regeneration.hit.onChange.Add(Bind<&Counter::Count<Regeneration::Data>>(&counter));
    Regeneration source;
    source.Reset({1, 2}, {0, 5}, {3, 4}, {2, 5});
    // An assignment copies the values but keeps the listeners of the target. The first reports hit
    // once, and the second changes nothing.
    regeneration = source;
    regeneration = source;
    EXPECT_EQ(counter.count, 4);
    EXPECT_EQ(regeneration.kill.factor(), 3);
    EXPECT_EQ(regeneration.skillHit.bonus(), 5);
}

TEST(ValueBoosters, AreClampedWhenReadAndCopiesKeepTheResult)
{
    const Object owner;
    float limit = 0.5f;
    // The clamp reads limit by reference at each access, while the booster keeps the raw 0.9. So
    // raising the limit to 0.7 shows at once, but the copy has stored the result 0.5.
    ContextualValueBooster resistance({&owner, [&](float value) { return std::min(value, limit); }});
    resistance.Set(ContextualFactor::all, 0.9f);
    resistance.Set(ContextualFactor::boss, 0.3f);
    const ContextualValueBooster copy = resistance;
    limit = 0.7f;
    EXPECT_EQ(resistance[ContextualFactor::all], 0.7f);
    EXPECT_EQ(copy[ContextualFactor::all], 0.5f);
    EXPECT_EQ(copy[ContextualFactor::boss], 0.3f);

    const ContextualValueBooster::Clamp none{&owner, [](float) { return 0.0f; }};
    resistance.AddClamp(none);
    EXPECT_EQ(resistance[ContextualFactor::all], 0) << "the last clamp counts";
    // Removing the last clamp brings back the earlier one: min(0.9, 0.7) = 0.7.
    resistance.RemoveClamp(none);
    EXPECT_EQ(resistance[ContextualFactor::all], 0.7f);
}
