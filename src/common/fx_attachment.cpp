/*
 * Reads a group's particle names from a row, joining `moment` with one suffix per point; only the
 * muzzle has a fallback, "None".
 */
#include "common/fx_attachment.h"

#include "data/instance_scheme.h"

FXAttachment::FXAttachment(const InstanceScheme& row, const std::string& moment)
{
    std::string column;
    const auto at = [&](const char* place) { return row[(column = moment) += place]; };
    muzzle = at("_muzzle").Or(std::string("None"));
    hud = at("_hud");
    center = at("_center");
    origin = at("_origin");
    shadow = at("_shadow");
}
