// Carries a cast ability to whom it hits: at once, or by a projectile that ends here as well.
//
//   AbilityDelivery::Execute(ability, muzzle, target);     a cast
//
// The muzzle is the point of a body or a projectile from which it leaves. One cast hits each unit once: its hits
// share a list of those who have had theirs.
#pragma once

#include "abilities/ability_target_search.h"
#include "abilities/damage.h"
#include "platform/routine.h"

#include <memory>

using TargetBlacklist = std::shared_ptr<UnitRefList>;

struct AbilityDelivery {
    static void Execute(Ability& ability, const SceneObject* muzzle, Unit& target);
    static void Execute(Ability& ability, const SceneObject* muzzle, Vector3 position)
    {
        Execute(ability, muzzle, nullptr, position);
    }
    static void Execute(Ability& ability, const SceneObject* muzzle, Unit* target, Vector3 targetPosition);

    // Where it lands: damage, buffs, summons and splash.
    static void ApplyTo(Ability& ability, const SceneObject* muzzle, Unit& target, const TargetBlacklist& blacklist);
    static void ApplyTo(Ability& ability, const SceneObject* muzzle, Vector3 position, const TargetBlacklist& blacklist)
    {
        ApplyTo(ability, muzzle, nullptr, position, blacklist);
    }
    static void ApplyTo(Ability& ability, const SceneObject* muzzle, Unit* target, Vector3 targetPosition,
                        const TargetBlacklist& blacklist);
    // One hit on one unit, and what it gives back to the caster.
    static void ApplyDamageTo(Ability& ability, Unit& target, AbilityContext context, const TargetBlacklist& blacklist);

    // Brings those whom the ability summons, one after the other.
    static Routine SummonUnit(Ref<Ability> ability, Ref<const SceneObject> muzzle, Ref<Unit> target,
                              Vector3 targetPosition);
    // A field holds so many, and the fallen don't count. Always true for an ability that summons nobody.
    static bool HasRoom(const Ability& ability);
};
