// A current amount and its maximum, such as 30 of 50. The current amount may exceed the maximum. Not used yet.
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
    // Returns current ÷ maximum, where 1 is 100 %. If the maximum is 0, the result is infinite or NaN.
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
