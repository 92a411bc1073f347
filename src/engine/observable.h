// A value that others watch, such as the seconds left of a countdown.
//
//   TimeController::GetCountdown(TimeCtrlKey::AutoSkill).Subscribe(Bind<&UIBattleContext::ShowTime>(this));
#pragma once

#include "engine/event.h"

template <class T>
class Observable {
public:
    explicit Observable(T value = {}) : value(std::move(value)) {}

    const T& Value() const { return value; }
    // Tells the subscribers when this is a change.
    void Set(T newValue)
    {
        if (newValue == value) return;
        value = std::move(newValue);
        onChange.Raise(value);
    }
    // Tells the listener the present value at once and then each new one, while its owner lives.
    void Subscribe(typename Event<T>::Listener listener)
    {
        onChange.Add(listener);
        if (listener) listener(value);
    }

private:
    T value;
    Event<T> onChange;
};
