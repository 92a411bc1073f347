// Sets a `current` pointer, such as Button::current, while handlers run. Handlers use it to find out who called them.
// The destructor restores the former value, so nested calls work.
#pragma once

#include "engine/object.h"

template <class T>
class Current {
public:
    Current(Ref<T>& place, T* now) : place(place), before(std::exchange(place, Ref<T>(now))) {}
    ~Current() { place = before; }
    Current(const Current&) = delete;

private:
    Ref<T>& place;
    Ref<T> before;
};
