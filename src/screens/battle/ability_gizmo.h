// What lies on the ground while a skill is aimed: where or whom it will strike, and how far it reaches. It
// slows the battle, marks every unit that the skill would hit, turns the caster toward the aim, and on
// release hands the aim to the caster. There is one kind for each way of aiming, with a template of its own
// in World/Gizmos. Each finger may aim a skill, so there can be several.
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

    static inline std::vector<AbilityGizmo*> list; // of the skills in the player's hands, the newest last

    // The indicator of the button's skill; none when its kind has no template, or nobody is there to cast it.
    static AbilityGizmo* Load(UISkillButton& button);
    // Removes what is left on the field when a stage ends.
    static Coroutine Clear();

    Vector3 castingPosition;
    Ref<UISkillButton> skillButton;
    Vector2 finger;           // on the screen
    Vector3 dragPoint;        // on the ground under it
    bool isTakenBack = false; // the finger is where letting go casts nothing
    State state = State::NonExecutable;

    Unit* target() const { return aimedAt; } // of the kinds that aim at a unit
    // Marks it in place of the one before. The next frame looks again for who is under the finger.
    void SetTarget(Unit* value);
    void SetGizmoState(State value);
    void ChangeGizmoColor(); // to that of its state
    // The text that says why letting go here casts nothing; none when it does, or when the skill is taken back.
    const char* Objection() const;

    // Casts, or leaves the caster as he stood before the drag.
    void Execute();
    void Cancel();

    // --- what the kinds differ in
    virtual bool isNonTarget() const = 0; // aims at a point
    virtual bool isFromSelf() const { return false; }
    virtual bool viewRangeGizmo() const { return false; }
    // Places and sizes the drawing and sets castingPosition.
    virtual void UpdateTransform() = 0;
    // Whether the skill, aimed as now, would hit the unit.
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
    // A point is always there, a unit must be. Whoever walks into the point is hit.
    bool hasAim() const { return isNonTarget() || target(); }
    bool isOfUseNow() const;
    // Whether the finger is on somebody who could be the target if he had reached the field.
    bool isTooEarly() const;
    bool WouldHit(const Unit& unit) const;
    template <class Condition>
    Unit* FindBody(Condition counts) const;
    Unit* FindTarget() const;
    void UpdateTarget();
    void UpdateRangeCheck();
    static void UpdateFocusing();

    Ref<Ability> skill; // also when its button has gone
    Ref<Unit> aimedAt;
    Vector3 forwardCache; // of the caster, before the drag
    std::vector<Ref<WorldSprite>> renderers;
    Ref<AbilityRangeGizmo> rangeGizmo;
};

// The ring round a caster as far as his skill reaches.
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
