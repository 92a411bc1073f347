// The particles that appear on a figure, for example when it is hit. Each field is the name of a particle's template,
// or "None".
#pragma once

#include "core/figure_enums.h"
#include "engine/fields.h"

#include <string>

class InstanceScheme;

// A group of particles that appear together, each at another point of the figure.
struct FXAttachment {
    // The state in which the particles appear. Only used in HudSettings::stateParticle.
    FigureStateID state = FigureStateID::None;
    std::string muzzle; // at the point from which an ability is fired
    std::string hud, center, origin;
    std::string shadow; // on the ground; the only particle that can also appear without a figure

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

// The particles of an ability, a buff or a figure's entry or exit: at its start, at each hit and at its end. `abshit`
// appears in addition to `hit`, but not on every unit that an ability hits (see abilities/ability_fx.h).
struct FXSequence {
    FXAttachment start, hit, abshit, end;

    FIELDS(start, hit, abshit, end)
    bool operator==(const FXSequence&) const = default;
};
