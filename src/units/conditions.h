// The conditions that a unit can be in, such as burning or stunned, strongest first. This list tells all other code
// what a condition does. A new condition also needs a flag in Unit, and its name in the enumerations of effects and
// stats.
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
    std::optional<ContextualFactor> factor; // selects the boosts and resistances that the condition activates
    Kind kind;
    FigureStateID state; // state that it forces on the figure; `None` if it leaves the figure alone
    SkinStateName skin;  // selects the tint of the body; `Normal` for no tint
    ModifiableValue& (*Flag)(Unit&);
    bool (*Holds)(const Unit&);

    static const std::span<const Condition> list;
};
