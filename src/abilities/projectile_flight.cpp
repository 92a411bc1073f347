/*
 * Moves a projectile from its launch to its end and decides when it hits. Create picks a subclass
 * by the ability's move type, and Begin then fixes speed, aim, start and scale. In each frame,
 * Update refreshes the aim, moves the projectile, applies interval hits and checks for arrival.
 * The subclasses change mainly where a flight starts, what point it aims at and how it moves. Hits
 * go through OnCollide, which can launch a bounce, and `isOver` keeps the flight from ending
 * twice.
 */
#include "abilities/projectile_flight.h"

#include "abilities/ability.h"
#include "abilities/ability_area_fx.h"
#include "abilities/ability_fx.h"
#include "abilities/buff.h"
#include "common/battle_settings.h"
#include "common/clock.h"
#include "events/events.h"
#include "figures/attachment_control.h"
#include "figures/figure.h"
#include "stages/stage_table.h"
#include "units/unit.h"
#include "units/unit_extension.h"
#include "units/unit_faction.h"

#include <algorithm>

// --- the kinds of flight

namespace {
using Flight = Projectile::Flight;

class Missile : public Flight {
public:
    using Flight::Flight;
};

// An arc. Only the visible part rises and tilts; the projectile itself flies straight.
class Trajectory : public Flight {
public:
    using Flight::Flight;

protected:
    virtual float heightFactor() const { return 1; }
    void DisposeRoutine() override
    {
        // The visible part belongs to a pooled clone, so it must not keep its height and tilt for
        // the next flight.
        if (SceneObject* body = projectile ? projectile->size.Get() : nullptr) body->position = {}, body->rotation = {};
    }
    void UpdateProjectilePosition() override
    {
        const BattleSettings& settings = *BattleSettings::i;
        const float whole = (muzzlePosition - targetPosition).LengthSquared();
        // This is a ratio of squared distances, so it doesn't fall evenly: with 10 metres to fly
        // it is 1 at the start, 0.25 at 5 metres and 0 at the target. Both curves are read with
        // this value. A flight of no length counts as arrived.
        const float left = whole > 0 ? (place() - targetPosition).LengthSquared() / whole : 0;
        if (SceneObject* body = projectile->size) {
            body->rotation =
                Quaternion::AboutAxis({1, 0, 0}, settings.trajectoryAngleBase * settings.trajectoryAngleCurve.At(left));
            body->position = {
                0, settings.trajectoryHeightBase * heightFactor() * settings.trajectoryHeightCurve.At(left), 0};
        }
        Flight::UpdateProjectilePosition();
    }
};

class Artillery : public Trajectory {
public:
    using Trajectory::Trajectory;

protected:
    float heightFactor() const override { return BattleSettings::i->artilleryHeightFactor; }
};

// A flight along the ground.
class Wave : public Flight {
public:
    using Flight::Flight;

protected:
    Vector3 StartOf(Vector3 muzzlePlace) const override { return StageExtension::ToZXPlane(muzzlePlace); }
    // Aims at the feet instead of the middle of the body, which would lift the wave off the
    // ground.
    Vector3 PlaceOf(const Unit& followed) const override { return FeetOf(followed); }
};

// A fall from the sky above the muzzle; DirectFall starts above the target.
class Fall : public Flight {
public:
    using Flight::Flight;

protected:
    Vector3 StartOf(Vector3 muzzlePlace) const override
    {
        return muzzlePlace + Vector3{0, BattleSettings::i->projectileFallingHeight, 0};
    }
    Vector3 PlaceOf(const Unit& followed) const override { return FeetOf(followed); }
};

class DirectFall : public Fall {
public:
    using Fall::Fall;

protected:
    // Relies on Begin, which takes the aim from the target unit before it asks for the start.
    Vector3 StartOf(Vector3) const override { return Fall::StartOf(targetPosition); }
};

// A charge that takes its caster along. It ends at the edge of the battlefield at the latest.
class Rush : public Wave, public ITriggerEventListener {
public:
    using Wave::Wave;

protected:
    void OnConstruct() override
    {
        if (FigureStateMachine* machine = CasterMachine()) machine->SetFigureStateID(FigureStateID::Cinematic);
        const auto isCaster = [this](const Unit& unit) { return ability && ability->caster == &unit; };
        // If the caster leaves the cinematic state for whatever reason, the charge is over, even
        // short of its target.
        ListenFor(Events::OnCinematicStateExit, isCaster, [this](Unit&) { OnComplete(); });
        Trigger::Register(*this);
    }
    void DisposeRoutine() override
    {
        // Stop listening first, because ending the cinematic state below may raise the very event
        // that completes this flight.
        Trigger::Unregister(*this);
        // CasterMachine and the buff filter both read the ability, so nothing more can be undone
        // without it.
        if (!ability) return;
        if (FigureStateMachine* machine = CasterMachine()) machine->EndCinematic();
        Buff::ExpireAll([this](const Buff& buff) {
            return buff.target == ability->caster.Get() && buff.model() == "Invulnerable_Rush";
        });
    }
    void UpdateProjectilePosition() override
    {
        LookAtTargetPosition();
        const Vector3 next = MoveTowards(place(), targetPosition, speed * passed());
        const bool isInside = UnitExtension::IsInBattleGround(next);
        // A step that would leave the battlefield is cut back to its edge, and the caster is
        // placed there too.
        const Vector3 reached = isInside ? next : UnitExtension::ClosestPointInBattleGround(next);
        projectile->object().SetWorldPosition(reached);
        if (const Unit* caster = ability->caster; caster && caster->figure)
            caster->figure->object().SetWorldPosition(StageExtension::ToZXPlane(reached));
        // Ends the flight without the hit on arrival, since Update skips its remaining steps once
        // `isOver` is set.
        if (!isInside) OnComplete();
    }

private:
    FigureStateMachine* CasterMachine() const
    {
        const Unit* caster = ability->caster;
        return caster && caster->figure ? caster->figure->AI.get() : nullptr;
    }
};

// Stays where its target was at the launch, even if the target moves. The projectile's `speed` is its lifetime in
// seconds.
class Attach : public Flight {
public:
    using Flight::Flight;

protected:
    bool isStanding() const override { return true; }
    // Begin has already added the random part to `speed`, so the lifetimes vary as well.
    void OnConstruct() override { lifetime = speed; }
    // Returning the stored position keeps Update from following the unit.
    Vector3 PlaceOf(const Unit&) const override { return targetPosition; }
    void UpdateProjectilePosition() override { projectile->object().SetWorldPosition(targetPosition); }
};

// A standing projectile that gives its passive effects to its caster and their faction, and hits when its animation
// calls OnHit.
class Place : public Attach {
public:
    using Attach::Attach;
    void OnHit() override
    {
        if (!ability || !ability->caster) return;
        // Each call from the animation starts with an empty blacklist, so it can hit the same
        // units again.
        targetBlacklist->clear();
        OnCollide(nullptr);
    }

protected:
    void OnConstruct() override
    {
        Attach::OnConstruct();
        // A copy, so that DisposeRoutine removes exactly what was added here.
        given = ability->projectile.passiveList;
        receiver = ability->caster;
        side = receiver->faction();
        UnitEffectExtension::AddTo(given, receiver->data.managed);
        if (side) UnitEffectExtension::AddTo(given, *side);
    }
    void DisposeRoutine() override
    {
        // Either reference may be null by now. The two are checked separately, so the faction
        // loses the effects even if the caster is gone.
        if (receiver) UnitEffectExtension::RemoveFrom(given, receiver->data.managed);
        if (side) UnitEffectExtension::RemoveFrom(given, *side);
    }

private:
    // Kept for the end of the flight, when the ability and its caster may already be gone.
    std::vector<UnitEffectReference*> given;
    Ref<Unit> receiver;
    Ref<UnitFaction> side;
};
}

