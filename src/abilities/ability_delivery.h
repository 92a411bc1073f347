// Delivers a cast ability to its targets: immediately, or through projectiles, which call ApplyTo when they hit.
//
//   AbilityDelivery::Execute(ability, muzzle, target);     casts the ability
//
// `muzzle` is the point on a figure or projectile from which the ability leaves. `blacklist` holds the units that the
// cast has already hit and won't hit again. Projectiles that hit repeatedly clear it.
#pragma once

#include "abilities/ability_target_search.h"
#include "abilities/damage.h"
#include "engine/coroutine.h"

#include <memory>

using TargetBlacklist = std::shared_ptr<UnitRefList>;

struct AbilityDelivery {
    static void Execute(Ability& ability, const SceneObject* muzzle, Unit& target);
    static void Execute(Ability& ability, const SceneObject* muzzle, Vector3 position)
    {
        Execute(ability, muzzle, nullptr, position);
    }
    static void Execute(Ability& ability, const SceneObject* muzzle, Unit* target, Vector3 targetPosition);

    // Applies the ability where it lands: damage, buffs, summons and splash.
    static void ApplyTo(Ability& ability, const SceneObject* muzzle, Unit& target, const TargetBlacklist& blacklist);
    static void ApplyTo(Ability& ability, const SceneObject* muzzle, Vector3 position, const TargetBlacklist& blacklist)
    {
        ApplyTo(ability, muzzle, nullptr, position, blacklist);
    }
    static void ApplyTo(Ability& ability, const SceneObject* muzzle, Unit* target, Vector3 targetPosition,
                        const TargetBlacklist& blacklist);
    // Damages or heals one unit. This can also heal the caster and shorten the ability's cooltime.
    static void ApplyDamageTo(Ability& ability, Unit& target, AbilityContext context, const TargetBlacklist& blacklist);

    // Summons the ability's units, one after the other.
    static Coroutine SummonUnit(Ref<Ability> ability, Ref<const SceneObject> muzzle, Ref<Unit> target,
                                Vector3 targetPosition);
    // Returns whether the battlefield has room for another unit, not counting defeated ones. Always true for an ability
    // that summons nothing.
    static bool HasRoom(const Ability& ability);
};
