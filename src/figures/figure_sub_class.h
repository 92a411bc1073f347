// The base of a unit's parts that do something when the unit enters or leaves the battlefield.
#pragma once

#include "units/unit_sub_class.h"

class FigureSubClass : public UnitSubClass {
public:
    // Subscribes Activate and Deactivate to the unit's events.
    explicit FigureSubClass(Unit& unit);

    virtual void Activate() {}
    virtual void Deactivate() {}
};
