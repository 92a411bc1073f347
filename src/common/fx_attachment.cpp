#include "common/fx_attachment.h"

#include "data/instance_scheme.h"

FXAttachment::FXAttachment(const InstanceScheme& row, const std::string& moment)
    : muzzle(row[moment + "_muzzle"].Or(std::string("None"))), hud(row[moment + "_hud"]),
      center(row[moment + "_center"]), origin(row[moment + "_origin"]), shadow(row[moment + "_shadow"])
{}
