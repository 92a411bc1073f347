// A value that can be reset to its default. Not used yet.
#pragma once

#include "core/arithmetic.h"
#include "core/format.h"
#include "engine/event.h"

template <class T>
class ResettableValue {
public:
    explicit ResettableValue(T defaultValue = {}) : _default(defaultValue), overriding(std::move(defaultValue)) {}

    Event<T> onChange; // raised with the current value when it or the default has changed

    const T& defaultValue() const { return _default; }
    const T& overrideValue() const { return overriding; }
    const T& value() const { return overriding; }

    void SetDefaultValue(T value) { Set(_default, std::move(value)); }
    void SetOverrideValue(T value) { Set(overriding, std::move(value)); }
    void SetValue(T value) { SetOverrideValue(std::move(value)); }
    void Reset() { SetOverrideValue(_default); }
    void Reset(T defaultValue)
    {
        SetDefaultValue(defaultValue);
        SetOverrideValue(std::move(defaultValue));
    }
    // Raises onChange even if nothing has changed.
    void Refresh() { onChange.Raise(overriding); }

    std::string ToString() const { return FormatText("default: {0}, current: {1}", _default, overriding); }

private:
    void Set(T& field, T value)
    {
        if (AreEqual(field, value)) return;
        field = std::move(value);
        Refresh();
    }

    T _default, overriding;
};
