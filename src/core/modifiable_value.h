// Values that can be changed by modifiers, such as the stats and status flags of a unit. Each change of the base or the
// modifiers recalculates the value and raises its events, even if the result stays the same.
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

// value = (base + sum of ValueAdd) × (1 + sum of FactorAdd) × product of FactorMult
ENUM(ValueModifierMethod, ValueAdd, FactorAdd, FactorMult)

// A change to a value. One modifier can be added to several values. To remove it, pass the same object.
class ValueModifier {
public:
    using Method = ValueModifierMethod;

    ValueModifier(Method method, float data, int order = 0) : method(method), order(order), data(data)
    {
        SetDebugSign(method);
    }
    virtual ~ValueModifier() = default;

    void SetDebugSign(Method method);
    virtual std::string ToString() const; // for debugging, such as "*+0.25"
    virtual bool Execute(Buff&) { return false; }
    virtual bool Expire(Buff&) { return false; }

    std::string sign;
    Method method;
    int order; // modifiers with a lower order are applied first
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
    // Returns false if the modifier was already added. With `isDuplicable`, it can be added several times.
    bool AddModifier(Modifier modifier, bool isDuplicable = false);
    // Removes the modifier once. Returns false if it wasn't there.
    bool RemoveModifier(const Modifier& modifier);
    // Removes all modifiers, or those matching `condition`; false if there were none. Refreshes after each removal and
    // once at the end.
    bool ClearAllModifiers(const std::function<bool(const ValueModifier&)>& condition = {});

    // Recalculates the value and raises its events.
    virtual void Refresh() = 0;
    // Returns a text for debugging, such as "100+10*+0.5 = 165".
    std::string ToString() const;

protected:
    virtual std::string BaseText() const = 0;
    virtual std::string ValueText() const = 0;

private:
    std::vector<Modifier> modifiers;
};

// A modifiable int or float. The value is never clamped to its bounds: only GetFilterValue() and the flags below use
// them.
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

    // Do nothing if the value is the same, unless `force` is true.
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
    // The two steps of Refresh().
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

// A text. If it has modifiers, the text of the last one replaces it.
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

// A flag that several buffs can set at the same time. Each buff adds a modifier of 1 and removes it when it ends. The
// flag is true until the last one is removed.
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
