// A number that grows with a grade and a level:
//
//   base × (1 + upgradingFactor)^grade × (1 + levelingFactor)^(level − 1)
//
// At level 0, it is therefore smaller than the base. The value is calculated at each call and not stored.
#pragma once

#include "core/arithmetic.h"
#include "core/format.h"
#include "engine/event.h"

template <class T>
class LevelingValue {
public:
    LevelingValue() = default;
    LevelingValue(T baseValue, float upgradingFactor, int grade, float levelingFactor, int level)
        : base(baseValue), upgrading(upgradingFactor), leveling(levelingFactor), gradeCount(grade), levelCount(level)
    {}
    // Copying doesn't copy the listeners of onChange: a new copy has none, and the target of an assignment keeps its
    // own.
    LevelingValue(const LevelingValue& source) { *this = source; }
    LevelingValue& operator=(const LevelingValue& source)
    {
        base = source.base;
        upgrading = source.upgrading;
        leveling = source.leveling;
        gradeCount = source.gradeCount;
        levelCount = source.levelCount;
        return *this;
    }

    Event<T> onChange; // raised with the new value when any field has changed

    T baseValue() const { return base; }
    float upgradingFactor() const { return upgrading; }
    int grade() const { return gradeCount; }
    float levelingFactor() const { return leveling; }
    int level() const { return levelCount; }

    void SetBaseValue(T value) { Set(base, value); }
    void SetUpgradingFactor(float value) { Set(upgrading, value); }
    void SetGrade(int value) { Set(gradeCount, value); }
    void SetLevelingFactor(float value) { Set(leveling, value); }
    void SetLevel(int value) { Set(levelCount, value); }

    T value() const { return GetValue(); }
    T GetValue() const
    {
        const float upgraded = std::pow(upgrading + 1.0f, static_cast<float>(gradeCount));
        const float leveled = std::pow(leveling + 1.0f, static_cast<float>(Minus(levelCount, 1)));
        return GetFactoredValue(base, upgraded * leveled);
    }
    // Raises onChange even if nothing has changed.
    void Refresh() { onChange.Raise(GetValue()); }

    std::string ToString() const
    {
        return FormatText("{0} * ({1}^{2}) * ({3}^{4}) = {5}", base, leveling, levelCount, upgrading, gradeCount,
                          GetValue());
    }

private:
    // Integers are multiplied as floats, so that large ones lose precision.
    static T GetFactoredValue(T value, float factor)
    {
        if constexpr (std::integral<T>)
            return Truncate<T>(static_cast<float>(value) * factor);
        else
            return value * factor;
    }
    template <class Field>
    void Set(Field& field, Field value)
    {
        if (AreEqual(field, value)) return;
        field = value;
        if (!onChange.isEmpty()) Refresh();
    }

    T base = 0;
    float upgrading = 0, leveling = 0;
    int gradeCount = 0, levelCount = 0;
};

using LevelingInt = LevelingValue<int>;
using LevelingFloat = LevelingValue<float>;
using LevelingLong = LevelingValue<std::int64_t>;
using LevelingDouble = LevelingValue<double>;
