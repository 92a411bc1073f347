// A pooled object that carries an ability through the air, or stands where it was placed. Its Flight moves it and makes
// it hit (projectile_flight.h); then it returns to the pool.
#pragma once

#include "abilities/ability_delivery.h"
#include "common/particle.h"

#include <memory>
#include <vector>

class Projectile : public AbstractParticle {
    CLASS(Projectile, AbstractParticle)
    HANDLERS(OnHit)

    class Flight;

    using List = std::vector<Projectile*>;
    static inline List projectileList; // all projectiles in use

    // Launches all projectiles of one cast, arranged by the deploy type of the ability.
    static List Deliver(Ability& ability, const SceneObject* muzzle, Unit& target, const TargetBlacklist& blacklist);
    static List Deliver(Ability& ability, const SceneObject* muzzle, Vector3 position, const TargetBlacklist& blacklist)
    {
        return Deliver(ability, muzzle, nullptr, position, blacklist);
    }
    static List Deliver(Ability& ability, const SceneObject* muzzle, Unit* target, Vector3 targetPosition,
                        const TargetBlacklist& blacklist);
    // Fork launches a projectile at each of several targets. Distribute launches a fan of projectiles towards the
    // target position, and Spread launches projectiles at random points around that position.
    static List Fork(Ability& ability, const SceneObject* muzzle, Unit* target, Vector3 targetPosition,
                     const TargetBlacklist& blacklist);
    static List Distribute(Ability& ability, const SceneObject* muzzle, Vector3 targetPosition,
                           const TargetBlacklist& blacklist);
    static List Spread(Ability& ability, const SceneObject* muzzle, Vector3 targetPosition,
                       const TargetBlacklist& blacklist);
    // Returns `nullptr` if the pool doesn't have the template, or has no more clones of it.
    static Projectile* DeliverSingle(Ability& ability, const SceneObject* muzzle, Unit* target, Vector3 targetPosition,
                                     const TargetBlacklist& blacklist);

    Ref<SceneObject> size; // the visible part, which rises and tilts on an arc
    int bounceCount = 0;   // bounces so far; each bounce launches a new projectile
    std::unique_ptr<Flight> flight;

    // Launches the projectile at a unit or at a point.
    void Initialize(Ability& ability, const SceneObject* muzzle, Unit& target, const TargetBlacklist& blacklist)
    {
        Initialize(ability, muzzle, &target, {}, blacklist);
    }
    void Initialize(Ability& ability, const SceneObject* muzzle, Vector3 position, const TargetBlacklist& blacklist)
    {
        Initialize(ability, muzzle, nullptr, position, blacklist);
    }
    void Initialize(Ability& ability, const SceneObject* muzzle, Unit* target, Vector3 targetPosition,
                    const TargetBlacklist& blacklist);
    // Called by the animation of a projectile that stays in one place.
    void OnHit();

    void OnStartSubRoutine() override {}
    void OnEnableSubRoutine() override;
    void OnUpdateSubRoutine() override;
    void OnDisposeSubRoutine() override;
    void OnDisableSubRoutine() override;

private:
    void EndFlight();
};
