// A value that notifies its subscribers of changes, such as the remaining seconds of a countdown.
//
//   TimeController::GetCountdown(TimeCtrlKey::AutoSkill).Subscribe(Bind<&UIBattleContext::ShowTime>(this));
#pragma once

#include "engine/event.h"

template <class T>
class Observable {
public:
    explicit Observable(T value = {}) : value(std::move(value)) {}

    const T& Value() const { return value; }
    // Changes the value and notifies the subscribers, unless the new value equals the old one.
    void Set(T newValue)
    {
        if (newValue == value) return;
        value = std::move(newValue);
        onChange.Raise(value);
    }
    // Calls the listener immediately with the current value, then with each new value.
    void Subscribe(typename Event<T>::Listener listener)
    {
        onChange.Add(listener);
        if (listener) listener(value);
    }

private:
    T value;
    Event<T> onChange;
};
