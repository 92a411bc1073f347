// How the amount of a modifier is shown to players.
#pragma once

#include "core/modifiable_value.h"
#include "units/unit_effect_enums.h"

#include <string>
#include <string_view>

struct ValueModifierExtension {
    // In a format of core/format.h, or "M": a hundred times as much, "25" for 0.25. Nothing without a format.
    static std::string ToValueText(float value, std::string_view format);
    static std::string ToValueText(std::string_view value, std::string_view format);
    static std::string ToValueText(const ValueModifier& modifier, std::string_view format)
    {
        return ToValueText(modifier.data, format);
    }
    // As fits what it changes: a number, a percentage, or nothing for the flags of a condition.
    static std::string ToValueText(const ValueModifier& modifier, UnitEffectProperty property);
};
