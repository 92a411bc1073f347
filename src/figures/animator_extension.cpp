/*
 * Each typed access first searches the animator's parameters for one whose name and kind both
 * match, so a name that exists under another kind counts as missing. The type of the value or
 * fallback selects the overload and with it the kind that is searched for; the overloads without a
 * value work on triggers.
 */
#include "figures/animator_extension.h"

#include <algorithm>

using enum AnimatorParameterKind;

bool AnimatorExtension::HasParameter(const Animator& animator, std::string_view name, AnimatorParameterKind kind)
{
    return std::ranges::any_of(animator.Parameters(), [&](const AnimatorParameter& parameter) {
        return parameter.name == name && parameter.kind == kind;
    });
}

void AnimatorExtension::Set(Animator& animator, std::string_view name, int value)
{
    // The argument's type matters: passing 1 for a Float parameter looks for an Int, finds none
    // and changes nothing, while 1.0f reaches it.
    if (HasParameter(animator, name, Int)) animator.SetInt(name, value);
}

void AnimatorExtension::Set(Animator& animator, std::string_view name, float value)
{
    if (HasParameter(animator, name, Float)) animator.SetFloat(name, value);
}

void AnimatorExtension::Set(Animator& animator, std::string_view name, bool value)
{
    if (HasParameter(animator, name, Bool)) animator.SetBool(name, value);
}

void AnimatorExtension::Set(Animator& animator, std::string_view trigger)
{
    if (HasParameter(animator, trigger, Trigger)) animator.SetTrigger(trigger);
}

void AnimatorExtension::Reset(Animator& animator, std::string_view trigger)
{
    if (HasParameter(animator, trigger, Trigger)) animator.ResetTrigger(trigger);
}

int AnimatorExtension::Get(const Animator& animator, std::string_view name, int fallback)
{
    return HasParameter(animator, name, Int) ? animator.GetInt(name) : fallback;
}

float AnimatorExtension::Get(const Animator& animator, std::string_view name, float fallback)
{
    return HasParameter(animator, name, Float) ? animator.GetFloat(name) : fallback;
}

bool AnimatorExtension::Get(const Animator& animator, std::string_view name, bool fallback)
{
    return HasParameter(animator, name, Bool) ? animator.GetBool(name) : fallback;
}
