/*
 * Reads a dispatch's table row and creates its saved state.
 */
#include "account/dispatch.h"

#include <stdexcept>

DEFINE_CLASS(DispatchTable)

void DispatchReference::SubInitializeData(const InstanceScheme& row)
{
    icon = {row["icon_atlas"], row["icon_sprite"]};
    translation = {row["key_title"], row["key_description"]};
    require_time_string = row["require_time"];
    // Same format as DispatchSnapshot::GetSID: model "A" with idx 2 gives "A_2".
    MID = FormatText("{0}_{1}", model, idx);
}

DispatchSnapshot::DispatchSnapshot(const DispatchReference& reference)
    : InstanceSnapshot(reference), model(reference.model), idx(reference.idx)
{}

// Parses the text on each call, so a bad duration throws here and not in SubInitializeData.
TimeSpan DispatchReference::require_time() const
{
    const std::optional<TimeSpan> time = TimeSpan::Parse(require_time_string);
    if (!time) throw std::invalid_argument("Not A Duration: " + require_time_string);
    return *time;
}
