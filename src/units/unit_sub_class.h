// The base of what belongs to one unit, which owns it.
#pragma once

#include "engine/object.h"

class Unit;

class UnitSubClass : public Object {
public:
    explicit UnitSubClass(Unit& unit) : unit(unit) {}

    Unit& unit;
};
