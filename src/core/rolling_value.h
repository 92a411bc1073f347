// One of several candidates, stepped around in a circle. The buttons that switch the order of a list
// hold one: writing valueIndex() + 1 steps on, and from the last candidate back to the first.
#pragma once

#include "engine/event.h"

#include <algorithm>
#include <vector>

template <class T>
class RollingValue {
public:
    using OnRollingValueChange = Event<>::Listener;

    // The first value need not be a candidate: the first step then leads to the first candidate.
    explicit RollingValue(std::vector<T> valueArraySource, T defaultValue = {}, OnRollingValueChange listener = {})
        : candidates(std::move(valueArraySource)), current(std::move(defaultValue))
    {
        if (listener) OnValueChange.Add(std::move(listener));
    }

    Event<> OnValueChange; // after every accepted write, also of the same value

    const std::vector<T>& valueArray() const { return candidates; }
    const T& value() const { return current; }
    // -1 when the value is no candidate.
    int valueIndex() const
    {
        const auto found = std::find(candidates.begin(), candidates.end(), current);
        return found == candidates.end() ? -1 : static_cast<int>(found - candidates.begin());
    }

    // A value that the new candidates lack becomes the first of them.
    void SetValueArray(std::vector<T> source)
    {
        candidates = std::move(source);
        if (valueIndex() < 0) SetValueIndex(0);
    }
    // What is no candidate is ignored.
    void SetValue(T value)
    {
        if (std::find(candidates.begin(), candidates.end(), value) == candidates.end()) return;
        current = std::move(value);
        OnValueChange.Raise();
    }
    // Below the first comes the last, behind the last the first. Without candidates nothing happens.
    void SetValueIndex(int index)
    {
        if (candidates.empty()) return;
        const int count = static_cast<int>(candidates.size());
        SetValue(candidates[index < 0 ? count - 1 : index >= count ? 0 : index]);
    }

private:
    std::vector<T> candidates;
    T current;
};
