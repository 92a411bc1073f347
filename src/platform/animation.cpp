/*
 * Finds a controller's clip by name: the first match wins, and null means none.
 */
#include "platform/animation.h"

DEFINE_CLASS(AnimatorStateListener)
DEFINE_CLASS(AnimatorController)

const AnimationClip* AnimatorController::FindClip(std::string_view clip) const
{
    for (const AnimationClip& candidate : clips)
        if (candidate.name == clip) return &candidate;
    return nullptr;
}
