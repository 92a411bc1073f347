// A part of a unit that follows its activation, from the unit's creation to its end.
#pragma once

#include "units/unit_sub_class.h"

class FigureSubClass : public UnitSubClass {
public:
    // Adds itself to the unit's onActivate and onDeactivate.
    explicit FigureSubClass(Unit& unit);

    virtual void Activate() {}
    virtual void Deactivate() {}
};
