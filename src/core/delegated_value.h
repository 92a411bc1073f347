// A value with a change event. It can have clamp functions, which only apply on reading: the value itself is stored as
// it was set.
#pragma once

#include "core/arithmetic.h"
#include "engine/event.h"

template <class T>
class DelegatedValue {
public:
    using Clamp = Callback<T(T)>;

    explicit DelegatedValue(T value = 0) : stored(value) {}
    explicit DelegatedValue(Clamp clampMethod) { AddClampMethod(std::move(clampMethod)); }

    Event<T> onChange;

    // Adds a function that maps the stored value to the one that value() returns. The last one added counts.
    void AddClampMethod(Clamp method) { clampMethods.push_back(std::move(method)); }
    void RemoveClampMethod(const Clamp& method)
    {
        const auto found = std::find(clampMethods.rbegin(), clampMethods.rend(), method);
        if (found != clampMethods.rend()) clampMethods.erase(std::next(found).base());
    }

    T value() const
    {
        T result = stored;
        for (const Clamp& clamp : clampMethods)
            if (clamp) result = clamp(stored);
        return result;
    }
    void SetValue(T value)
    {
        if (AreEqual(stored, value)) return;
        stored = value;
        Refresh();
    }
    // Raises onChange even though nothing has changed.
    void Refresh()
    {
        if (!onChange.isEmpty()) onChange.Raise(value());
    }

private:
    T stored = 0;
    std::vector<Clamp> clampMethods;
};
