#include "account/dispatch.h"

#include <stdexcept>

DEFINE_CLASS(DispatchTable)

void DispatchReference::SubInitializeData(const DispatchScheme& scheme)
{
    model = scheme.model;
    idx = scheme.idx;
    icon = {scheme.icon_atlas, scheme.icon_sprite};
    translation = {scheme.key_title, scheme.key_description};
    enable_condition = scheme.enable_condition;
    require_unit = scheme.require_unit;
    require_time_string = scheme.require_time;
    reward = scheme.reward;
}

TimeSpan DispatchReference::require_time() const
{
    const std::optional<TimeSpan> time = TimeSpan::Parse(require_time_string);
    if (!time) throw std::invalid_argument("Not A Duration: " + require_time_string);
    return *time;
}
