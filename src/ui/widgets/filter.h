// Shows only some of a list: a row of toggles, each named by the value that it stands for, of which one may be on. The
// part "ForceFilters" is one for heroes:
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
    std::string chosen; // empty: everything

    template <NamedEnum Enum>
    bool Includes(Enum value) const
    {
        return chosen.empty() || EnumName(value) == chosen;
    }
    // One value, or with an empty one everything, without telling anyone.
    void Choose(const std::string& value);
    void Clear() { Choose({}); }
    void OnClick_Choice(); // each toggle's onChange
};
