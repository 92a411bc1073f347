// The properties that effects name: which value of a unit or of a side each one changes, and how its amount
// is shown to players.
#pragma once

#include "core/modifiable_value.h"
#include "units/unit_effect_enums.h"

#include <string>
#include <string_view>

class UnitFaction;
class UnitPropertyData;

struct ValueModifierExtension {
    // A stat among the data, or a condition of their unit; none for what only sides have.
    static ModifiableValue* ToModifiableUnitValue(UnitEffectProperty property, UnitPropertyData& data);
    // None for what only units have.
    static ModifiableValue* ToModifiableFactionValue(UnitEffectProperty property, UnitFaction& faction);

    // For AddModifier.
    static std::shared_ptr<ValueModifier> ToValueModifier(UnitEffectProperty, ValueModifier::Method method, float data)
    {
        return std::make_shared<ValueModifier>(method, data);
    }
    static int ToPropertyID(UnitEffectProperty property) { return static_cast<int>(property); }

    // Each answers whether something has changed.
    static bool AddModifier(UnitPropertyData& data, UnitEffectProperty property,
                            const std::shared_ptr<ValueModifier>& modifier, bool isDuplicable);
    static bool AddModifier(UnitFaction& faction, UnitEffectProperty property,
                            const std::shared_ptr<ValueModifier>& modifier, bool isDuplicable);
    static bool RemoveModifier(UnitPropertyData& data, UnitEffectProperty property,
                               const std::shared_ptr<ValueModifier>& modifier);
    static bool RemoveModifier(UnitFaction& faction, UnitEffectProperty property,
                               const std::shared_ptr<ValueModifier>& modifier);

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
