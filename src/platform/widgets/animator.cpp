/*
 * Restarts the tweens of the first state with the given name, and sets one speed on the tweens of
 * every state. Empty references to tweens are skipped.
 */
#include "platform/widgets/animator.h"

DEFINE_CLASS(Animator)

bool Animator::Play(std::string_view name)
{
    for (const State& state : states) {
        if (state.name != name) continue;
        for (const Ref<Tweener>& tween : state.tweens)
            if (tween) {
                tween->ToBeginning();
                tween->PlayForward();
            }
        return true;
    }
    return false;
}

void Animator::SetSpeed(float value)
{
    speed = value;
    for (const State& state : states)
        for (const Ref<Tweener>& tween : state.tweens)
            if (tween) tween->speed = value;
}
