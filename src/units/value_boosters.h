// Boosters: factors that make hits stronger or weaker under certain circumstances. A copy gets the values after
// clamping, but neither the clamps nor the listeners. ToBattleScoreFactor() returns the factor by which a
// block or resistance multiplies a unit's defence score.
//
//   booster.Set(ContextualFactor::fire, booster[ContextualFactor::fire] + 0.2f);
#pragma once

#include "engine/enum.h"
#include "engine/event.h"

#include <array>
#include <string>
#include <vector>

class InstanceScheme;

// A booster that takes effect with the probability `chance`, such as a critical hit or a block.
class ConditionalValueBooster {
public:
    ConditionalValueBooster() = default;
    ConditionalValueBooster(float chance, float factor, float bonus) { Reset(chance, factor, bonus); }
    ConditionalValueBooster(const ConditionalValueBooster& source) { Reset(source); }
    ConditionalValueBooster& operator=(const ConditionalValueBooster& source)
    {
        Reset(source);
        return *this;
    }

    Event<ConditionalValueBooster&> onChange; // raised once for each changed value

    float chance() const { return _chance; }
    float factor() const { return _factor; } // relative: 0.5 is 50 % more
    float bonus() const { return _bonus; }   // absolute
    float ToBattleScoreFactor() const { return _chance * _factor + _bonus + 1; }
    void SetChance(float value) { Set(_chance, value); }
    void SetFactor(float value) { Set(_factor, value); }
    void SetBonus(float value) { Set(_bonus, value); }
    void Reset(float chance, float factor, float bonus)
    {
        SetChance(chance);
        SetFactor(factor);
        SetBonus(bonus);
    }
    void Reset(const ConditionalValueBooster& source) { Reset(source._chance, source._factor, source._bonus); }

private:
    void Set(float& field, float value)
    {
        if (field == value) return;
        field = value;
        onChange.Raise(*this);
    }

    float _chance = 0, _factor = 0, _bonus = 0;
};

// The circumstance under which a factor counts: the element of the hit or, from `weak` on, the opponent's condition or
// rank. `all` always counts.
ENUM(ContextualFactor, all, physical, fire, ice, lightning, earth, light, dark, weak, weaken, slowed, entangled,
     stunned, stopped, stonized, bleeding, burning, chilling, frozen, shocked, poisoned, sentenced, blind, silent,
     attracted, panicked, confused, berserked, possessed, taunted, teleport, summon, kidnapped, revive, minion, uber,
     hero, elite, champion, boss)

class ContextualValueBooster {
public:
    using Values = std::array<float, EnumList<ContextualFactor>().size()>;
    using Clamp = Callback<float(float)>;

    ContextualValueBooster() = default;
    explicit ContextualValueBooster(Clamp clampMethod) { AddClamp(std::move(clampMethod)); }
    explicit ContextualValueBooster(const Values& values) { Reset(values); }
    ContextualValueBooster(const ContextualValueBooster& source) { Reset(source); }
    ContextualValueBooster& operator=(const ContextualValueBooster& source)
    {
        Reset(source);
        return *this;
    }

    Event<ContextualValueBooster&> onChange; // raised once for each changed value

    // Add or remove a function that limits the values that are read. Only the function added last is applied. The
    // stored values don't change.
    void AddClamp(Clamp clampMethod) { clampMethods.push_back(std::move(clampMethod)); }
    void RemoveClamp(const Clamp& clampMethod) { std::erase(clampMethods, clampMethod); }

    float operator[](ContextualFactor factor) const
    {
        const float value = values[static_cast<int>(factor)];
        for (auto clamp = clampMethods.rbegin(); clamp != clampMethods.rend(); ++clamp)
            if (*clamp) return (*clamp)(value);
        return value;
    }
    float ToBattleScoreFactor() const; // 1 + `all` + the mean of `physical` to `dark`
    void Set(ContextualFactor factor, float value)
    {
        float& field = values[static_cast<int>(factor)];
        if (field == value) return;
        field = value;
        onChange.Raise(*this);
    }
    void Reset(const Values& source)
    {
        for (const auto& factor : EnumList<ContextualFactor>())
            Set(factor.value, source[static_cast<int>(factor.value)]);
    }
    // Reads the factors from a table row. `column` is the beginning of the columns' names: "contextual_boost" for
    // contextual_boost_fire and the others.
    void Reset(const InstanceScheme& row, const std::string& column);
    void Reset(const ContextualValueBooster& source)
    {
        for (const auto& factor : EnumList<ContextualFactor>()) Set(factor.value, source[factor.value]);
    }

private:
    std::vector<Clamp> clampMethods;
    Values values{};
};
