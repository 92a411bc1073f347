/*
 * Keeps shared modifiers in a list sorted by order and recalculates a value from its base when the
 * base or that list changes. A successful addition or removal ends in Refresh(), which each kind
 * of value implements for itself: numbers combine all modifiers in GetCalculateValue(), while
 * texts take the last one. Refresh() stores the result before it raises events, so listeners
 * already read the new value.
 */
#include "core/modifiable_value.h"

#include "core/format.h"

#include <algorithm>

void ValueModifier::SetDebugSign(Method method)
{
    switch (method) {
    case Method::ValueAdd: sign = "+"; break;
    case Method::FactorAdd: sign = "*+"; break;
    case Method::FactorMult: sign = "*"; break;
    default: sign = "=>";
    }
}

std::string ValueModifier::ToString() const
{
    return FormatText("{0}{1}", sign, data);
}

bool ModifiableValue::AddModifier(Modifier modifier, bool isDuplicable)
{
    if (!modifier) return false;
    if (!isDuplicable && std::find(modifiers.begin(), modifiers.end(), modifier) != modifiers.end()) return false;
    // upper_bound puts a new modifier behind those with the same order: with orders 0, 0 and 5,
    // another 0 goes to the third place.
    const auto place = std::upper_bound(modifiers.begin(), modifiers.end(), modifier,
                                        [](const Modifier& a, const Modifier& b) { return a->order < b->order; });
    modifiers.insert(place, std::move(modifier));
    Refresh();
    return true;
}

bool ModifiableValue::RemoveModifier(const Modifier& modifier)
{
    const auto found = std::find(modifiers.begin(), modifiers.end(), modifier);
    if (found == modifiers.end()) return false;
    modifiers.erase(found);
    Refresh();
    return true;
}

bool ModifiableValue::ClearAllModifiers(const std::function<bool(const ValueModifier&)>& condition)
{
    // RemoveModifier() changes the list, so the matches are collected before the first removal. An
    // object that was added twice is collected twice, and so both entries go.
    std::vector<Modifier> removed;
    for (const Modifier& modifier : modifiers)
        if (!condition || condition(*modifier)) removed.push_back(modifier);
    if (removed.empty()) return false;
    for (const Modifier& modifier : removed) RemoveModifier(modifier);
    Refresh();
    return true;
}

std::string ModifiableValue::ToString() const
{
    std::string text = BaseText();
    for (const Modifier& modifier : modifiers) text += modifier->ToString();
    return modifiers.empty() ? text : text + " = " + ValueText();
}

// For int values, each step of the calculation drops the decimals.
template <class T>
static T FromFloat(float value)
{
    if constexpr (std::integral<T>)
        return Truncate<T>(value);
    else
        return value;
}

template <class T>
T ModifiableNumber<T>::GetCalculateValue(T baseValue) const
{
    // Without modifiers, a float keeps all its decimals; otherwise the result is rounded to four.
    if (modifierList().empty()) return baseValue;
    T value = baseValue;
    float sum = 0, product = 1;
    for (const Modifier& modifier : modifierList()) {
        switch (modifier->method) {
        case ValueModifierMethod::ValueAdd: value = Plus(value, FromFloat<T>(modifier->data)); break;
        case ValueModifierMethod::FactorAdd: sum += modifier->data; break;
        case ValueModifierMethod::FactorMult: product *= modifier->data; break;
        }
    }
    // From base 100, the modifiers +10, *+0.5 and *2 give 110, then 110 + 55 = 165, then 330.
    // Neutral factors are skipped, which also keeps large ints out of float, where not every int
    // above 16,777,216 can be held.
    if (sum != 0) value = Plus(value, FromFloat<T>(sum * static_cast<float>(value)));
    if (product != 1) value = FromFloat<T>(product * static_cast<float>(value));
    if constexpr (std::integral<T>)
        return value;
    else
        return RoundToFourDecimals(value);
}

template <class T>
std::string ModifiableNumber<T>::BaseText() const
{
    return ToText(base);
}

template <class T>
std::string ModifiableNumber<T>::ValueText() const
{
    return ToText(current);
}

// The templates above are defined in a source file, so other files can link only to these two
// types.
template class ModifiableNumber<int>;
template class ModifiableNumber<float>;

void ModifiableString::SetBaseValue(const std::string& value, bool force)
{
    if (!force && value == base) return;
    base = value;
    Refresh();
}

void ModifiableString::Refresh()
{
    // The last modifier has the highest order and, among equals, was added latest.
    current = modifierList().empty() ? base : modifierList().back()->ToString();
    onChangeSimple.Raise();
}
