// What carries an ability through the air, or stands where it was thrown. Each comes from the pool, flies as its
// ability says (projectile_flight.h), hits, and goes back.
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
    static inline List projectileList; // those on the field

    // All projectiles of one cast, laid out as its ability says.
    static List Deliver(Ability& ability, const SceneObject* muzzle, Unit& target, const TargetBlacklist& blacklist);
    static List Deliver(Ability& ability, const SceneObject* muzzle, Vector3 position, const TargetBlacklist& blacklist)
    {
        return Deliver(ability, muzzle, nullptr, position, blacklist);
    }
    static List Deliver(Ability& ability, const SceneObject* muzzle, Unit* target, Vector3 targetPosition,
                        const TargetBlacklist& blacklist);
    // One at each of several targets, a fan around the aim, or shots at random points near it.
    static List Fork(Ability& ability, const SceneObject* muzzle, Unit* target, Vector3 targetPosition,
                     const TargetBlacklist& blacklist);
    static List Distribute(Ability& ability, const SceneObject* muzzle, Vector3 targetPosition,
                           const TargetBlacklist& blacklist);
    static List Spread(Ability& ability, const SceneObject* muzzle, Vector3 targetPosition,
                       const TargetBlacklist& blacklist);
    // None when the pool has no such template or no more of them.
    static Projectile* DeliverSingle(Ability& ability, const SceneObject* muzzle, Unit* target, Vector3 targetPosition,
                                     const TargetBlacklist& blacklist);

    Ref<SceneObject> size; // the part that is seen; it rises and tilts on an arc
    int bounceCount = 0;   // how often it has sprung on already
    std::unique_ptr<Flight> flight;

    // Sets it flying: to a unit, or to a point.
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
    // For the animation of one that stands.
    void OnHit();

    void OnStartSubRoutine() override {}
    void OnEnableSubRoutine() override;
    void OnUpdateSubRoutine() override;
    void OnDisposeSubRoutine() override;
    void OnDisableSubRoutine() override;

private:
    void EndFlight();
};
