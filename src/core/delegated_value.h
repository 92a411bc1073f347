// A value that tells its changes, and that may be read through a clamp: the stored value keeps what was
// written, readers and listeners get the clamped one.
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

    // All clamps run on the stored value; the last one's answer counts.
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
    // Raises onChange though nothing changed.
    void Refresh()
    {
        if (!onChange.isEmpty()) onChange.Raise(value());
    }

private:
    T stored = 0;
    std::vector<Clamp> clampMethods;
};
