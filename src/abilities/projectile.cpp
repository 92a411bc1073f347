#include "abilities/projectile.h"

#include "abilities/ability.h"
#include "abilities/projectile_flight.h"
#include "common/object_pool.h"
#include "figures/figure.h"
#include "stages/battle_area.h"
#include "units/unit.h"

#include <algorithm>

DEFINE_CLASS(Projectile)

// --- how many leave, and where to

void Projectile::Deliver(Ability& ability, const SceneObject* muzzle, Unit* target, Vector3 targetPosition,
                         const TargetBlacklist& blacklist)
{
    switch (ability.projectile.deploy.type) {
    case ProjectileDeployType::Fork: return Fork(ability, muzzle, target, targetPosition, blacklist);
    case ProjectileDeployType::Distribute: return Distribute(ability, muzzle, targetPosition, blacklist);
    case ProjectileDeployType::Spread: return Spread(ability, muzzle, targetPosition, blacklist);
    case ProjectileDeployType::None:
    case ProjectileDeployType::Bounce: DeliverSingle(ability, muzzle, target, targetPosition, blacklist);
    }
}

// One for each of several targets.
void Projectile::Fork(Ability& ability, const SceneObject* muzzle, Unit* target, Vector3 targetPosition,
                      const TargetBlacklist& blacklist)
{
    UnitList targets = AbilityTargetSearch::FindTargetListInSearchOrigin(ability, Unit::activeList, blacklist.get(),
                                                                         ability.main, muzzle, targetPosition, true);
    if (target) targets.insert(targets.begin(), target);
    const std::size_t most = std::max(ability.projectile.deploy.count, 1);
    if (targets.size() > most) targets.resize(most);
    for (Unit* each : targets) DeliverSingle(ability, muzzle, each, each->position(), blacklist);
}

// A fan around the aim.
void Projectile::Distribute(Ability& ability, const SceneObject* muzzle, Vector3 targetPosition,
                            const TargetBlacklist& blacklist)
{
    const Vector3 origin = ability.caster->position();
    const Vector3 aim = (targetPosition - origin).Normalized();
    const int count = std::max(ability.projectile.deploy.count, 1);
    const float degree = count > 1 ? ability.projectile.deploy.degree : 0;
    if (degree < 0) return;
    for (int i = 0; i < count; ++i) {
        const float angle = count > 1 ? degree / 2 - i * degree / (count - 1) : 0;
        const Vector3 direction = Quaternion::AboutAxis({0, 1, 0}, angle) * aim;
        DeliverSingle(ability, muzzle, nullptr, origin + direction * ability.main.range.max, blacklist);
    }
}

// At random points around the aim. Each may hit whom another one has hit.
void Projectile::Spread(Ability& ability, const SceneObject* muzzle, Vector3 targetPosition,
                        const TargetBlacklist& blacklist)
{
    for (int i = 0; i < ability.projectile.deploy.count; ++i)
        DeliverSingle(ability, muzzle, nullptr,
                      BATTLEAREA::RandomPoint(targetPosition, ability.projectile.deploy.radius),
                      std::make_shared<UnitRefList>(*blacklist));
}

Projectile* Projectile::DeliverSingle(Ability& ability, const SceneObject* muzzle, Unit* target, Vector3 targetPosition,
                                      const TargetBlacklist& blacklist)
{
    const Vector3 place = muzzle ? muzzle->WorldPosition() : ability.caster->position();
    SceneObject* clone =
        ObjectPool::Spawn(ability.projectile.model, place, muzzle ? muzzle->WorldRotation() : Quaternion());
    auto* projectile = clone ? clone->Get<Projectile>() : nullptr;
    if (projectile) projectile->Initialize(ability, muzzle, target, target ? Vector3{} : targetPosition, blacklist);
    return projectile;
}

// --- one of them

void Projectile::Initialize(Ability& ability, const SceneObject* muzzle, Unit* target, Vector3 targetPosition,
                            const TargetBlacklist& blacklist)
{
    bounceCount = 0;
    flight = Flight::Create(*this, ability, muzzle, target, targetPosition, blacklist);
    Trigger::i->Register(*this);
}

void Projectile::OnHit()
{
    if (flight) flight->OnHit();
}

void Projectile::OnEnableSubRoutine()
{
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
    if (Trigger::i) Trigger::i->Unregister(*this);
    EndFlight();
}

void Projectile::OnDisableSubRoutine()
{
    std::erase(projectileList, this);
    if (sound) sound->SetEnabled(false);
    EndFlight();
}

// The flight may be in the middle of its own step: it stays whole until the frame ends.
void Projectile::EndFlight()
{
    if (!flight) return;
    flight->Dispose();
    Bury(std::move(flight));
}
