// Tests the classes that hold a value: what they calculate, and when they report a change.
#include "core/clamped_value.h"
#include "core/current_max_value.h"
#include "core/delegated_value.h"
#include "core/leveling_value.h"
#include "core/modifiable_value.h"
#include "core/ranges.h"
#include "core/resettable_value.h"
#include "core/rolling_value.h"
#include "core/triggerable_dictionary.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {
using Method = ValueModifier::Method;

std::shared_ptr<ValueModifier> Modifier(Method method, float data, int order = 0)
{
    return std::make_shared<ValueModifier>(method, data, order);
}

// Records the values that events report.
class Listener : public Object {
public:
    // One text for all events, so a comparison also checks their order.
    std::string received;

    template <class T>
    void Receive(T value)
    {
        received += ToText(value) + " ";
    }
    void ReceiveSimple() { received += "simple "; }
    // Empties the record, so each check sees only what came after the previous one.
    std::string Take() { return std::exchange(received, {}); }
};
}

TEST(ModifiableValue, FloatsAddThenFactorThenMultiply)
{
    ModifiableFloat value(100);
    value.AddModifier(Modifier(Method::FactorMult, 2));
    value.AddModifier(Modifier(Method::FactorAdd, 0.5f));
    value.AddModifier(Modifier(Method::FactorAdd, 0.25f));
    value.AddModifier(Modifier(Method::ValueAdd, 10, -1));
    // The factors of FactorAdd are summed before they multiply: (100 + 10) * (1 + 0.5 + 0.25) * 2
    // = 385. Multiplied one by one, 1.5 * 1.25 would give 412.5.
    EXPECT_EQ(value.value(), 385);
    // The order of -1 puts the modifier that was added last at the front of the text.
    EXPECT_EQ(value.ToString(), "100+10*2*+0.5*+0.25 = 385");

    value.ClearAllModifiers();
    value.AddModifier(Modifier(Method::FactorAdd, -0.25f));
    EXPECT_EQ(value.value(), 75);

    // Only values with modifiers are rounded: to four decimals, and halves to the even digit.
    for (const auto& [base, rounded] : {std::pair(0.03125f, 0.0312f), {0.09375f, 0.0938f}, {-0.03125f, -0.0312f}}) {
        ModifiableFloat small(base);
        EXPECT_EQ(small.value(), base);
        // Adding 0 changes nothing by itself but makes the value count as modified, so it is
        // rounded.
        small.AddModifier(Modifier(Method::ValueAdd, 0));
        EXPECT_EQ(small.value(), rounded);
    }
}

TEST(ModifiableValue, IntegersTruncateAtEachStep)
{
    ModifiableInt value(10);
    // Each 0.9 is cut to nothing on its own. If they were summed first, the value would be 12.
    for (int i = 0; i < 3; ++i) value.AddModifier(Modifier(Method::ValueAdd, 0.9f));
    EXPECT_EQ(value.value(), 10);
    value.AddModifier(Modifier(Method::FactorAdd, 0.15f));
    // 10 * 1.15 = 11.5 becomes 11, and the next factor starts from there: 11 * 1.5 = 16.5 becomes
    // 16.
    EXPECT_EQ(value.value(), 11);
    value.AddModifier(Modifier(Method::FactorMult, 1.5f));
    EXPECT_EQ(value.value(), 16);
    value.AddModifier(Modifier(Method::FactorMult, 1e30f));
    // A product beyond the range of int ends at its limit.
    EXPECT_EQ(value.value(), std::numeric_limits<int>::max());
    value.ClearAllModifiers();
    value.SetBaseValue(std::numeric_limits<int>::max());
    value.AddModifier(Modifier(Method::ValueAdd, 1));
    EXPECT_EQ(value.value(), std::numeric_limits<int>::min());
}

