// A value that steps through a list of candidates, and from the last one back to the first. Used by buttons that change
// the sort order of a list.
//
//   order.SetValueIndex(order.valueIndex() + 1);      // selects the next candidate
#pragma once

#include "engine/event.h"

#include <algorithm>
#include <vector>

template <class T>
class RollingValue {
public:
    using OnRollingValueChange = Event<>::Listener;

    // `defaultValue` doesn't have to be a candidate. If it isn't, the first step leads to the first candidate.
    explicit RollingValue(std::vector<T> valueArraySource, T defaultValue = {}, OnRollingValueChange listener = {})
        : candidates(std::move(valueArraySource)), current(std::move(defaultValue))
    {
        if (listener) OnValueChange.Add(std::move(listener));
    }

    Event<> OnValueChange; // raised whenever a candidate is set, even if it is the current value

    const std::vector<T>& valueArray() const { return candidates; }
    const T& value() const { return current; }
    // Returns -1 if the value isn't one of the candidates.
    int valueIndex() const
    {
        const auto found = std::find(candidates.begin(), candidates.end(), current);
        return found == candidates.end() ? -1 : static_cast<int>(found - candidates.begin());
    }

    // Replaces the candidates. If the current value isn't one of them, selects the first.
    void SetValueArray(std::vector<T> source)
    {
        candidates = std::move(source);
        if (valueIndex() < 0) SetValueIndex(0);
    }
    // Does nothing if `value` isn't one of the candidates.
    void SetValue(T value)
    {
        if (std::find(candidates.begin(), candidates.end(), value) == candidates.end()) return;
        current = std::move(value);
        OnValueChange.Raise();
    }
    // Selects a candidate: the last one for negative indexes, and the first for indexes beyond the end.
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
