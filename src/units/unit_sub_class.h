// The base of the parts that make up a Unit. The unit owns them.
#pragma once

#include "engine/object.h"

class Unit;

class UnitSubClass : public Object {
public:
    explicit UnitSubClass(Unit& unit) : unit(unit) {}

    Unit& unit;
};