std::unique_ptr<Flight> Flight::Create(Projectile& projectile, Ability& ability, const SceneObject* muzzle,
                                       Unit* target, Vector3 targetPosition, const TargetBlacklist& blacklist)
{
    const Shot shot{projectile, ability, muzzle, target, targetPosition, blacklist};
    std::unique_ptr<Flight> flight;
    switch (ability.projectile.type) {
    case ProjectileMoveType::Place: flight = std::make_unique<Place>(shot); break;
    case ProjectileMoveType::Attach: flight = std::make_unique<Attach>(shot); break;
    case ProjectileMoveType::Wave: flight = std::make_unique<Wave>(shot); break;
    case ProjectileMoveType::Rush: flight = std::make_unique<Rush>(shot); break;
    case ProjectileMoveType::Trajectory: flight = std::make_unique<Trajectory>(shot); break;
    case ProjectileMoveType::Artillery: flight = std::make_unique<Artillery>(shot); break;
    case ProjectileMoveType::Fall: flight = std::make_unique<Fall>(shot); break;
    case ProjectileMoveType::DirectFall: flight = std::make_unique<DirectFall>(shot); break;
    // These types have no movement of their own and fly straight like a missile.
    case ProjectileMoveType::None:
    case ProjectileMoveType::Missile:
    case ProjectileMoveType::Boomerang:
    case ProjectileMoveType::Beam: flight = std::make_unique<Missile>(shot); break;
    }
    // Must follow the construction: called from Flight's constructor, the virtual functions would
    // not reach the subclass.
    flight->Begin(shot);
    return flight;
}

