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

class BuffScheme : public ModelScheme {
public:
    std::string key_title, key_description, category, icon_atlas, icon_sprite;
    bool is_nuff = false;
    std::vector<SearchAttribute> target;
    int level = 0;
    BuffScript script = BuffScript::ModifyStat;
    Element element = Element::None;
    UnitEffectProperty property = UnitEffectProperty::None;
    ValueModifier::Method method = ValueModifier::Method::ValueAdd;
    UnitEffectProperty flag = UnitEffectProperty::None;
    float duration = 0, amount = 0, damage_factor = 0, damage_bonus = 0;
    bool damage_is_heal = false;
    BuffContext damage_context = BuffContext::None;
    float force_duration = 0, force_distance = 0;
    bool force_is_pull = false;
    BuffOrigin force_origin = BuffOrigin::None;
    std::string data_0, data_1, data_2, fx;

    FIELDS(model, key_title, key_description, category, icon_atlas, icon_sprite, is_nuff, target, level, script,
           element, property, method, flag, duration, amount, damage_factor, damage_bonus, damage_is_heal,
           damage_context, force_duration, force_distance, force_is_pull, force_origin, data_0, data_1, data_2, fx)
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
    bool isNuff = false;                 // never stolen, passed on nor taken away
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

    void SubInitializeData(const BuffScheme& scheme);

    // With {Name}, {Factor}, {Duration}, {Element} and {DealOrHeal} filled in.
    std::string GetTitle() const { return Tokenize(translation.title); }
    std::string GetDescription() const { return Tokenize(translation.description); }

private:
    std::string Tokenize(const std::string& format) const;
};

class BuffTable : public ReferenceDatabase<BuffTable, BuffScheme, BuffReference> {
    CLASS(BuffTable, Database)
};

struct BuffMethodData {
    std::string category;
    BuffMethod method = BuffMethod::Ignore;

    FIELDS(category, method)
};

class BuffMethodScheme : public InstanceScheme, public BuffMethodData {
protected:
    std::string GetMID() const override { return category; }
};

class BuffMethodReference : public InstanceReference, public BuffMethodData {
public:
    void SubInitializeData(const BuffMethodData& row) { BuffMethodData::operator=(row); }
};

class BuffMethodTable : public ReferenceDatabase<BuffMethodTable, BuffMethodScheme, BuffMethodReference> {
    CLASS(BuffMethodTable, Database)
    // A category without a row extends softly.
    static BuffMethod Find(const std::string& category);
};

class BuffFxScheme;

class BuffFxReference : public InstanceReference {
public:
    std::string model;
    FXSequence data;

    void SubInitializeData(const BuffFxScheme& scheme);
};

class BuffFxTable : public ReferenceDatabase<BuffFxTable, BuffFxScheme, BuffFxReference> {
    CLASS(BuffFxTable, Database)
    BuffFxTable();
    ~BuffFxTable() override;
};
