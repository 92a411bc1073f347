#include "units/value_modifier_extension.h"

#include "core/format.h"
#include "core/type_parsing.h"

std::string ValueModifierExtension::ToValueText(float value, std::string_view format)
{
    if (TrimWhiteSpace(format).empty()) return {};
    return format == "M" ? ToText(value * 100, "N0") : ToText(value, format);
}

std::string ValueModifierExtension::ToValueText(std::string_view value, std::string_view format)
{
    return ToValueText(StringAndGenericTypeExchangeExtension::ToType<float>(value), format);
}

std::string ValueModifierExtension::ToValueText(const ValueModifier& modifier, UnitEffectProperty property)
{
    if (property >= UnitEffectProperty::SetInvulnerable && property <= UnitEffectProperty::SetShocked) return {};
    const std::string_view name = EnumName(property);
    const bool isNumber = name.ends_with("Base") || name.ends_with("Bonus") ||
                          property == UnitEffectProperty::SkillCooltimeReductionOnHit ||
                          property == UnitEffectProperty::SkillCooltimeReductionOnKill;
    return ToValueText(modifier.data, isNumber ? "F0" : "P0");
}
