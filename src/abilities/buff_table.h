// The definitions of buffs and of their particles, and for each category what happens when a unit gets a buff that it
// already has.
#pragma once

#include "common/fx_attachment.h"
#include "core/ability_enums.h"
#include "core/modifiable_value.h"
#include "data/icon_data.h"
#include "data/tables.h"
#include "data/translation_data.h"
#include "units/search_attribute.h"
#include "units/unit_effect_enums.h"

#include <array>

class BuffReference;

// Fills the tokens in a buff's texts: {Name}, {Factor}, {Amount}, {Duration}, {Element} and {DealOrHeal}.
struct BuffReferenceDisplayData {
    const BuffReference* reference;

    std::string Tokenize(const std::string& format) const;
};

class BuffReference : public InstanceReference {
public:
    struct DamageData {
        float factor = 0, bonus = 0; // a share of the damage of one hit of the ability, and fixed health points
        bool isHeal = false;
        BuffContext context = BuffContext::None; // when it applies; with Tick, the amounts are per second
        bool isValid() const { return factor > 0 || bonus > 0; }
    };
    // A push, or a pull.
    struct ForceData {
        float duration = 0, distance = 0;
        bool isPull = false;
        BuffOrigin origin = BuffOrigin::None;
        bool isValid() const { return duration > 0 && distance > 0; }
    };

    std::string model;
    TranslationData translation;
    std::string category; // row in BuffMethodTable: what happens if the unit already has this buff
    IconData icon;
    bool isNuff = false;                 // harmful
    std::vector<SearchAttribute> target; // only units that carry all these tags receive it
    int level = 0;                       // Buff::StealBuff and the like only affect buffs up to a given level
    BuffScript script = BuffScript::ModifyStat;
    Element element = Element::None;
    // While the buff lasts, `method` and `amount` change `property`, and the condition `flag` is set.
    UnitEffectProperty property = UnitEffectProperty::None;
    ValueModifier::Method method = ValueModifier::Method::ValueAdd;
    UnitEffectProperty flag = UnitEffectProperty::None;
    float duration = 0; // seconds; Buff::Add can override it
    float amount = 0;
    DamageData damage;
    ForceData force;
    std::array<std::string, 3> data; // for the script; not used yet
    std::string fx;                  // its row in BuffFxTable

    FIELDS(model, category, target, level, script, element, property, method, flag, duration, amount, fx)
    void SubInitializeData(const InstanceScheme& row) override;

    BuffReferenceDisplayData display() const { return {this}; }
    std::string GetTitle() const { return display().Tokenize(translation.title); }
    std::string GetDescription() const { return display().Tokenize(translation.description); }
};

class BuffTable : public ReferenceDatabase<BuffTable, BuffReference> {
    CLASS(BuffTable, Database)
};

class BuffMethodReference : public InstanceReference {
public:
    std::string category;
    BuffMethod method = BuffMethod::Ignore;

    FIELDS(category, method)
    void SubInitializeData(const InstanceScheme&) override { MID = category; }
};

class BuffMethodTable : public ReferenceDatabase<BuffMethodTable, BuffMethodReference> {
    CLASS(BuffMethodTable, Database)
    // Returns SoftExtendBySID for a category without a row.
    static BuffMethod Find(const std::string& category);
};

class BuffFxReference : public InstanceReference {
public:
    std::string model;
    FXSequence data;

    FIELDS(model)
    void SubInitializeData(const InstanceScheme& row) override;
};

class BuffFxTable : public ReferenceDatabase<BuffFxTable, BuffFxReference> {
    CLASS(BuffFxTable, Database)
};
