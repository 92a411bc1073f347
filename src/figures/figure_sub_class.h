// A part of a unit that follows its activation, from the unit's creation to its end.
#pragma once

#include "platform/object.h"

class Unit;

class FigureSubClass : public Object {
public:
    // Adds itself to the unit's onActivate and onDeactivate.
    explicit FigureSubClass(Unit& unit);

    Unit& unit;

    virtual void Activate() {}
    virtual void Deactivate() {}
};
