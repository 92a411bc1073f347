/*
 * Looks up the tint stored for a skin state and returns a pointer into the settings object itself,
 * so callers read the current values and own nothing.
 */
#include "figures/figure_state_colors.h"

DEFINE_CLASS(FigureStateColors)

const FigureStateColors::Context* FigureStateColors::Find(SkinStateName state) const
{
    switch (state) {
    case SkinStateName::Focused: return &focused;
    case SkinStateName::Stucked: return &stucked;
    case SkinStateName::Stonized: return &stonized;
    case SkinStateName::Frozen: return &frozen;
    case SkinStateName::Sentenced: return &sentenced;
    case SkinStateName::Chilling: return &chilling;
    case SkinStateName::Burning: return &burning;
    case SkinStateName::Poisoned: return &poisoned;
    case SkinStateName::Invisible: return &invisible;
    case SkinStateName::Berserked: return &berserked;
    // `Normal` has no tint and ends in the `nullptr` below, as would a value without a case here,
    // so callers must test the result before they read it.
    case SkinStateName::Normal: break;
    }
    return nullptr;
}
