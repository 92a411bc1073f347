// The particles that something shows on a figure, each named by its template; an invalid text such as
// "None" is no particle.
#pragma once

#include "core/figure_enums.h"
#include "engine/fields.h"

#include <string>

class InstanceScheme;

// Played at once, at the figure's pivots.
struct FXAttachment {
    FigureStateID state = FigureStateID::None; // the state that shows it, if one does
    std::string muzzle;                        // at a point that the caller names
    std::string hud, center, origin;
    std::string shadow; // the only one that plays where no figure is

    FXAttachment() = default;
    FXAttachment(std::string muzzle, std::string hud, std::string center, std::string origin, std::string shadow)
        : muzzle(std::move(muzzle)), hud(std::move(hud)), center(std::move(center)), origin(std::move(origin)),
          shadow(std::move(shadow))
    {}

    // The columns of one moment, such as fx_enter_start_hud … fx_enter_start_shadow.
    FXAttachment(const InstanceScheme& row, const std::string& moment);

    FIELDS(state, muzzle, hud, center, origin, shadow)
    bool operator==(const FXAttachment&) const = default;
};

inline const FXAttachment noParticles("None", "None", "None", "None", "None");

// The four moments of something that takes time.
struct FXSequence {
    FXAttachment start, hit, abshit, end;

    FIELDS(start, hit, abshit, end)
    bool operator==(const FXSequence&) const = default;
};
