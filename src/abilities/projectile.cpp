/*
 * Turns one cast of an ability into pooled projectiles and ties each one to the flight that drives
 * it. Deliver picks an arrangement by deploy type, and each arrangement launches through
 * DeliverSingle, which spawns a clone and initializes it. Initialize creates the flight, and from
 * then on frame updates and animation hits are passed on to it. Disposing or disabling the
 * projectile ends the flight, so a clone can be launched again with a new one.
 */
#include "abilities/projectile.h"

#include "abilities/ability.h"
#include "abilities/projectile_flight.h"
#include "common/object_pool.h"
#include "figures/figure.h"
#include "stages/battle_area.h"
#include "units/unit.h"

#include <algorithm>

DEFINE_CLASS(Projectile)

// --- the projectiles of one cast

// `shot` is `nullptr` if the pool had no more projectiles.
static void Add(Projectile::List& shots, Projectile* shot)
{
    if (shot) shots.push_back(shot);
}

Projectile::List Projectile::Deliver(Ability& ability, const SceneObject* muzzle, Unit& target,
                                     const TargetBlacklist& blacklist)
{
    return Deliver(ability, muzzle, &target, target.position(), blacklist);
}

Projectile::List Projectile::Deliver(Ability& ability, const SceneObject* muzzle, Unit* target, Vector3 targetPosition,
                                     const TargetBlacklist& blacklist)
{
    switch (ability.projectile.deploy.type) {
    case ProjectileDeployType::Fork: return Fork(ability, muzzle, target, targetPosition, blacklist);
    case ProjectileDeployType::Distribute: return Distribute(ability, muzzle, targetPosition, blacklist);
    case ProjectileDeployType::Spread: return Spread(ability, muzzle, targetPosition, blacklist);
    // Bounce starts like None, with a single projectile. Flight::Bounce launches the next one when
    // that one hits a unit.
    case ProjectileDeployType::None:
    case ProjectileDeployType::Bounce: break;
    }
    List shots;
    Add(shots, DeliverSingle(ability, muzzle, target, targetPosition, blacklist));
    return shots;
}

Projectile::List Projectile::Fork(Ability& ability, const SceneObject* muzzle, Unit* target, Vector3 targetPosition,
                                  const TargetBlacklist& blacklist)
{
    UnitList targets = AbilityTargetSearch::FindTargetListInSearchOrigin(ability, Unit::activeList, blacklist.get(),
                                                                         ability.main, muzzle, targetPosition, true);
    // The aimed unit goes first, so that the cut below can't drop it.
    if (target) targets.insert(targets.begin(), target);
    // A count below 1 still allows one target. With a count of 3 and five units in the list, the
    // first three are kept; with two units, only two projectiles fly.
    const std::size_t most = std::max(ability.projectile.deploy.count, 1);
    if (targets.size() > most) targets.resize(most);
    List shots;
    // These shots share one blacklist, so a flight that clears it clears it for the others too.
    for (Unit* each : targets) Add(shots, DeliverSingle(ability, muzzle, each, each->position(), blacklist));
    return shots;
}

Projectile::List Projectile::Distribute(Ability& ability, const SceneObject* muzzle, Vector3 targetPosition,
                                        const TargetBlacklist& blacklist)
{
    const Vector3 origin = ability.caster->position();
    const Vector3 aim = (targetPosition - origin).Normalized();
    const int count = std::max(ability.projectile.deploy.count, 1);
    const float degree = count > 1 ? ability.projectile.deploy.degree : 0;
    List shots;
    // Reached with a negative angle only for two or more projectiles, because a single one always
    // gets 0.
    if (degree < 0) return shots;
    for (int i = 0; i < count; ++i) {
        // Spreads the shots evenly from one edge of the fan to the other: 60 degrees and 3
        // projectiles give 30, 0 and -30. A single shot goes straight and avoids the division by
        // zero.
        const float angle = count > 1 ? degree / 2 - i * degree / (count - 1) : 0;
        const Vector3 direction = Quaternion::AboutAxis({0, 1, 0}, angle) * aim;
        // The shots have no target unit. Each flies to the ability's full range from the caster,
        // however near the aimed position is.
        Add(shots, DeliverSingle(ability, muzzle, nullptr, origin + direction * ability.main.range.max, blacklist));
    }
    return shots;
}

// Each projectile has its own copy of the blacklist, so that several can hit the same unit.
Projectile::List Projectile::Spread(Ability& ability, const SceneObject* muzzle, Vector3 targetPosition,
                                    const TargetBlacklist& blacklist)
{
    List shots;
    // Unlike in Fork and Distribute, a count of 0 launches nothing.
    for (int i = 0; i < ability.projectile.deploy.count; ++i)
        Add(shots, DeliverSingle(ability, muzzle, nullptr,
                                 BATTLEAREA::RandomPoint(targetPosition, ability.projectile.deploy.radius),
                                 std::make_shared<UnitRefList>(*blacklist)));
    return shots;
}

Projectile* Projectile::DeliverSingle(Ability& ability, const SceneObject* muzzle, Unit* target, Vector3 targetPosition,
                                      const TargetBlacklist& blacklist)
{
    const Vector3 place = muzzle ? muzzle->WorldPosition() : ability.caster->position();
    SceneObject* clone =
        ObjectPool::Spawn(ability.projectile.model, place, muzzle ? muzzle->WorldRotation() : Quaternion());
    auto* projectile = clone ? clone->Get<Projectile>() : nullptr;
    // With a unit, `targetPosition` isn't passed on, since the flight reads the position from the
    // unit itself.
    if (projectile && target)
        projectile->Initialize(ability, muzzle, *target, blacklist);
    else if (projectile)
        projectile->Initialize(ability, muzzle, targetPosition, blacklist);
    return projectile;
}

// --- a single projectile

void Projectile::Initialize(Ability& ability, const SceneObject* muzzle, Unit* target, Vector3 targetPosition,
                            const TargetBlacklist& blacklist)
{
    static int launched = 0;
    object().name = FormatText("[{0}] {1} ({2})", ability.projectile.model, ability.caster->SID(), ++launched);
    // The clone may have been used before. Flight::Bounce sets its own count after this call.
    bounceCount = 0;
    flight = Flight::Create(*this, ability, muzzle, target, targetPosition, blacklist);
    Trigger::Register(*this);
}

void Projectile::OnHit()
{
    if (flight) flight->OnHit();
}

void Projectile::OnEnableSubRoutine()
{
    // The check keeps a projectile from being listed twice if it is enabled again.
    if (std::ranges::find(projectileList, this) == projectileList.end()) projectileList.push_back(this);
    if (!size) size = object().Child("Size");
    if (sound) sound->SetEnabled(true);
}

void Projectile::OnUpdateSubRoutine()
{
    if (flight && isStarted) flight->Update();
}

void Projectile::OnDisposeSubRoutine()
{
    Trigger::Unregister(*this);
    EndFlight();
}

void Projectile::OnDisableSubRoutine()
{
    std::erase(projectileList, this);
    if (sound) sound->SetEnabled(false);
    EndFlight();
}

// The flight may be in the middle of its own Update, so it is freed only when the frame ends.
void Projectile::EndFlight()
{
    if (!flight) return;
    // Dispose runs the flight's clean-up at once; only the freeing of its memory waits. The move
    // then leaves `flight` null, so a second EndFlight does nothing.
    flight->Dispose();
    DeleteAtFrameEnd(std::move(flight));
    object().name = ObjectPool::GetPrefabNameFromClone(object());
}
