// Effects. Each changes one value of a unit or of its whole faction, for example "power +4 %". Items and abilities name
// the effects that they have.
#pragma once

#include "core/modifiable_value.h"
#include "core/unit_enums.h"
#include "data/icon_data.h"
#include "data/tables.h"
#include "data/translation_data.h"
#include "units/unit_effect_enums.h"

#include <array>

struct UnitEffect {
    using Scope = UnitEffectScope;
    using Property = UnitEffectProperty;
};

class UnitEffectReference;

// Fills the placeholders in texts about an effect: {Name} with its title, {Factor} with its amount.
struct UnitEffectReferenceDisplayData {
    const UnitEffectReference* reference;

    std::string Tokenize(const std::string& format) const;
};

class UnitEffectReference : public InstanceReference {
public:
    std::string model;
    std::string group; // an item draws at most one of its random extra effects from each group
    int chance = 0;    // relative probability that an item draws this effect
    Rarity rarity = Rarity::None;
    IconData icon;
    TranslationData translation;
    std::string textFormat, rangeTextFormat; // translation terms for one amount, and for a range of amounts
    std::string valueFormat;                 // number format of the amount; if it is empty, no amount is shown
    UnitEffect::Scope scope = UnitEffect::Scope::Self;
    bool isNuff = false; // harmful
    UnitEffect::Property property = UnitEffect::Property::None;
    ValueModifier::Method method = ValueModifier::Method::ValueAdd;
    float amount = 0;
    std::array<std::string, 3> data;

    FIELDS(model, group, chance, rarity, scope, property, method, amount)
    void SubInitializeData(const InstanceScheme& row) override;

    // Returns the effect's modifier. All units with the effect share it, so that it can be found and removed again.
    const std::shared_ptr<ValueModifier>& modifier();
    // Makes a new modifier, after `method` or `amount` was changed. Values that have the old modifier keep it.
    void MakeData();
    UnitEffectReferenceDisplayData display() const { return {this}; }
    std::string GetTitle() const { return display().Tokenize(translation.title); }
    std::string ToString();

private:
    std::shared_ptr<ValueModifier> _modifier;
};

class UnitEffectTable : public ReferenceDatabase<UnitEffectTable, UnitEffectReference> {
    CLASS(UnitEffectTable, Database)
};

class UnitFaction;
class UnitPropertyData;

struct UnitEffectExtension {
    // Add or remove effects. Units ignore effects whose scope isn't `Self`, and factions those whose scope isn't
    // `Account`. An effect that was added twice counts twice, and has to be removed twice.
    static void AddTo(UnitEffectReference& effect, UnitPropertyData& data);
    static void AddTo(UnitEffectReference& effect, UnitFaction& faction);
    static void RemoveFrom(UnitEffectReference& effect, UnitPropertyData& data);
    static void RemoveFrom(UnitEffectReference& effect, UnitFaction& faction);
    template <class Target>
    static void AddTo(const std::vector<UnitEffectReference*>& effects, Target& target)
    {
        for (UnitEffectReference* effect : effects) AddTo(*effect, target);
    }
    template <class Target>
    static void RemoveFrom(const std::vector<UnitEffectReference*>& effects, Target& target)
    {
        for (UnitEffectReference* effect : effects) RemoveFrom(*effect, target);
    }

    static UnitEffectReference* ToUnitEffectModel(const std::string& MID);
    // Returns the effects with these MIDs, in the order of the table and without repetitions.
    static std::vector<UnitEffectReference*> ToUnitEffectModelList(const std::vector<std::string>& MIDs);
    static bool IsValidUnitEffectModel(const std::string& model);

    static std::string ToKeyText(const UnitEffectReference& effect);
    // Returns the amount as players see it, such as "25%"; empty if the effect shows no amount.
    static std::string ToValueText(const UnitEffectReference& effect);
    // Returns the range from the lowest to the highest amount, such as "10–25%"; a single amount if both look the same.
    static std::string ToValueMinMaxText(const UnitEffectReference& effect, const std::vector<std::string>& values);
};