TEST(ModifiableValue, EachRefreshIsReported)
{
    Listener listener;
    ModifiableFloat value(5, 0, 10);
    value.onChange.Add(Bind<&Listener::Receive<float>>(&listener));
    value.onChangeSimple.Add(Bind<&Listener::ReceiveSimple>(&listener));
    // Setting a base or a limit that is already there reports nothing.
    value.SetBaseValue(5);
    value.SetMaxValue(10);
    EXPECT_EQ(listener.Take(), "");
    // Forcing reports even an equal base. A new limit reports as well, but value() stays at 5
    // because limits don't touch it: GetFilterValue applies them on request and turns NaN into the
    // minimum.
    value.ForceSetBaseValue(5);
    value.SetMaxValue(4);
    EXPECT_EQ(listener.Take(), "simple 5 simple 5 ");
    EXPECT_EQ(value.GetFilterValue(value.value()), 4);
    EXPECT_EQ(value.GetFilterValue(NAN), 0);

    const auto modifier = Modifier(Method::ValueAdd, 1), other = Modifier(Method::ValueAdd, 1);
    EXPECT_TRUE(value.AddModifier(modifier));
    EXPECT_FALSE(value.AddModifier(modifier));
    EXPECT_TRUE(value.AddModifier(modifier, true));
    // The other modifier has the same content but was not added, so nothing is removed.
    EXPECT_FALSE(value.RemoveModifier(other));
    // The modifier is in the list twice, and this takes away one of the two: 7 becomes 6.
    EXPECT_TRUE(value.RemoveModifier(modifier));
    EXPECT_EQ(listener.Take(), "simple 6 simple 7 simple 6 ");

    value.AddModifier(other);
    listener.Take();
    EXPECT_FALSE(value.ClearAllModifiers([](const ValueModifier& one) { return one.data > 1; }));
    EXPECT_EQ(listener.Take(), "");
    EXPECT_TRUE(value.ClearAllModifiers());
    // Each of the two removed modifiers is reported, and then the whole clearing once more, so
    // listeners see the steps in between.
    EXPECT_EQ(listener.Take(), "simple 6 simple 5 simple 5 ");
}

// Two effects can stun at the same time, and the end of one must not end the other. So a flag adds
// up its modifiers instead of storing true or false.
TEST(ModifiableValue, FlagsStaySetUntilTheirLastModifierIsRemoved)
{
    IntBoolean stunned;
    const auto first = Modifier(Method::ValueAdd, 1), second = Modifier(Method::ValueAdd, 1);
    stunned.AddModifier(first);
    stunned.AddModifier(second);
    stunned.RemoveModifier(first);
    EXPECT_TRUE(stunned.isTrue());
    stunned.RemoveModifier(second);
    EXPECT_FALSE(stunned.isTrue());
    EXPECT_FALSE(FloatBoolean(NAN).isTrue());

    StringBoolean attracted;
    // The text of the modifiers decides here, and "+0" is not empty, so even an amount of 0 sets
    // the flag.
    attracted.AddModifier(Modifier(Method::ValueAdd, 0));
    EXPECT_TRUE(attracted.isTrue());
    EXPECT_EQ(attracted.value(), "+0");
}

TEST(LevelingValue, GrowsWithGradeAndLevel)
{
    EXPECT_EQ(LevelingFloat(100, 0.5f, 0, 0.25f, 1).value(), 100);
    // Growth starts at level 1, so level 0 goes one step back: 100 / 1.25 = 80.
    EXPECT_EQ(LevelingFloat(100, 0.5f, 0, 0.25f, 0).value(), 80);
    EXPECT_EQ(LevelingInt(10, 0.15f, 1, 0, 1).value(), 11);
    const LevelingInt health(100, 0.5f, 1, 0.1f, 1);
    // The text shows the level and the grade as they are, but level 1 adds no growth, so the
    // result is 100 * 1.5 = 150.
    EXPECT_EQ(LevelingInt(health).ToString(), "100 * (0.1^1) * (0.5^1) = 150");
    // This number is 2^24 + 1, the first integer that a float can't hold. The long goes through a
    // float, whereas the double keeps its precision.
    EXPECT_EQ(LevelingLong(16'777'217, 0, 0, 0, 1).value(), 16'777'216);
    EXPECT_EQ(LevelingDouble(0.1, 0, 0, 0, 1).value(), 0.1);

    Listener listener;
    LevelingFloat value(100, 0, 0, 1, 1);
    value.onChange.Add(Bind<&Listener::Receive<float>>(&listener));
    value.SetLevel(1);
    // Doubles with each level: 100 * 2^2 = 400. The new grade is reported although its factor of 0
    // leaves the value the same.
    value.SetLevel(3);
    value.SetGrade(2);
    value.Refresh();
    EXPECT_EQ(listener.Take(), "400 400 400 ");
    LevelingFloat copy = value;
    copy.SetLevel(1);
    EXPECT_EQ(listener.Take(), "");
    // Assigning is silent and keeps the listener of the target, which then hears the next level:
    // 100 * 2 = 200.
    value = copy;
    value.SetLevel(2);
    EXPECT_EQ(listener.Take(), "200 ");
}