// --- common to all flights

Flight::Flight(const Shot& shot)
    : projectile(&shot.projectile), ability(&shot.ability), target(shot.target), targetPosition(shot.targetPosition),
      targetBlacklist(shot.blacklist)
{}

void Flight::Begin(const Shot& shot)
{
    const AbilityProjectileData& data = ability->projectile;
    const Vector3 muzzlePlace = shot.muzzle ? shot.muzzle->WorldPosition() : place();
    // Moves the end point to full range, at the height of the muzzle. From (0, 1, 0) towards (3,
    // 0, 4) with a range of 10, the direction is (0.6, 0, 0.8) and the end is (6, 1, 8). This
    // matters only for shots at a point, because a target unit replaces the position below.
    if (data.useMaxRange && targetPosition != muzzlePlace)
        targetPosition =
            muzzlePlace +
            (StageExtension::ToZXPlane(targetPosition) - StageExtension::ToZXPlane(muzzlePlace)).Normalized() *
                ability->main.range.max;
    // A speed of 10 with a seed of 2 gives a value between 8 and 12.
    speed = data.speed + Random::Range(-data.seed, data.seed);
    // Must come before PlaceOf, which for a standing projectile just returns this position.
    if (isStanding() && target) targetPosition = target->position();
    // Needs the final `speed`, which Attach turns into its lifetime.
    OnConstruct();
    if (target) targetPosition = PlaceOf(*target);
    // Comes after the aim is settled, because DirectFall starts above `targetPosition`.
    muzzlePosition = StartOf(muzzlePlace);
    projectile->object().SetWorldPosition(isStanding() ? targetPosition : muzzlePosition);
    LookAtTargetPosition();
    const bool isAsLargeAsItsArea = isStanding() || data.isPenetration;
    // Set at each launch, also to 1, because a reused clone may still have the scale of its last
    // flight.
    projectile->object().scale = Vector3{1, 1, 1} * (isAsLargeAsItsArea ? AbilityAreaFx::Reach(*ability) : 1);
}

Vector3 Flight::PlaceOf(const Unit& followed) const
{
    const AttachmentControl* points = followed.figure ? followed.figure->attachmentControl : nullptr;
    return points && points->center ? points->center->WorldPosition() : followed.position();
}

Vector3 Flight::FeetOf(const Unit& unit)
{
    const AttachmentControl* points = unit.figure ? unit.figure->attachmentControl : nullptr;
    return points && points->shadow ? points->shadow->WorldPosition() : unit.position();
}

float Flight::passed() const
{
    return CLOCK::i->deltaTime();
}

void Flight::LookAtTargetPosition()
{
    // On the target itself there is no direction to turn to, so the old one stays.
    if (targetPosition != place()) projectile->object().SetForward(targetPosition - place());
}

// Each step of the update may end the flight.
void Flight::Update()
{
    if (isOver) return;
    if (!ability || !ability->caster) return OnComplete();
    // Only the unit is dropped. `targetPosition` keeps its last value, so the projectile flies on
    // to that point.
    if (target && !AbilityTargetValidation::IsValidCombatantTarget(target.Get(), *ability, ability->main))
        target = nullptr;
    if (target) targetPosition = PlaceOf(*target);
    if (lifetime > 0) lifetime -= passed();
    UpdateProjectilePosition();
    if (!isOver) UpdatePenetration();
    if (!isOver) CheckCompletion();
}

