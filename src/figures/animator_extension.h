// Safe access to an animator's parameters: setting a parameter that doesn't exist does nothing, and reading it returns
// the fallback. An inactive animator has no parameters.
#pragma once

#include "engine/animator.h"

#include <map>
#include <string_view>
#include <vector>

struct AnimatorExtension {
    static bool HasParameter(const Animator& animator, std::string_view name, AnimatorParameterKind kind);

    static void Set(Animator& animator, std::string_view name, int value);
    static void Set(Animator& animator, std::string_view name, float value);
    static void Set(Animator& animator, std::string_view name, bool value);
    static void Set(Animator& animator, std::string_view trigger);
    static void Reset(Animator& animator, std::string_view trigger);
    static int Get(const Animator& animator, std::string_view name, int fallback);
    static float Get(const Animator& animator, std::string_view name, float fallback);
    static bool Get(const Animator& animator, std::string_view name, bool fallback);

    // Set, reset or get a parameter of several animators.
    template <class... Arguments>
    static void Set(const std::vector<Animator*>& animators, std::string_view name, Arguments... value)
    {
        for (Animator* animator : animators) Set(*animator, name, value...);
    }
    static void Reset(const std::vector<Animator*>& animators, std::string_view trigger)
    {
        for (Animator* animator : animators) Reset(*animator, trigger);
    }
    template <class T>
    static std::map<Animator*, T> Get(const std::vector<Animator*>& animators, std::string_view name, T fallback)
    {
        std::map<Animator*, T> values;
        for (Animator* animator : animators) values[animator] = Get(*animator, name, fallback);
        return values;
    }
};