TEST(ClampedValue, ClampsWhenWritten)
{
    // Without a start value, the value is 0 even if that is below the minimum. A given start value
    // is clamped, and NaN becomes the minimum.
    EXPECT_EQ(ClampedInt(5, 10).value(), 0);
    EXPECT_EQ(ClampedInt(5, 10, 7).value(), 7);
    EXPECT_EQ(ClampedInt(5, 10, 12).value(), 10);
    EXPECT_EQ(ClampedFloat(5, 10, NAN).value(), 5);
    ClampedInt value(5, 10, 8);
    value.SetMax(6);
    // A new limit leaves the current value alone until the next write.
    EXPECT_EQ(value.value(), 8);
    value.SetValue(9);
    EXPECT_EQ(value.value(), 6);
    EXPECT_EQ(ClampedInt(0, 10, 5).percent(), 50);
    // An empty range counts as full, which avoids dividing 0 by 0.
    EXPECT_EQ(ClampedInt(0, 0).factor(), 1);
    for (int i = 0; i < 50; ++i) {
        const int drawn = ClampedInt(2, 3).randomValue();
        EXPECT_TRUE(drawn == 2 || drawn == 3);
    }
}

TEST(DelegatedValue, ReportsTheClampedValue)
{
    Listener listener;
    DelegatedValue<float> speed(+[](float value) { return NumericExtension::Clamp(value, 0.5f, 2.0f); });
    speed.SetValue(2.5f);
    speed.onChange.Add(Bind<&Listener::Receive<float>>(&listener));
    // The raw value goes from 2.5 to 3, which is reported although both are clamped to 2. Setting
    // 3 again is silent, and Refresh reports in any case.
    speed.SetValue(3);
    speed.SetValue(3);
    speed.Refresh();
    EXPECT_EQ(listener.Take(), "2 2 ");

    CurrentMaxInt energy(0, 0);
    energy.onChange.Add(Bind<&Listener::ReceiveSimple>(&listener));
    // Unlike ClampedValue, this class does divide 0 by 0, so callers must be ready for NaN.
    EXPECT_TRUE(std::isnan(energy.percent()));
    energy.SetCurrent(0);
    energy.SetCurrent(1);
    EXPECT_EQ(listener.Take(), "simple ");
}

TEST(ResettableValue, ReportsEachAssignment)
{
    Listener listener;
    ResettableValue<std::string> value("d");
    value.onChange.Add(Bind<&Listener::Receive<std::string>>(&listener));
    value.SetValue("x");
    value.SetValue("x");
    // A new default has no effect on the current value before Reset, so it isn't reported.
    value.SetDefaultValue("e");
    value.Reset();
    EXPECT_EQ(listener.Take(), "x x e ");
    EXPECT_EQ(value.ToString(), "default: e, current: e");
}

