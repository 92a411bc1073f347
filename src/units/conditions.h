// The conditions that a unit can be in, such as burning or stunned, and what each of them does. If several conditions
// of a unit set the figure's state or tint, the first one in the list wins. A new condition also needs a flag in Unit,
// and its name in UnitEffectProperty, ContextualFactor and UnitStat.
//
//   for (const Condition& condition : Condition::list)
//       if (condition.Holds(unit)) …
#pragma once

#include "core/figure_enums.h"
#include "units/unit_effect_enums.h"
#include "units/value_boosters.h"

#include <optional>
#include <span>

class ModifiableValue;
class Unit;

struct Condition {
    enum class Kind {
        Other,
        Weakness,   // makes the unit count as weak
        HoldsSkill, // also keeps the unit from using its skill
    };

    UnitEffectProperty property;            // effects with this property cause the condition
    std::optional<ContextualFactor> factor; // boost and resistance that the unit's opponents then apply
    Kind kind;
    FigureStateID state; // state that it forces on the figure; `None` if it leaves the figure alone
    SkinStateName skin;  // selects the tint of the body; `Normal` for no tint
    ModifiableValue& (*Flag)(Unit&);
    bool (*Holds)(const Unit&);

    static const std::span<const Condition> list;
};
