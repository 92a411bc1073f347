/*
 * Turns rows of the effect table into modifiers for units and factions, and into texts for
 * players. An effect builds its modifier on first use and then hands the same object to
 * AddModifier and RemoveModifier. The scope decides whether a unit's data or a faction accepts the
 * effect. The text functions format amounts with `valueFormat` before they put them into
 * translated sentences.
 */
#include "units/unit_effect.h"

#include "common/translation.h"
#include "units/value_modifier_extension.h"

DEFINE_CLASS(UnitEffectTable)

void UnitEffectReference::SubInitializeData(const InstanceScheme& row)
{
    icon = {row["icon_atlas"], row["icon_sprite"]};
    translation.title = row["key_title"];
    textFormat = row["text_format"];
    rangeTextFormat = row["range_text_format"];
    valueFormat = row["value_format"];
    isNuff = row["is_nuff"];
    data = {row["data_0"], row["data_1"], row["data_2"]};
}

// Returns a reference to the member itself, so a later MakeData changes what the caller sees. Copy
// the pointer to keep the old modifier.
const std::shared_ptr<ValueModifier>& UnitEffectReference::modifier()
{
    if (!_modifier) MakeData();
    return _modifier;
}

// Remove the effect from its targets before calling this. Afterwards RemoveFrom passes the new
// modifier, while the targets still hold the old one.
void UnitEffectReference::MakeData()
{
    _modifier = ValueModifierExtension::ToValueModifier(property, method, amount);
}

// Placeholders and replacements are matched by position, so both lists must keep the same order.
std::string UnitEffectReferenceDisplayData::Tokenize(const std::string& format) const
{
    return TranslationExtensions::Tokenize(
        format, {"{Name}", "{Factor}"},
        {Translation::Get(reference->translation.title),
         ValueModifierExtension::ToValueText(reference->amount, reference->valueFormat)});
}

std::string UnitEffectReference::ToString()
{
    return FormatText("{0}:{1}:{2}", scope, property, modifier()->ToString());
}

// The scope test lets a caller pass one mixed list to a unit and then to its faction: each effect
// lands in at most one of them.
void UnitEffectExtension::AddTo(UnitEffectReference& effect, UnitPropertyData& data)
{
    if (effect.scope == UnitEffect::Scope::Self)
        ValueModifierExtension::AddModifier(data, effect.property, effect.modifier(), true);
}
void UnitEffectExtension::AddTo(UnitEffectReference& effect, UnitFaction& faction)
{
    if (effect.scope == UnitEffect::Scope::Account)
        ValueModifierExtension::AddModifier(faction, effect.property, effect.modifier(), true);
}
// Repeats the scope test of AddTo, so `scope` must not change while the effect is applied, or the
// modifier would stay behind.
void UnitEffectExtension::RemoveFrom(UnitEffectReference& effect, UnitPropertyData& data)
{
    if (effect.scope == UnitEffect::Scope::Self)
        ValueModifierExtension::RemoveModifier(data, effect.property, effect.modifier());
}
void UnitEffectExtension::RemoveFrom(UnitEffectReference& effect, UnitFaction& faction)
{
    if (effect.scope == UnitEffect::Scope::Account)
        ValueModifierExtension::RemoveModifier(faction, effect.property, effect.modifier());
}

UnitEffectReference* UnitEffectExtension::ToUnitEffectModel(const std::string& MID)
{
    return UnitEffectTable::Find(MID);
}

// Filters the table instead of looking up each MID, so unknown MIDs are dropped without notice.
std::vector<UnitEffectReference*> UnitEffectExtension::ToUnitEffectModelList(const std::vector<std::string>& MIDs)
{
    if (MIDs.empty()) return {};
    return UnitEffectTable::i->FindReferences([&](const UnitEffectReference& effect) {
        return std::find(MIDs.begin(), MIDs.end(), effect.MID) != MIDs.end();
    });
}

bool UnitEffectExtension::IsValidUnitEffectModel(const std::string& model)
{
    return UnitEffectTable::Find(model);
}

std::string UnitEffectExtension::ToKeyText(const UnitEffectReference& effect)
{
    return Translation::Get(effect.translation.title);
}

std::string UnitEffectExtension::ToValueText(const UnitEffectReference& effect)
{
    if (effect.valueFormat.empty()) return {};
    return Translation::Get(effect.textFormat, ValueModifierExtension::ToValueText(effect.amount, effect.valueFormat));
}

std::string UnitEffectExtension::ToValueMinMaxText(const UnitEffectReference& effect,
                                                   const std::vector<std::string>& values)
{
    if (effect.valueFormat.empty()) return {};
    std::vector<float> amounts;
    for (const std::string& value : values)
        amounts.push_back(StringAndGenericTypeExchangeExtension::ToType<float>(value));
    // Without an element, minmax_element would return the end iterator, which must not be
    // dereferenced.
    if (amounts.empty()) amounts = {0};
    const auto [least, greatest] = std::minmax_element(amounts.begin(), amounts.end());
    const std::string from = ValueModifierExtension::ToValueText(*least, effect.valueFormat);
    const std::string to = ValueModifierExtension::ToValueText(*greatest, effect.valueFormat);
    // Compares the formatted texts, not the numbers: 10.1 and 10.4 become a single amount if the
    // format shows no decimals.
    return from == to ? from : Translation::Get(effect.rangeTextFormat, from, to);
}
