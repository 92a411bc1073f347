/*
 * Builds the list of conditions at compile time. Each row ties an effect property to a flag of
 * Unit and to what the condition does, so that other code can loop over Condition::list instead of
 * naming each flag.
 */
#include "units/conditions.h"

#include "units/unit.h"

using enum UnitEffectProperty;
using enum Condition::Kind;
using Factor = ContextualFactor;
using State = FigureStateID;
using Skin = SkinStateName;

// The flag is a template argument, so the two lambdas capture nothing and convert to the plain
// function pointers that Condition stores.
template <auto flag>
static constexpr Condition Row(UnitEffectProperty property, std::optional<ContextualFactor> factor,
                               Condition::Kind kind, State state = State::None, Skin skin = Skin::Normal)
{
    return {property,
            factor,
            kind,
            state,
            skin,
            [](Unit& unit) -> ModifiableValue& { return unit.*flag; },
            [](const Unit& unit) { return (unit.*flag).isTrue(); }};
}

// The order is the priority. A unit that is both stunned and frozen gets the state Stunned, whose
// row comes first, but the tint Frozen, because the row for Stunned sets no tint.
static constexpr Condition rows[]{
    Row<&Unit::isPanicked>(SetPanicked, Factor::panicked, HoldsSkill, State::Panicked),
    Row<&Unit::isStunned>(SetStunned, Factor::stunned, Weakness, State::Stunned),
    Row<&Unit::isStonized>(SetStonized, Factor::stonized, HoldsSkill, State::Stonized, Skin::Stonized),
    Row<&Unit::isFrozen>(SetFrozen, Factor::frozen, HoldsSkill, State::Frozen, Skin::Frozen),
    Row<&Unit::isShocked>(SetShocked, Factor::shocked, HoldsSkill, State::Shocked),
    Row<&Unit::isStopped>(SetStopped, Factor::stopped, HoldsSkill, State::Stopped),
    Row<&Unit::isSentenced>(SetSentenced, Factor::sentenced, Weakness, State::None, Skin::Sentenced),
    Row<&Unit::isChilling>(SetChilling, Factor::chilling, Weakness, State::None, Skin::Chilling),
    Row<&Unit::isBurning>(SetBurning, Factor::burning, Weakness, State::None, Skin::Burning),
    Row<&Unit::isPoisoned>(SetPoisoned, Factor::poisoned, Weakness, State::None, Skin::Poisoned),
    Row<&Unit::isInvisible>(SetInvisible, {}, Other, State::None, Skin::Invisible),
    Row<&Unit::isBerserked>(SetBerserked, Factor::berserked, Other, State::None, Skin::Berserked),
    Row<&Unit::isEntangled>(SetEntangled, Factor::entangled, Weakness),
    Row<&Unit::isBleeding>(SetBleeding, Factor::bleeding, Weakness),
    Row<&Unit::isBlind>(SetBlind, Factor::blind, Weakness),
    Row<&Unit::isSilent>(SetSilent, Factor::silent, HoldsSkill),
    Row<&Unit::isAttracted>(SetAttracted, Factor::attracted, Weakness),
    Row<&Unit::isConfused>(SetConfused, Factor::confused, Weakness),
    Row<&Unit::isPossessed>(SetPossessed, Factor::possessed, Weakness),
    Row<&Unit::isInvulnerable>(SetInvulnerable, {}, Other),
    Row<&Unit::IsTaunted>(SetTaunted, Factor::taunted, Weakness),
    Row<&Unit::IsKidnapped>(SetKidnapped, Factor::kidnapped, Other),
    Row<&Unit::IsTeleport>(SetTeleport, Factor::teleport, Other),
    Row<&Unit::IsSummon>(SetSummon, Factor::summon, Other),
    Row<&Unit::IsRevive>(SetRevive, Factor::revive, Other),
};
// The 25 rows must match the distance between the two enumerators, so a new property between them
// stops the build until it has a row.
static_assert(std::size(rows) == static_cast<int>(PowerBase) - static_cast<int>(SetInvulnerable),
              "each Set… of UnitEffectProperty, from SetInvulnerable on, needs its row");
// Set at compile time, so initializers of other static objects can already use the list.
constinit const std::span<const Condition> Condition::list = rows;
