/*
 * Plays clips on a figure's animator at the speed that fits a wanted duration, and passes clip
 * events back to the figure's current state. Clip tables are shared between bodies of the same
 * name and filled by the first one that needs them. Requests run from Play through ClipLength to
 * PlayMotion; in return, animation events arrive as OnMotionHit, and the exit of an animator state
 * arrives as OnMotionEnd.
 */
#include "figures/motion_control.h"

#include "core/strings.h"
#include "figures/breath.h"

#include <algorithm>

DEFINE_CLASS(MotionControl)
DEFINE_CLASS(AnimatorStateBehaviour)

void MotionControl::CacheComponents()
{
    ClipMap& known = clipList[figure->figureName];
    // If several entries name the same state, emplace keeps the first. A table that stays empty is
    // tried again by the next body.
    if (known.empty())
        for (const auto& [state, clip] : figure->animator->Clips()) known.emplace(state, clip);
    // The pointer stays valid when other bodies add their tables, because an unordered_map doesn't
    // move its elements when it grows.
    clips = &known;
}

const AnimationClip* MotionControl::FindClip(std::string_view state) const
{
    // No table is set until CacheComponents has run; callers then see the same result as for a
    // missing clip.
    if (!clips) return nullptr;
    const auto found = clips->find(std::string(state));
    return found == clips->end() ? nullptr : found->second;
}

float MotionControl::ClipLength(std::string_view state) const
{
    const AnimationClip* clip = FindClip(state);
    return clip ? clip->length : 0;
}

void MotionControl::Play(std::string_view state, float duration, bool isCrossFade, bool forceStart)
{
    // The factor is length over duration: a clip of 2 seconds that must take 0.5 plays at 4 times
    // its speed. The tests also keep a zero duration out of the division.
    if (const float length = ClipLength(state); length > 0 && duration > 0)
        PlayMotion(state, length / duration, isCrossFade, forceStart);
}

void MotionControl::PlayMotion(std::string_view state, float speedFactor, bool isCrossFade, bool forceStart)
{
    if (!figure || !figure->animator) return;
    if (forceStart || !IsName(state)) {
        // Records the request, not what the animator shows: it keeps this name after the clip has
        // ended, so repeating a motion needs `forceStart`.
        stateName = state;
        figure->animator->Play(state, isCrossFade ? 0.01f : 0);
    }
    // Set even when the state isn't restarted, so a running motion adapts to a new duration.
    figure->animator->SetFloat("SpeedScale", speedFactor);
}

bool MotionControl::IsName(std::string_view state) const
{
    return !StringValidationExtension::IsNull(stateName) && stateName == state;
}

void MotionControl::OnAnimationEvent(const AnimationEvent& event)
{
    // Only these clip events count as hits. The others play sounds and effects, or switch the effects of breath.h.
    static constexpr std::string_view hits[] = {"Hit",     "IdleHit",   "IdleEnd",  "MoveHit",
                                                "MoveEnd", "AttackHit", "SkillHit", "PassiveHit",
                                                "StunHit", "RetireHit", "Footstep"};
    // Names must match exactly, including case. The state is tested as well, since it is null
    // while the machine doesn't run.
    if (figure && figure->AI && figure->AI->state && std::ranges::count(hits, event.name))
        figure->AI->state->OnMotionHit(event);
}

void MotionControl::OnAnimatorStateExit()
{
    if (figure && figure->AI && figure->AI->state) figure->AI->state->OnMotionEnd();
}

// --- AnimatorStateBehaviour

void AnimatorStateBehaviour::OnStateEnter(Animator& animator, const AnimatorStateInfo&, int, const AnimatorController&)
{
    if (auto* breaths = animator.object().Get<BreathControl>()) breaths->EndBreath();
}

void AnimatorStateBehaviour::OnStateExit(Animator& animator, const AnimatorStateInfo&, int)
{
    // The end is reported before the breath is stopped, so the figure may already have chosen its
    // next state by then.
    if (auto* motions = animator.object().Get<MotionControl>()) motions->OnAnimatorStateExit();
    if (auto* breaths = animator.object().Get<BreathControl>()) breaths->EndBreath();
}