TEST(RollingValue, WrapsAroundAtItsEnds)
{
    Listener listener;
    RollingValue<char> value({'A', 'B', 'C'}, 'C', Bind<&Listener::ReceiveSimple>(&listener));
    value.SetValueIndex(value.valueIndex() + 1);
    EXPECT_EQ(value.value(), 'A');
    // An index below zero leads to the last value, however far below it is. Counting backwards
    // around the array would give 'B'.
    value.SetValueIndex(-5);
    EXPECT_EQ(value.value(), 'C');
    value.SetValue('C');
    EXPECT_EQ(listener.Take(), "simple simple simple ");
    // Neither call changes anything: 'x' isn't in the array, and the current 'C' is also in the
    // new one.
    value.SetValue('x');
    value.SetValueArray({'B', 'C'});
    EXPECT_EQ(listener.Take(), "");
    // 'C' is gone, so the first value of the new array takes its place. An empty array afterwards
    // keeps 'E' and makes each index meaningless.
    value.SetValueArray({'E', 'F'});
    EXPECT_EQ(value.value(), 'E');
    value.SetValueArray({});
    value.SetValueIndex(3);
    EXPECT_EQ(value.value(), 'E');
    EXPECT_EQ(listener.Take(), "simple ");
}

TEST(Ranges, IncludeTheirLimitsAndDrawRandomValues)
{
    EXPECT_TRUE(FromToInt(3, 7).Covers(3) && FromToInt(3, 7).Covers(7));
    // A range whose limits are swapped covers nothing.
    EXPECT_FALSE(FromToInt(3, 7).Covers(8) || FromToInt(7, 3).Covers(5));
    EXPECT_EQ((MinMaxInt{3, 3}.value()), 3);
    for (int i = 0; i < 200; ++i) {
        const float drawn = MinMaxFloat{2, 4}.value();
        // Values come in steps of 0.02 and exclude the maximum, so 3.98 is the largest. The
        // remainder may miss 0 slightly because floats can't hold such steps exactly.
        EXPECT_TRUE(drawn >= 2 && drawn < 3.99f) << drawn;
        EXPECT_NEAR(std::remainder(drawn, 0.02f), 0, 1e-5) << drawn;
    }
}

TEST(TriggerableDictionary, ReportsOnlyRealChanges)
{
    Listener listener;
    OrderedMap<std::string, double> map;
    TriggerableDictionary<std::string, double> view(map, Bind<&Listener::ReceiveSimple>(&listener));
    TriggerableDictionary<std::string, double> silent(map);
    view.Set("a", 1);
    view.Set("a", 1);
    view.Set("a", NAN);
    // NaN differs from itself, so a plain comparison would report this as a change each time.
    view.Set("a", NAN);
    EXPECT_EQ(listener.Take(), "simple simple ");
    // Both views write to the same map, but each write calls only the callback of its own view. So
    // view reads the 2 without having reported it.
    silent.Set("a", 2);
    EXPECT_EQ(listener.Take(), "");
    EXPECT_EQ(view.Get("a"), 2);
    // The fallback is returned without being stored, so the count stays at 1.
    EXPECT_EQ(view.Get("b", 7), 7);
    EXPECT_EQ(view.Count(), 1);

    TriggerableHashtable::Map anything;
    TriggerableHashtable table(anything, Bind<&Listener::ReceiveSimple>(&listener));
    for (int i = 0; i < 2; ++i) {
        table.Set("a", NAN);
        table.Set("b", std::string("text"));
    }
    EXPECT_EQ(listener.Take(), "simple simple ");
    // Going from NaN to an int changes both the value and its type.
    table.Set("a", 1);
    EXPECT_EQ(listener.Take(), "simple ");
}

TEST(Events, ForgetDestroyedListeners)
{
    // Its count shows whether the event still keeps the callback of the destroyed listener, which
    // holds a copy.
    const auto held = std::make_shared<int>(0);
    Event<> event;
    int received = 0;
    const Object owner;
    event.Add({&owner, [&] { ++received; }});
    {
        const auto battle = std::make_unique<Object>();
        event.Add({battle.get(), [held] {}});
    }
    // Raising must skip the dead listener and release its callback, while the living one still
    // receives both events.
    event.Raise();
    event.Raise();
    EXPECT_EQ(held.use_count(), 1);
    EXPECT_EQ(received, 2);
}
