#include "abilities/buff_table.h"

#include "common/translation.h"
#include "figures/fx_columns.h"

#include <cmath>

DEFINE_CLASS(BuffTable)
DEFINE_CLASS(BuffMethodTable)

void BuffReference::SubInitializeData(const BuffScheme& scheme)
{
    model = scheme.model;
    translation = {scheme.key_title, scheme.key_description};
    category = scheme.category;
    icon = {scheme.icon_atlas, scheme.icon_sprite};
    isNuff = scheme.is_nuff;
    target = scheme.target;
    level = scheme.level;
    script = scheme.script;
    element = scheme.element;
    property = scheme.property;
    method = scheme.method;
    flag = scheme.flag;
    duration = scheme.duration;
    amount = scheme.amount;
    damage = {scheme.damage_factor, scheme.damage_bonus, scheme.damage_is_heal, scheme.damage_context};
    force = {scheme.force_duration, scheme.force_distance, scheme.force_is_pull, scheme.force_origin};
    data = {scheme.data_0, scheme.data_1, scheme.data_2};
    fx = scheme.fx;
}

std::string BuffReference::Tokenize(const std::string& format) const
{
    // The amount has no sign: the texts say whether something grows or shrinks.
    return TranslationExtensions::Tokenize(
        format, {"{Name}", "{Factor}", "{Amount}", "{Duration}", "{Element}", "{DealOrHeal}"},
        {Translation::Get(translation.title), ToText(damage.factor * 100, "0.#"), ToText(std::abs(amount) * 100, "0.#"),
         ToText(duration, "#.#"), ElementExtensions::ToTranslationKey(element),
         damage.isHeal ? "Buff_Tooltip_Segment_Heal" : "Buff_Tooltip_Segment_Deal"});
}

BuffMethod BuffMethodTable::Find(const std::string& category)
{
    const BuffMethodReference* row = ReferenceDatabase::Find(category);
    return row ? row->method : BuffMethod::SoftExtendBySID;
}

#define BUFF_MOMENTS toggle, start, hit, end

class BuffFxScheme : public ModelScheme {
public:
    FOR_EACH(FX_MEMBERS, BUFF_MOMENTS)

    FIELDS(model FOR_EACH(FX_COLUMNS, BUFF_MOMENTS))
};

void BuffFxReference::SubInitializeData(const BuffFxScheme& scheme)
{
    model = scheme.model;
    data = {FX_ATTACHMENT(start), FX_ATTACHMENT(hit), noParticles, FX_ATTACHMENT(end)};
}

BuffFxTable::BuffFxTable() = default;
BuffFxTable::~BuffFxTable() = default;
DEFINE_CLASS(BuffFxTable)
