// The definitions of buffs: what changes for a unit, or befalls it, for a while. Beside them, how buffs of
// one category stack and which particles they show.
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

// What texts may say of a buff: {Name}, {Factor}, {Amount}, {Duration}, {Element} and {DealOrHeal}.
struct BuffReferenceDisplayData {
    const BuffReference* reference;

    std::string Tokenize(const std::string& format) const;
};

class BuffReference : public InstanceReference {
public:
    struct DamageData {
        float factor = 0, bonus = 0; // of what a hit of the ability would do, and beside it
        bool isHeal = false;
        BuffContext context = BuffContext::None; // when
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
    std::string category; // buffs of one category stack by its method
    IconData icon;
    bool isNuff = false;                 // harmful
    std::vector<SearchAttribute> target; // only units that carry all these tags receive it
    int level = 0;                       // strong buffs resist being taken away
    BuffScript script = BuffScript::ModifyStat;
    Element element = Element::None;
    // The value that changes, and the condition that holds, while the buff lasts.
    UnitEffectProperty property = UnitEffectProperty::None;
    ValueModifier::Method method = ValueModifier::Method::ValueAdd;
    UnitEffectProperty flag = UnitEffectProperty::None;
    float duration = 0; // seconds, unless whoever adds it says otherwise
    float amount = 0;
    DamageData damage;
    ForceData force;
    std::array<std::string, 3> data; // for the script
    std::string fx;                  // the model of its particles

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
    // A category without a row extends softly.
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
