// The ways in which projectiles move. A flight follows its target, or heads for the target's last position. It hits on
// arrival, and with penetration also at intervals on the way.
#pragma once

#include "abilities/projectile.h"

class Projectile::Flight : public Object {
public:
    static std::unique_ptr<Flight> Create(Projectile& projectile, Ability& ability, const SceneObject* muzzle,
                                          Unit* target, Vector3 targetPosition, const TargetBlacklist& blacklist);

    void Update();
    virtual void OnHit() {}
    void Dispose();

    struct Shot {
        Projectile& projectile;
        Ability& ability;
        const SceneObject* muzzle;
        Unit* target;
        Vector3 targetPosition;
        const TargetBlacklist& blacklist;
    };
    explicit Flight(const Shot& shot);

protected:
    // --- overridden by the kinds of flight
    virtual void OnConstruct() {}
    virtual void DisposeRoutine() {}
    virtual Vector3 StartOf(Vector3 muzzlePlace) const { return muzzlePlace; }
    virtual Vector3 PlaceOf(const Unit& followed) const; // the point to fly to: the middle of the body
    virtual void UpdateProjectilePosition();
    virtual bool isStanding() const { return false; }

    static Vector3 FeetOf(const Unit& unit);
    float passed() const; // battle time of this frame, in seconds
    Vector3 place() const { return projectile->object().WorldPosition(); }
    void LookAtTargetPosition();
    void OnCollide(Unit* hit);
    void OnComplete();

    Ref<Projectile> projectile;
    Ref<Ability> ability;
    Ref<Unit> target;
    Vector3 muzzlePosition, targetPosition;
    TargetBlacklist targetBlacklist;
    float speed = 0;    // metres per second; for a standing projectile, its lifetime in seconds
    float lifetime = 0; // seconds left for a standing projectile

private:
    void Begin(const Shot& shot);
    void UpdatePenetration();
    void CheckCompletion();
    void Bounce(const Unit& hit);

    float penetrationDelta = 0;
    bool isOver = false;
};
