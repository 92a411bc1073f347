/*
 * Turns a translated ability text into its final form by replacing tokens in braces with the
 * ability's values. Tokenize works in two passes over the same text. The first goes through the
 * fixed `tokens` table, whose functions read the ability's data or look up its summon and buffs.
 * The second finds the remaining tokens that start with "{Buff." and asks BuffValue for each. The
 * order matters, because list tokens such as "{Buff.Target.ALL.Descriptions}" have the same start
 * and would end the second pass if they were still there.
 */
#include "abilities/ability_display_data.h"

#include "abilities/ability_summon.h"
#include "abilities/buff_table.h"
#include "common/translation.h"
#include "core/format.h"
#include "core/strings.h"
#include "engine/utf8.h"
#include "units/unit_effect.h"
#include "units/unit_reference.h"
#include "units/value_modifier_extension.h"

#include <algorithm>
#include <cmath>

namespace {
using Data = AbilityDisplayData;

std::string Percent(float factor)
{
    return ValueModifierExtension::ToValueText(factor, "M");
}

// A translation can supply its own separator. Without one, "Burn" and "Slow" become "Burn, Slow".
std::string Listed(const std::vector<std::string>& texts)
{
    constexpr const char* separator = "Common_Separator";
    return StringArrayExchangeExtension::Join(texts,
                                              Translation::Exists(separator) ? Translation::Get(separator) : ", ");
}

// The list is a template argument, so each list has a plain function whose address fits
// `Token::value`.
template <auto receivers>
std::string Buffs(const Data& ability)
{
    return Data::GetCommaSeparatedBuffDescriptions(ability.buff.*receivers);
}

// Returns the title from the figure's translation data, which Tokenize then passes through
// Translation::Get. The result is empty if the summon, its unit or the unit's figure can't be
// found.
std::string SummonedUnitName(const Data& ability)
{
    const AbilitySummonReference* summon = AbilitySummonTable::Find(ability.summonModel);
    const UnitReference* unit = summon ? summon->GetSummonUnitReference() : nullptr;
    const UnitFigureReference* figure = unit ? unit->figure() : nullptr;
    return figure ? figure->translation.title : "";
}

std::string SummonDuration(const Data& ability)
{
    const AbilitySummonReference* summon = AbilitySummonTable::Find(ability.summonModel);
    return summon ? ToText(summon->summonDuration, "#.#") : "";
}

// `name` includes the braces, since it is searched for and replaced as a whole.
struct Token {
    std::string_view name;
    std::string (*value)(const Data& ability);
};

// The order counts: a value that Tokenize has inserted is searched for the tokens further down.
// The lambdas capture nothing, because only then do they convert to the function pointer in
// `Token`.
constexpr Token tokens[] = {
    {"{Main.Power.Factor}", [](const Data& ability) { return Percent(ability.main.power.casterBase); }},
    {"{Splash.Power.Factor}", [](const Data& ability) { return Percent(ability.splash.power.casterBase); }},
    {"{Main.Element}", [](const Data& ability) { return ElementExtensions::ToTranslationKey(ability.main.element); }},
    {"{Splash.Element}",
     [](const Data& ability) { return ElementExtensions::ToTranslationKey(ability.splash.element); }},
    {"{Projectile.Speed}", [](const Data& ability) { return ToText(ability.projectile.speed, "#.#"); }},
    {"{Summon.Unit.Name}", SummonedUnitName},
    {"{Summon.Unit.Duration}", SummonDuration},
    // Despite its name, the number of projectiles.
    {"{Summon.Unit.Count}", [](const Data& ability) { return ToText(ability.projectile.deploy.count); }},
    {"{Buff.Caster.ALL.Descriptions}", Buffs<&AbilityBuffData::self>},
    {"{Buff.Target.ALL.Descriptions}", Buffs<&AbilityBuffData::target>},
    {"{Buff.Splash.ALL.Descriptions}", Buffs<&AbilityBuffData::splash>},
    {"{Buff.Ally.ALL.Descriptions}", Buffs<&AbilityBuffData::ally>},
    {"{Buff.Enemy.ALL.Descriptions}", Buffs<&AbilityBuffData::enemy>},
    {"{Buff.Self.ALL.Descriptions}", Buffs<&AbilityBuffData::self>},
    {"{Projectile.Passive.ALL.Descriptions}",
     [](const Data& ability) { return Data::GetCommaSeparatedUnitEffectTitles(ability.projectile.passiveList); }},
};
}

