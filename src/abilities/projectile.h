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

    static inline std::vector<Projectile*> projectileList; // those on the field

    // All projectiles of one cast, laid out as its ability says.
    static void Deliver(Ability& ability, const SceneObject* muzzle, Unit* target, Vector3 targetPosition,
                        const TargetBlacklist& blacklist);
    // None when the pool has no such template or no more of them.
    static Projectile* DeliverSingle(Ability& ability, const SceneObject* muzzle, Unit* target, Vector3 targetPosition,
                                     const TargetBlacklist& blacklist);

    Ref<SceneObject> size; // the part that is seen; it rises and tilts on an arc
    int bounceCount = 0;   // how often it has sprung on already
    std::unique_ptr<Flight> flight;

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
    static void Fork(Ability& ability, const SceneObject* muzzle, Unit* target, Vector3 targetPosition,
                     const TargetBlacklist& blacklist);
    static void Distribute(Ability& ability, const SceneObject* muzzle, Vector3 targetPosition,
                           const TargetBlacklist& blacklist);
    static void Spread(Ability& ability, const SceneObject* muzzle, Vector3 targetPosition,
                       const TargetBlacklist& blacklist);
    void EndFlight();
};
