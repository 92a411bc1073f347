// What a figure aims at: a unit, a place of the field that may move, or a point. A taunt holds it to one
// unit, whatever else is asked.
#pragma once

#include "engine/geometry.h"
#include "figures/figure_sub_class.h"

class Ability;
class SceneObject;

class FigureTargetControl : public FigureSubClass {
public:
    static constexpr Vector3 DEFAULT_POSITION{0, -999, 0}; // of who aims nowhere

    explicit FigureTargetControl(Unit& unit);

    Unit* entity() const { return _entity; }
    SceneObject* pivot() const { return _pivot; }
    Unit* hardTarget() const { return _hardTarget; } // who taunts it
    // Follows the unit or the place each frame. When the unit falls it stays where it fell.
    Vector3 position() const { return _position; }

    // --- aiming; each forgets the aim before, but not the taunt
    void SetEntity(Unit* unit);        // unless there is none or it can't be seen
    void SetPivot(SceneObject* place); // unless there is none
    void SetPosition(Vector3 point);
    // Forgets all, the taunt too.
    void Reset() { Reset(DEFAULT_POSITION); }
    void Reset(Vector3 point);

    // --- taunts. Both send the figure to `Idle`, unless something holds it.
    void SetTaunted(Unit* caster);
    void ExpireTaunt(Unit* caster); // unless another one taunts it now
    // A taunted unit uses only abilities that allow it.
    bool CheckHardTargetCastable(const Ability& ability) const;

    // --- distances
    bool CheckTargetInRange(const Ability& ability) const;
    // Metres between the target and the edge of the ability's range; negative inside it.
    float DistanceBeyondRange(const Ability& ability) const;
    float stoppingDistance() const; // at which the figure stops, with both radii
    float sqrtStoppingDistance() const { return stoppingDistance() * stoppingDistance(); }
    float sqrtDistance() const; // squared; 0 when it aims nowhere

    void Activate() override;
    void Deactivate() override { Reset(); }

private:
    void Aim(Unit* entity, SceneObject* pivot, Vector3 position);
    void ReturnToIdle() const;
    bool HasTarget();
    void CheckTarget();

    Ref<Unit> _entity, _hardTarget;
    Ref<SceneObject> _pivot;
    Vector3 _position = DEFAULT_POSITION;
};
