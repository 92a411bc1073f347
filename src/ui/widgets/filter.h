// Lets the player filter a list. A filter has a toggle for each value, with the value's name. At most one toggle is on.
// The part "ForceFilters" is a filter for heroes:
//
//   <Use template="ForceFilters" name="Forces" at="0 600" onChange="UIBarracks.RefreshList"/>
//
//   Ref<Filter> filter;
//   filter->Includes(unit.attribute.force())
#pragma once

#include "engine/enum.h"
#include "engine/handler_list.h"
#include "engine/scene_object.h"

#include <string>

class Filter : public Behaviour {
    CLASS(Filter, Behaviour)
    FIELDS_OF(Super, onChange)
    HANDLERS(OnClick_Choice)

    HandlerList onChange;
    std::string chosen; // the chosen value; empty: all values

    template <NamedEnum Enum>
    bool Includes(Enum value) const
    {
        return chosen.empty() || EnumName(value) == chosen;
    }
    // Sets the chosen value without running onChange. An empty text chooses all values.
    void Choose(const std::string& value);
    void Clear() { Choose({}); }
    void OnClick_Choice(); // bound to onChange of each toggle
};
