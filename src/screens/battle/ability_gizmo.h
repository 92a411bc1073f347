// The aiming indicator of a skill: lies on the battlefield while the player drags the skill, and shows where it would
// hit. It also slows the battle, marks the units that would be hit, and turns the caster toward the aim. On release, it
// makes the caster cast the skill. Each way of aiming has a subclass and a template in World/Gizmos. There may be
// several indicators, because each finger can drag a skill.
#pragma once

#include "core/ability_enums.h"
#include "engine/scene_object.h"
#include "engine/world/world_sprite.h"

#include <vector>

class Ability;
class AbilityRangeGizmo;
class Figure;
class UISkillButton;
class Unit;

class AbilityGizmo : public Behaviour {
    CLASS(AbilityGizmo, Behaviour)

    static constexpr float RANGE_TOLERANCE = 0.001f;
    enum class State { Executable, NonExecutable };

    static inline std::vector<AbilityGizmo*> list; // all enabled indicators, newest last

    // Creates the indicator for the button's skill. Returns `nullptr` if the skill's way of aiming has no template, if
    // the caster has left the battlefield, or if the battle is over.
    static AbilityGizmo* Load(UISkillButton& button);
    // Removes all indicators.
    static Coroutine Clear();

    Vector3 castingPosition;
    Ref<UISkillButton> skillButton;
    Vector2 finger;           // the finger's position on the screen
    Vector3 dragPoint;        // the point of the ground under the finger
    bool isTakenBack = false; // the finger is in the cancel area
    State state = State::NonExecutable;

    Unit* target() const { return aimedAt; } // always `nullptr` if isNonTarget()
    // Replaces the target, and marks the new one. In the next frame, the finger's position decides again.
    void SetTarget(Unit* value);
    void SetGizmoState(State value);
    void ChangeGizmoColor(); // colours the indicator by its state
    // Returns the translation term that tells the player why the skill can't be cast here. Returns `nullptr` if the
    // skill can be cast, or if the finger is in the cancel area.
    const char* Objection() const;

    void Execute(); // makes the caster cast the skill
    void Cancel();  // turns the caster back to the direction that it faced before the drag

    // --- for subclasses to override
    virtual bool isNonTarget() const = 0; // true for skills that don't aim at a unit
    virtual bool isFromSelf() const { return false; }
    virtual bool viewRangeGizmo() const { return false; }
    // Places and sizes the indicator, and sets castingPosition.
    virtual void UpdateTransform() = 0;
    // Returns whether the skill, aimed as it is now, would hit the unit.
    virtual bool CheckTargetIsInSplashArea(const Unit& unit) const = 0;
    virtual void OnExecute() = 0;

    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;

protected:
    const Ability& ability() const;
    const Figure& caster() const;
    Vector3 casterPosition() const;
    float casterRadius() const;
    float minimumRange() const;
    float maximumRange() const;
    float splashRadius() const;
    bool isSplashTarget(const Unit& unit) const;

    void CastAt(Vector3 point, bool walksIntoRange);
    void CastAt(Unit* unit);

private:
    void Initialize(UISkillButton& button);
    bool isMainTarget(const Unit& unit) const;
    bool isInReach() const;
    // Returns whether there is something to aim at. Only skills that aim at a unit need a target.
    bool hasAim() const { return isNonTarget() || target(); }
    bool isOfUseNow() const;
    // Returns whether the finger is on a unit that will be a valid target once it has reached the battlefield.
    bool isTooEarly() const;
    bool WouldHit(const Unit& unit) const;
    template <class Condition>
    Unit* FindBody(Condition counts) const;
    Unit* FindTarget() const;
    void UpdateTarget();
    void UpdateRangeCheck();
    static void UpdateFocusing();

    Ref<Ability> skill; // OnDisable() needs it even if the button no longer exists
    Ref<Unit> aimedAt;
    Vector3 forwardCache; // the direction that the caster faced before the drag
    std::vector<Ref<WorldSprite>> renderers;
    Ref<AbilityRangeGizmo> rangeGizmo;
};

// A ring around the caster that shows the range of the skill.
class AbilityRangeGizmo : public Behaviour {
    CLASS(AbilityRangeGizmo, Behaviour)
    FIELDS_OF(Super, size)

    Ref<SceneObject> size;

    static AbilityRangeGizmo* Load(UISkillButton& button);
    void ChangeGizmoColor();
    void OnUpdate() override;

private:
    Ref<UISkillButton> skillButton;
};
