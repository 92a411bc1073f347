// Keeps what a handler may ask for, such as the button that was clicked, for as long as the handlers
// run; a nested call puts the outer one back.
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