void Flight::UpdateProjectilePosition()
{
    LookAtTargetPosition();
    projectile->object().SetWorldPosition(MoveTowards(place(), targetPosition, speed * passed()));
}

void Flight::UpdatePenetration()
{
    const AbilityProjectileData& data = ability->projectile;
    if (!data.isPenetration) return;
    // Starts at 0, so the first hit comes in the first update. With an interval of 0.5, a value of
    // 0.1 and a frame of 0.2 seconds, it drops to -0.1, and the next hit is due in 0.4 seconds. A
    // frame longer than the interval still gives one hit, and the surplus is lost.
    penetrationDelta -= passed();
    if (penetrationDelta > 0) return;
    // Count the time since the hit was due towards the next hit. Otherwise, hits would be rarer at a higher battle
    // speed.
    penetrationDelta = std::max(penetrationDelta + BattleSettings::i->penetrationInterval, 0.0f);
    if (data.useTickDamage) targetBlacklist->clear();
    OnCollide(nullptr);
}

void Flight::CheckCompletion()
{
    static constexpr float near = 0.1f; // square metres: it is compared with a squared distance
    // At 0.4 metres the square is 0.16 and the flight goes on; at 0.3 metres it is 0.09 and counts
    // as arrival. A standing projectile waits for its lifetime instead, and with none it ends in
    // its first update.
    if (isStanding() ? lifetime > 0 : (place() - targetPosition).LengthSquared() > near) return;
    // The hit on arrival. With penetration, it hits all units in range, but those hit before only with `useTickDamage`.
    if (!isStanding()) {
        const AbilityProjectileData& data = ability->projectile;
        if (data.isPenetration && data.useTickDamage) targetBlacklist->clear();
        OnCollide(data.isPenetration ? nullptr : target.Get());
    }
    OnComplete();
}

void Flight::OnCollide(Unit* hit)
{
    // The hit may remove the unit, so it is held by a reference that can be checked afterwards.
    const Ref<Unit> struck = hit;
    AbilityDelivery::ApplyTo(*ability, &projectile->object(), hit, hit ? hit->position() : place(), targetBlacklist);
    // A hit without a named unit never bounces, which rules out all hits with penetration. The hit
    // may also have ended this flight or its ability.
    if (struck && !isOver && ability && ability->projectile.deploy.type == ProjectileDeployType::Bounce)
        Bounce(*struck);
}

// Launches a new projectile from here at the next target.
void Flight::Bounce(const Unit& hit)
{
    // With a count of 3, the projectiles numbered 0, 1 and 2 may bounce and number 3 may not, so
    // one cast makes up to four.
    if (projectile->bounceCount >= ability->projectile.deploy.count || !ability->caster) return;
    UnitList pool = Unit::activeList;
    // The unit just hit stands nearest and must not be picked again. `pool` is a copy, so the
    // active list stays whole.
    std::erase(pool, &hit);
    const SceneObject& from = projectile->object();
    Unit* next = AbilityTargetSearch::FindTargetInSearchArea(*ability, pool, targetBlacklist.get(), ability->main,
                                                             from.WorldPosition(), from.Forward(), true);
    if (!next) return;
    Projectile* sprung = DeliverSingle(*ability, &from, next, next->position(), targetBlacklist);
    // Set after the launch, because Initialize resets it to 0. Without it the chain would not
    // count its bounces.
    if (sprung) sprung->bounceCount = projectile->bounceCount + 1;
}

void Flight::OnComplete()
{
    if (isOver) return;
    if (ability) FXControl::ApplyFX(targetPosition, ability->fx().position.end);
    if (projectile) projectile->Dispose();
    // Set only after the projectile is disposed: that can lead back to Dispose, which would skip
    // DisposeRoutine if the flight were already marked as over.
    isOver = true;
}

void Flight::Dispose()
{
    // Marks the flight as over before the clean-up, so that an OnComplete called from within it
    // returns at once.
    if (std::exchange(isOver, true)) return;
    DisposeRoutine();
}
