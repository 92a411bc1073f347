#include "units/conditions.h"

#include "units/unit.h"

template <auto flag>
static constexpr Condition Row(UnitEffectProperty property, std::optional<ContextualFactor> factor,
                               Condition::Kind kind)
{
    return {property, factor, kind, [](Unit& unit) -> ModifiableValue& { return unit.*flag; },
            [](const Unit& unit) { return (unit.*flag).isTrue(); }};
}

static constexpr Condition rows[]{
    Row<&Unit::isEntangled>(UnitEffectProperty::SetEntangled, ContextualFactor::entangled, Condition::Kind::Weakness),
    Row<&Unit::isStunned>(UnitEffectProperty::SetStunned, ContextualFactor::stunned, Condition::Kind::Weakness),
    Row<&Unit::isStopped>(UnitEffectProperty::SetStopped, ContextualFactor::stopped, Condition::Kind::HoldsSkill),
    Row<&Unit::isStonized>(UnitEffectProperty::SetStonized, ContextualFactor::stonized, Condition::Kind::HoldsSkill),
    Row<&Unit::isBleeding>(UnitEffectProperty::SetBleeding, ContextualFactor::bleeding, Condition::Kind::Weakness),
    Row<&Unit::isBurning>(UnitEffectProperty::SetBurning, ContextualFactor::burning, Condition::Kind::Weakness),
    Row<&Unit::isChilling>(UnitEffectProperty::SetChilling, ContextualFactor::chilling, Condition::Kind::Weakness),
    Row<&Unit::isFrozen>(UnitEffectProperty::SetFrozen, ContextualFactor::frozen, Condition::Kind::HoldsSkill),
    Row<&Unit::isShocked>(UnitEffectProperty::SetShocked, ContextualFactor::shocked, Condition::Kind::HoldsSkill),
    Row<&Unit::isPoisoned>(UnitEffectProperty::SetPoisoned, ContextualFactor::poisoned, Condition::Kind::Weakness),
    Row<&Unit::isSentenced>(UnitEffectProperty::SetSentenced, ContextualFactor::sentenced, Condition::Kind::Weakness),
    Row<&Unit::isBlind>(UnitEffectProperty::SetBlind, ContextualFactor::blind, Condition::Kind::Weakness),
    Row<&Unit::isSilent>(UnitEffectProperty::SetSilent, ContextualFactor::silent, Condition::Kind::HoldsSkill),
    Row<&Unit::isAttracted>(UnitEffectProperty::SetAttracted, ContextualFactor::attracted, Condition::Kind::Weakness),
    Row<&Unit::isPanicked>(UnitEffectProperty::SetPanicked, ContextualFactor::panicked, Condition::Kind::HoldsSkill),
    Row<&Unit::isConfused>(UnitEffectProperty::SetConfused, ContextualFactor::confused, Condition::Kind::Weakness),
    Row<&Unit::isBerserked>(UnitEffectProperty::SetBerserked, ContextualFactor::berserked, Condition::Kind::Other),
    Row<&Unit::isPossessed>(UnitEffectProperty::SetPossessed, ContextualFactor::possessed, Condition::Kind::Weakness),
    Row<&Unit::isInvisible>(UnitEffectProperty::SetInvisible, {}, Condition::Kind::Other),
    Row<&Unit::isInvulnerable>(UnitEffectProperty::SetInvulnerable, {}, Condition::Kind::Other),
    Row<&Unit::IsTaunted>(UnitEffectProperty::SetTaunted, ContextualFactor::taunted, Condition::Kind::Weakness),
    Row<&Unit::IsKidnapped>(UnitEffectProperty::SetKidnapped, ContextualFactor::kidnapped, Condition::Kind::Other),
    Row<&Unit::IsTeleport>(UnitEffectProperty::SetTeleport, ContextualFactor::teleport, Condition::Kind::Other),
    Row<&Unit::IsSummon>(UnitEffectProperty::SetSummon, ContextualFactor::summon, Condition::Kind::Other),
    Row<&Unit::IsRevive>(UnitEffectProperty::SetRevive, ContextualFactor::revive, Condition::Kind::Other),
};
static_assert(std::size(rows) == static_cast<int>(UnitEffectProperty::PowerBase) -
                                     static_cast<int>(UnitEffectProperty::SetInvulnerable),
              "each Set… of UnitEffectProperty, from SetInvulnerable on, needs its row");
constinit const std::span<const Condition> Condition::list = rows;
