// A unit's target: another unit, a scene object such as the unit's post, or a fixed point. While a unit is taunted,
// the taunter replaces any other target in the next frame.
#pragma once

#include "engine/geometry.h"
#include "figures/figure_sub_class.h"

class Ability;
class SceneObject;

class FigureTargetControl : public FigureSubClass {
public:
    static constexpr Vector3 DEFAULT_POSITION{0, -999, 0}; // means "no position"

    explicit FigureTargetControl(Unit& unit);

    Unit* entity() const { return _entity; }
    SceneObject* pivot() const { return _pivot; }
    Unit* hardTarget() const { return _hardTarget; } // the unit that taunts this one, or `nullptr`
    // Returns the target's position, updated each frame. If the target is defeated, its last position remains.
    Vector3 position() const { return _position; }

    // --- choosing a target. The three setters replace the target, but don't end a taunt
    void SetEntity(Unit* unit);        // ignores `nullptr` and units that can't be seen
    void SetPivot(SceneObject* place); // ignores `nullptr`
    void SetPosition(Vector3 point);
    // Remove the target and end the taunt.
    void Reset() { Reset(DEFAULT_POSITION); }
    void Reset(Vector3 point);

    // --- taunts. SetTaunted and ExpireTaunt interrupt what the figure is doing: they call
    // FigureStateMachine::CheckFlagStates
    void SetTaunted(Unit* caster);
    void ExpireTaunt(Unit* caster); // does nothing if another unit taunts this one now
    // Returns whether a taunt allows the ability. A taunted unit can only use abilities with castableOnHardTarget().
    bool CheckHardTargetCastable(const Ability& ability) const;

    // --- distances
    bool CheckTargetInRange(const Ability& ability) const;
    // Metres between the target and the edge of the ability's range; negative inside it.
    float DistanceBeyondRange(const Ability& ability) const;
    float stoppingDistance() const; // distance between the centres at which the figure stops
    // Return squared distances, despite their names.
    float sqrtStoppingDistance() const { return stoppingDistance() * stoppingDistance(); }
    float sqrtDistance() const; // distance to the target; 0 without a target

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
