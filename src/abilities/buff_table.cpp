/*
 * Turns rows of the buff tables into definitions, and fills in the texts that players read about a
 * buff. The simple columns are named by FIELDS in the classes; the code here adds those that go
 * into nested structs.
 */
#include "abilities/buff_table.h"

#include "abilities/ability_display_data.h"
#include "common/translation.h"

#include <cmath>

DEFINE_CLASS(BuffTable)
DEFINE_CLASS(BuffMethodTable)
DEFINE_CLASS(BuffFxTable)

void BuffReference::SubInitializeData(const InstanceScheme& row)
{
    translation = {row["key_title"], row["key_description"]};
    icon = {row["icon_atlas"], row["icon_sprite"]};
    isNuff = row["is_nuff"];
    damage = {row["damage_factor"], row["damage_bonus"], row["damage_is_heal"], row["damage_context"]};
    force = {row["force_duration"], row["force_distance"], row["force_is_pull"], row["force_origin"]};
    data = {row["data_0"], row["data_1"], row["data_2"]};
}

std::string BuffReferenceDisplayData::Tokenize(const std::string& format) const
{
    // {Amount} has no sign: the text around it says whether the value grows or shrinks.
    const BuffReference& buff = *reference;
    // Tokens and values are paired by position, so both lists must keep the same order. A factor
    // of 0.25 is shown as 25, and an amount of -0.3 as 30.
    return TranslationExtensions::Tokenize(
        format, {"{Name}", "{Factor}", "{Amount}", "{Duration}", "{Element}", "{DealOrHeal}"},
        {Translation::Get(buff.translation.title), ToText(buff.damage.factor * 100, "0.#"),
         ToText(std::abs(buff.amount) * 100, "0.#"), ToText(buff.duration, "#.#"),
         ElementExtensions::ToTranslationKey(buff.element),
         buff.damage.isHeal ? "Buff_Tooltip_Segment_Heal" : "Buff_Tooltip_Segment_Deal"});
}

BuffMethod BuffMethodTable::Find(const std::string& category)
{
    // Rows are found by category because BuffMethodReference uses it as its MID.
    const BuffMethodReference* row = ReferenceDatabase::Find(category);
    return row ? row->method : BuffMethod::SoftExtendBySID;
}

void BuffFxReference::SubInitializeData(const InstanceScheme& row)
{
    // The order is that of the moments in FXSequence. The third has no column and stays without
    // particles.
    data = {{row, "fx_start"}, {row, "fx_hit"}, noParticles, {row, "fx_end"}};
    row.IgnoreColumns({"fx_toggle_hud", "fx_toggle_center", "fx_toggle_origin", "fx_toggle_shadow"});
}
