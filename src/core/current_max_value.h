// A current amount beside its maximum, such as 30 of 50. Nothing keeps the one below the other. Nothing uses it yet.
#pragma once

#include "core/arithmetic.h"
#include "engine/event.h"

template <class T>
class CurrentMaxValue {
public:
    CurrentMaxValue(T max, T current) : maximum(max), amount(current) {}

    Event<> onChange;

    T max() const { return maximum; }
    T current() const { return amount; }
    void SetMax(T value) { Set(maximum, value); }
    void SetCurrent(T value) { Set(amount, value); }
    // Current ÷ max: infinite or NaN when the maximum is 0.
    float percent() const { return static_cast<float>(amount) / static_cast<float>(maximum); }

private:
    void Set(T& field, T value)
    {
        if (AreEqual(field, value)) return;
        field = value;
        onChange.Raise();
    }

    T maximum, amount;
};

using CurrentMaxInt = CurrentMaxValue<int>;
using CurrentMaxFloat = CurrentMaxValue<float>;
