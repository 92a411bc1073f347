// The particles that appear on a figure, for example when it is hit. Each field is the name of a particle's template,
// or "None".
#pragma once

#include "core/figure_enums.h"
#include "engine/fields.h"

#include <string>

class InstanceScheme;

// A group of particles that appear together, each at another point of the figure.
struct FXAttachment {
    FigureStateID state = FigureStateID::None; // the state that shows them; only used in HudSettings::stateParticle
    std::string muzzle;                        // at the muzzle of an ability
    std::string hud, center, origin;
    std::string shadow; // the only one that also appears at a place without a figure

    FXAttachment() = default;
    FXAttachment(std::string muzzle, std::string hud, std::string center, std::string origin, std::string shadow)
        : muzzle(std::move(muzzle)), hud(std::move(hud)), center(std::move(center)), origin(std::move(origin)),
          shadow(std::move(shadow))
    {}

    // Reads the columns that begin with `moment`, such as fx_enter_start_hud and fx_enter_start_shadow.
    FXAttachment(const InstanceScheme& row, const std::string& moment);

    FIELDS(state, muzzle, hud, center, origin, shadow)
    bool operator==(const FXAttachment&) const = default;
};

inline const FXAttachment noParticles("None", "None", "None", "None", "None");

// The particles for the start, the hits and the end of something. `abshit` appears in addition to `hit`, but when an
// ability hits several units, only on the first.
struct FXSequence {
    FXAttachment start, hit, abshit, end;

    FIELDS(start, hit, abshit, end)
    bool operator==(const FXSequence&) const = default;
};
