// Values that modifiers change: a unit's stats, its status flags, what a faction shares. The value is
// computed anew from its base and its modifiers at each change, and every computation is announced,
// also when the result stays the same: stats chain on these events.
//
//   ModifiableFloat power(100);
//   auto bonus = std::make_shared<ValueModifier>(ValueModifier::Method::FactorAdd, 0.5f);
//   power.AddModifier(bonus);      // power.value() is 150
//   power.RemoveModifier(bonus);
#pragma once

#include "core/numeric.h"
#include "engine/enum.h"
#include "engine/event.h"

#include <functional>
#include <limits>
#include <memory>
#include <string>
#include <vector>

class Buff;

ENUM(ValueModifierMethod, ValueAdd, FactorAdd, FactorMult)

// One cause of a change. The same modifier may stand in many values; they know it by identity.
class ValueModifier {
public:
    using Method = ValueModifierMethod;

    ValueModifier(Method method, float data, int order = 0) : method(method), order(order), data(data)
    {
        SetDebugSign(method);
    }
    virtual ~ValueModifier() = default;

    void SetDebugSign(Method method);
    virtual std::string ToString() const; // "*+0.25"
    virtual bool Execute(Buff&) { return false; }
    virtual bool Expire(Buff&) { return false; }

    std::string sign;
    Method method;
    int order; // modifiers of lower order come first
    float data;
};

class ModifiableValue {
public:
    using Modifier = std::shared_ptr<ValueModifier>;

    ModifiableValue() = default;
    ModifiableValue(const ModifiableValue&) = delete;
    ModifiableValue& operator=(const ModifiableValue&) = delete;
    virtual ~ModifiableValue() = default;

    Event<> onChangeSimple;

    const std::vector<Modifier>& modifierList() const { return modifiers; }
    // False, and nothing happens, when the modifier is there already, unless it may stand there twice.
    bool AddModifier(Modifier modifier, bool isDuplicable = false);
    // Takes away one occurrence; false when there is none.
    bool RemoveModifier(const Modifier& modifier);
    // All, or those that the condition names; false when there are none. Each removal is announced, and
    // then the end.
    bool ClearAllModifiers(const std::function<bool(const ValueModifier&)>& condition = {});

    // Computes the value anew and raises onChangeSimple, then onChange.
    virtual void Refresh() = 0;
    // "100+10*+0.5 = 165"
    std::string ToString() const;

protected:
    virtual std::string BaseText() const = 0;
    virtual std::string ValueText() const = 0;

private:
    std::vector<Modifier> modifiers;
};

// T is int or float. The bounds serve the flags below and callers that ask; the value is never clamped.
template <class T>
class ModifiableNumber : public ModifiableValue {
public:
    explicit ModifiableNumber(T baseValue = 0, T minValue = std::numeric_limits<T>::lowest(),
                              T maxValue = std::numeric_limits<T>::max())
        : base(baseValue), current(baseValue), minimum(minValue), maximum(maxValue)
    {}

    Event<T> onChange;

    T value() const { return current; }
    T filteredValue() const { return current; }
    T baseValue() const { return base; }
    T minValue() const { return minimum; }
    T maxValue() const { return maximum; }

    // An equal value changes nothing, unless forced.
    void SetBaseValue(T value, bool force = false) { Set(base, value, force); }
    void SetMinValue(T value, bool force = false) { Set(minimum, value, force); }
    void SetMaxValue(T value, bool force = false) { Set(maximum, value, force); }
    void ForceSetBaseValue(T value) { SetBaseValue(value, true); }
    void ForceSetMinValue(T value) { SetMinValue(value, true); }
    void ForceSetMaxValue(T value) { SetMaxValue(value, true); }

    T GetFilterValue(T value) const { return NumericExtension::Clamp(value, minimum, maximum); }

    void Refresh() override
    {
        Calculate();
        Announce();
    }

protected:
    // The two halves of a refresh.
    void Calculate() { current = GetCalculateValue(base); }
    void Announce()
    {
        onChangeSimple.Raise();
        onChange.Raise(current);
    }
    T GetCalculateValue(T baseValue) const;
    std::string BaseText() const override;
    std::string ValueText() const override;

private:
    void Set(T& field, T value, bool force)
    {
        if (!force && AreEqual(field, value)) return;
        field = value;
        Refresh();
    }

    T base, current, minimum, maximum;
};

using ModifiableInt = ModifiableNumber<int>;
using ModifiableFloat = ModifiableNumber<float>;

// A text that its last modifier replaces.
class ModifiableString : public ModifiableValue {
public:
    explicit ModifiableString(std::string baseValue = {}) : base(std::move(baseValue)), current(base) {}

    const std::string& value() const { return current; }
    const std::string& baseValue() const { return base; }
    void SetBaseValue(const std::string& value, bool force = false);
    void Refresh() override;

protected:
    std::string BaseText() const override { return base; }
    std::string ValueText() const override { return current; }

private:
    std::string base, current;
};

// Flags that are true while at least one cause holds them: a buff adds its own modifier of 1 when it
// sets the flag, and takes it away when it ends.
class IModifiableBoolean {
public:
    virtual ~IModifiableBoolean() = default;
    virtual bool isTrue() const = 0;
};

template <class T>
class NumberBoolean : public ModifiableNumber<T>, public IModifiableBoolean {
public:
    explicit NumberBoolean(T baseValue = 0, T minValue = 0, T maxValue = std::numeric_limits<T>::max())
        : ModifiableNumber<T>(baseValue, minValue, maxValue)
    {}
    bool isTrue() const override { return this->filteredValue() > this->minValue(); }
};

using IntBoolean = NumberBoolean<int>;
using FloatBoolean = NumberBoolean<float>;

class StringBoolean : public ModifiableString, public IModifiableBoolean {
public:
    using ModifiableString::ModifiableString;
    bool isTrue() const override { return !modifierList().empty(); }
};
