// Effects: one change of one value each, which items, abilities, formations and forces give to a unit or
// to the player's whole side.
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

// What texts may say of an effect: {Name} is its title, {Factor} its amount.
struct UnitEffectReferenceDisplayData {
    const UnitEffectReference* reference;

    std::string Tokenize(const std::string& format) const;
};

class UnitEffectReference : public InstanceReference {
public:
    std::string model;
    std::string group; // options of items are drawn by group, rarity and chance
    int chance = 0;
    Rarity rarity = Rarity::None;
    IconData icon;
    TranslationData translation;
    std::string textFormat, rangeTextFormat; // terms with one place and with two
    std::string valueFormat;                 // without one the amount isn't shown
    UnitEffect::Scope scope = UnitEffect::Scope::Self;
    bool isNuff = false; // harmful
    UnitEffect::Property property = UnitEffect::Property::None;
    ValueModifier::Method method = ValueModifier::Method::ValueAdd;
    float amount = 0;
    std::array<std::string, 3> data;

    FIELDS(model, group, chance, rarity, scope, property, method, amount)
    void SubInitializeData(const InstanceScheme& row) override;

    // The one modifier that all who carry the effect share, so that it can be taken away again.
    const std::shared_ptr<ValueModifier>& modifier();
    // Makes it anew after a change of method or amount; values that hold the old one keep it.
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
    // On a unit only effects for itself take hold, on a side only those for the account. What is added twice
    // counts twice and is taken off one at a time.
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
    // In the order of the table, each once.
    static std::vector<UnitEffectReference*> ToUnitEffectModelList(const std::vector<std::string>& MIDs);
    static bool IsValidUnitEffectModel(const std::string& model);

    static std::string ToKeyText(const UnitEffectReference& effect);
    // "+25%"; empty for an effect that shows no value.
    static std::string ToValueText(const UnitEffectReference& effect);
    // From the least to the greatest of the amounts, or one text when they look alike.
    static std::string ToValueMinMaxText(const UnitEffectReference& effect, const std::vector<std::string>& values);
};
