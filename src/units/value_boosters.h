// Multipliers of the battle's rules that announce their changes, so that a unit's final values follow
// their sources. A copy takes the values as they read, and no listeners.
#pragma once

#include "platform/event.h"
#include "platform/fields.h"

#include <array>
#include <functional>

// What happens now and then: critical hits, blocks.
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

    Event<ConditionalValueBooster&> onChange; // once for each value that changed

    float chance() const { return _chance; }
    float factor() const { return _factor; } // relative: 0.5 is 50 % more
    float bonus() const { return _bonus; }   // absolute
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

// The factors of ContextualValueBooster: what each is called, its setter, and how tables call it. Their
// order is that of the tables' columns.
#define CONTEXTUAL_FACTORS                                                                                             \
    (all, SetAll, all), (physical, SetPhysical, physical), (fire, SetFire, fire), (ice, SetIce, ice),                  \
        (lightning, SetLightning, lightning), (earth, SetEarth, earth), (light, SetLight, light),                      \
        (dark, SetDark, dark), (weak, SetWeak, to_weak), (weaken, SetWeaken, to_weaken),                               \
        (slowed, SetSlowed, to_slowed), (entangled, SetEntangled, to_entangled), (stunned, SetStunned, to_stunned),    \
        (stopped, SetStopped, to_stopped), (stonized, SetStonized, to_stonized), (bleeding, SetBleeding, to_bleeding), \
        (burning, SetBurning, to_burning), (chilling, SetChilling, to_chilling), (frozen, SetFrozen, to_frozen),       \
        (shocked, SetShocked, to_shocked), (poisoned, SetPoisoned, to_poisoned),                                       \
        (sentenced, SetSentenced, to_sentenced), (blind, SetBlind, to_blind), (silent, SetSilent, to_silent),          \
        (attracted, SetAttracted, to_attracted), (panicked, SetPanicked, to_panicked),                                 \
        (confused, SetConfused, to_confused), (berserked, SetBerserked, to_berserked),                                 \
        (possessed, SetPossessed, to_possessed), (taunted, SetTaunted, to_taunted),                                    \
        (teleport, SetTeleport, to_teleport), (summon, SetSummon, to_summon), (kidnapped, SetKidnapped, to_kidnapped), \
        (revive, SetRevive, to_revive), (minion, SetMinion, to_minion), (uber, SetUber, to_uber),                      \
        (hero, SetHero, to_hero), (elite, SetElite, to_elite), (champion, SetChampion, to_champion),                   \
        (boss, SetBoss, to_boss)

// The table columns of such factors among PROTOTYPE_FIELDS, and their values in the row `scheme`:
//
//   PROTOTYPE_FIELDS((model, parent), (float, power),
//                    FOR_EACH(CONTEXTUAL_BOOST_COLUMN, CONTEXTUAL_FACTORS)
//                    (int, order))
//
//   boost.Reset({FOR_EACH(CONTEXTUAL_BOOST_VALUE, CONTEXTUAL_FACTORS)});
#define CONTEXTUAL_BOOST_COLUMN(item) CONTEXTUAL_BOOST_COLUMN_OF item
#define CONTEXTUAL_BOOST_COLUMN_OF(factor, Setter, key) (float, contextual_boost_##key),
#define CONTEXTUAL_BOOST_VALUE(item) CONTEXTUAL_BOOST_VALUE_OF item
#define CONTEXTUAL_BOOST_VALUE_OF(factor, Setter, key) scheme.__contextual_boost_##key(),

#define CONTEXTUAL_FACTOR_ACCESS(item) CONTEXTUAL_FACTOR_ACCESS_OF item
#define CONTEXTUAL_FACTOR_ACCESS_OF(factor, Setter, key)                                                               \
    float factor() const                                                                                               \
    {                                                                                                                  \
        return Get(static_cast<int>(Place::factor));                                                                   \
    }                                                                                                                  \
    void Setter(float value)                                                                                           \
    {                                                                                                                  \
        Set(static_cast<int>(Place::factor), value);                                                                   \
    }
#define CONTEXTUAL_FACTOR_PLACE(item) CONTEXTUAL_FACTOR_PLACE_OF item
#define CONTEXTUAL_FACTOR_PLACE_OF(factor, Setter, key) factor,

// What applies against some opponents: by the hit's element, and by the opponent's condition and rank.
// Each factor has a getter of its name and a setter: booster.SetFire(booster.fire() + 0.2f).
class ContextualValueBooster {
public:
    enum class Place { FOR_EACH(CONTEXTUAL_FACTOR_PLACE, CONTEXTUAL_FACTORS) Count };
    using Values = std::array<float, static_cast<int>(Place::Count)>;
    using Clamp = std::function<float(float)>;

    ContextualValueBooster() = default;
    // Every reading passes through the clamp; what is stored stays as it was written.
    explicit ContextualValueBooster(Clamp clampMethod) : clampMethod(std::move(clampMethod)) {}
    explicit ContextualValueBooster(const Values& values) { Reset(values); }
    ContextualValueBooster(const ContextualValueBooster& source) { Reset(source); }
    ContextualValueBooster& operator=(const ContextualValueBooster& source)
    {
        Reset(source);
        return *this;
    }

    Event<ContextualValueBooster&> onChange; // once for each value that changed

    FOR_EACH(CONTEXTUAL_FACTOR_ACCESS, CONTEXTUAL_FACTORS)

    // By place in the order of the columns.
    float Get(int place) const { return clampMethod ? clampMethod(values[place]) : values[place]; }
    void Set(int place, float value)
    {
        if (values[place] == value) return;
        values[place] = value;
        onChange.Raise(*this);
    }
    void Reset(const Values& source)
    {
        for (int place = 0; place < static_cast<int>(source.size()); ++place) Set(place, source[place]);
    }
    void Reset(const ContextualValueBooster& source)
    {
        for (int place = 0; place < static_cast<int>(values.size()); ++place) Set(place, source.Get(place));
    }

private:
    Clamp clampMethod;
    Values values{};
};
