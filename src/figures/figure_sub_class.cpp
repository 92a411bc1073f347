/*
 * Connects a part of a unit to the unit's activation events.
 */
#include "figures/figure_sub_class.h"

#include "units/unit.h"

FigureSubClass::FigureSubClass(Unit& unit) : UnitSubClass(unit)
{
    // Pointers to virtual functions dispatch when called, so overrides in derived classes run.
    unit.onActivate.Add(Bind<&FigureSubClass::Activate>(this));
    unit.onDeactivate.Add(Bind<&FigureSubClass::Deactivate>(this));
}
