// What may hold a unit for a while, such as burning: one row for each condition, read by whoever sets, ends or counts
// them, holds its body or tints it. The strongest comes first. A new one also needs its flag in Unit, and its names
// where effects and stats have theirs.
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
        Weakness,   // whom it holds is weak
        HoldsSkill, // and can't use his skill
    };

    UnitEffectProperty property;            // by which effects set it
    std::optional<ContextualFactor> factor; // of the boosts and resistances that count while it holds
    Kind kind;
    FigureStateID state; // in which it holds the body, if it does
    SkinStateName skin;  // by which it shows; `Normal` if it doesn't
    ModifiableValue& (*Flag)(Unit&);
    bool (*Holds)(const Unit&);

    static const std::span<const Condition> list;
};
