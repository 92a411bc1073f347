// Finds the value of a unit or a faction that an effect's property stands for, and formats the amounts of effects for
// players.
#pragma once

#include "core/modifiable_value.h"
#include "units/unit_effect_enums.h"

#include <string>
#include <string_view>

class UnitFaction;
class UnitPropertyData;

struct ValueModifierExtension {
    // Returns the unit's stat or flag that this property stands for; `nullptr` for properties that only factions have.
    static ModifiableValue* ToModifiableUnitValue(UnitEffectProperty property, UnitPropertyData& data);
    // Returns `nullptr` for properties that only units have.
    static ModifiableValue* ToModifiableFactionValue(UnitEffectProperty property, UnitFaction& faction);

    // Makes a modifier for AddModifier. The property makes no difference.
    static std::shared_ptr<ValueModifier> ToValueModifier(UnitEffectProperty, ValueModifier::Method method, float data)
    {
        return std::make_shared<ValueModifier>(method, data);
    }
    static int ToPropertyID(UnitEffectProperty property) { return static_cast<int>(property); }

    // Return whether anything has changed.
    static bool AddModifier(UnitPropertyData& data, UnitEffectProperty property,
                            const std::shared_ptr<ValueModifier>& modifier, bool isDuplicable);
    static bool AddModifier(UnitFaction& faction, UnitEffectProperty property,
                            const std::shared_ptr<ValueModifier>& modifier, bool isDuplicable);
    static bool RemoveModifier(UnitPropertyData& data, UnitEffectProperty property,
                               const std::shared_ptr<ValueModifier>& modifier);
    static bool RemoveModifier(UnitFaction& faction, UnitEffectProperty property,
                               const std::shared_ptr<ValueModifier>& modifier);

    // Return the value as a text. `format` is a format of core/format.h, or "M", which multiplies by 100: "25" for
    // 0.25. An empty format gives an empty text.
    static std::string ToValueText(float value, std::string_view format);
    static std::string ToValueText(std::string_view value, std::string_view format);
    static std::string ToValueText(const ValueModifier& modifier, std::string_view format)
    {
        return ToValueText(modifier.data, format);
    }
    // Formats the amount as a number or as a percentage, depending on the property. Returns an empty text for
    // properties that set a condition, such as SetStunned.
    static std::string ToValueText(const ValueModifier& modifier, UnitEffectProperty property);
};