std::string ElementExtensions::ToTranslationKey(Element element)
{
    // The upper case covers the prefix as well as the element, so "#Enum_Element_Fire" becomes
    // "#ENUM_ELEMENT_FIRE".
    return ToUpper(FormatText("#Enum_Element_{0}", element));
}

std::string AbilityDisplayData::GetCommaSeparatedBuffDescriptions(const std::vector<std::string>& models)
{
    std::vector<std::string> descriptions;
    for (const std::string& model : models)
        if (const BuffReference* buff = BuffTable::Find(model)) descriptions.push_back(buff->GetDescription());
    return Listed(descriptions);
}

// Unlike the models of buffs, the effects aren't checked, so the list must not contain null
// pointers.
std::string AbilityDisplayData::GetCommaSeparatedUnitEffectTitles(const std::vector<UnitEffectReference*>& effects)
{
    std::vector<std::string> titles;
    for (const UnitEffectReference* effect : effects) titles.push_back(effect->GetTitle());
    return Listed(titles);
}

std::string AbilityDisplayData::Tokenize(std::string_view term) const
{
    std::string text = Translation::Get(term, Translation::MessageOption::SingleLine);
    // Values are computed only for tokens that occur in the text. They go through Translation::Get
    // as well, which turns an element's key into its name.
    for (const Token& token : tokens)
        if (text.find(token.name) != text.npos)
            text = StringManipulationExtension::Replace(text, token.name, Translation::Get(token.value(*this)));

    // Fills in the values of single buffs. Stops at the first token without a value. The tokens after it stay as they
    // are, unless they also occur before it.
    std::vector<std::pair<std::string, std::string>> filled;
    // This loop only collects. Replacing here would change the length of the text and make `start`
    // and `end` wrong.
    for (std::size_t start = 0, end; (start = text.find("{Buff.", start)) != text.npos; start = end) {
        end = text.find('}', start);
        if (end == text.npos) break;
        // Cuts off the braces. In "{Buff.Self.Rage.Name}" at the start of the text, `start` is 0
        // and `end` is 20, so the 19 characters from position 1 are passed on.
        const auto value = BuffValue(std::string_view(text).substr(start + 1, end - start - 1));
        if (!value) break;
        filled.emplace_back(text.substr(start, end - start + 1), *value);
    }
    for (const auto& [token, value] : filled) text = StringManipulationExtension::Replace(text, token, value);
    return text;
}

// Returns the value of a token such as "Buff.Target.Burn.Duration", which names a list of buffs, a buff in that list,
// and the buff's Name, Factor, Amount or Duration. Returns `nullopt` if the ability has no such value.
std::optional<std::string> AbilityDisplayData::BuffValue(std::string_view token) const
{
    const std::vector<std::string_view> parts = StringManipulationExtension::Split(token, '.');
    // A model with a dot in its name would give more than four parts and so has no value here.
    if (parts.size() != 4) return {};
    const std::string_view who = parts[1], model = parts[2], field = parts[3];
    const std::vector<std::string>* models = who == "Target"   ? &buff.target
                                             : who == "Splash" ? &buff.splash
                                             : who == "Self"   ? &buff.self
                                             : who == "Ally"   ? &buff.ally
                                             : who == "Enemy"  ? &buff.enemy
                                                               : nullptr;
    // The buff must be in the named list of this ability. A row in BuffTable alone isn't enough.
    if (!models || std::find(models->begin(), models->end(), model) == models->end()) return {};
    const BuffReference* found = BuffTable::Find(std::string(model));
    if (!found) return {};
    if (field == "Name") return Translation::Get(found->translation.title);
    if (field == "Factor") return ToText(found->damage.factor, "F1");
    // Shown as a percentage without its sign: an amount of -0.25 gives 25, so the text itself has
    // to say whether the buff raises or lowers something.
    if (field == "Amount") return ToText(std::abs(found->amount) * 100, "0.#");
    if (field == "Duration") return ToText(found->duration, "F1");
    return {};
}
