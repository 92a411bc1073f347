/*
 * Looks up a controller's contents, falling back along its chain of base controllers.
 */
#include "engine/animation.h"

DEFINE_CLASS(AnimatorStateListener)
DEFINE_CLASS(AnimatorController)

const AnimationClip* AnimatorController::FindClip(std::string_view clip) const
{
    for (const AnimationClip& candidate : clips)
        if (candidate.name == clip) return &candidate;
    // The recursion ends at a controller without a base, so the chain must not loop.
    return base ? base->FindClip(clip) : nullptr;
}

const std::vector<AnimatorParameter>& AnimatorController::Parameters() const
{
    // Lists aren't merged: a single parameter here hides all of the base's.
    return parameters.empty() && base ? base->Parameters() : parameters;
}

const std::vector<AnimatorController::State>& AnimatorController::States() const
{
    return states.empty() && base ? base->States() : states;
}
