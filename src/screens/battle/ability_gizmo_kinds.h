// The eleven ways of aiming: at the caster's surroundings, at a unit or at a point, with a circle, a band across
// or along the field, a sector or a line. Each is the class of one template, World/Gizmos/<class>.xml, and
// stretches the parts that the template names.
#pragma once

#include "screens/battle/ability_gizmo.h"

// Of the kinds that draw a circle: its scale is the radius.
class AbilityGizmo_CIRCULAR : public AbilityGizmo {
    CLASS(AbilityGizmo_CIRCULAR, AbilityGizmo)
    FIELDS_OF(Super, size)

    Ref<SceneObject> size;

    bool isNonTarget() const override { return true; }
    bool CheckTargetIsInSplashArea(const Unit& unit) const override;
    void OnExecute() override { CastAt(castingPosition, true); }

protected:
    void DrawCircle(Vector3 center, float radius);
};

class AbilityGizmo_SELF_CIRCULAR : public AbilityGizmo_CIRCULAR {
    CLASS(AbilityGizmo_SELF_CIRCULAR, AbilityGizmo_CIRCULAR)

    bool isFromSelf() const override { return true; }
    void UpdateTransform() override { DrawCircle(casterPosition(), splashRadius() + casterRadius()); }
};

class AbilityGizmo_NONTARGET_CIRCULAR : public AbilityGizmo_CIRCULAR {
    CLASS(AbilityGizmo_NONTARGET_CIRCULAR, AbilityGizmo_CIRCULAR)

    bool viewRangeGizmo() const override { return true; }
    void UpdateTransform() override;
};

// Those that aim at a unit. Others are hit when the skill splashes as far as them.
class AbilityGizmo_TARGET : public AbilityGizmo {
    CLASS(AbilityGizmo_TARGET, AbilityGizmo)

    bool isNonTarget() const override { return false; }
    bool CheckTargetIsInSplashArea(const Unit& unit) const override;
    void OnExecute() override { CastAt(target()); }

protected:
    Vector3 aim() const; // the unit's place, or the finger's
    virtual bool isInArea(const Unit& unit) const = 0;
};

class AbilityGizmo_TARGET_CIRCULAR : public AbilityGizmo_TARGET {
    CLASS(AbilityGizmo_TARGET_CIRCULAR, AbilityGizmo_TARGET)
    FIELDS_OF(Super, size)

    Ref<SceneObject> size;

    void UpdateTransform() override;

protected:
    bool isInArea(const Unit& unit) const override;
};

class AbilityGizmo_TARGET_HORIZONTAL : public AbilityGizmo_TARGET {
    CLASS(AbilityGizmo_TARGET_HORIZONTAL, AbilityGizmo_TARGET)
    FIELDS_OF(Super, horizontalArrow)

    Ref<WorldSprite> horizontalArrow;

    void UpdateTransform() override;

protected:
    bool isInArea(const Unit& unit) const override;
};

class AbilityGizmo_TARGET_VERTICAL : public AbilityGizmo_TARGET {
    CLASS(AbilityGizmo_TARGET_VERTICAL, AbilityGizmo_TARGET)
    FIELDS_OF(Super, verticalArrow)

    Ref<WorldSprite> verticalArrow;

    void UpdateTransform() override;

protected:
    bool isInArea(const Unit& unit) const override;
};

// A band from side to side at the finger's distance.
class AbilityGizmo_NONTARGET_HORIZONTAL : public AbilityGizmo {
    CLASS(AbilityGizmo_NONTARGET_HORIZONTAL, AbilityGizmo)
    FIELDS_OF(Super, horizontalArrow)

    Ref<WorldSprite> horizontalArrow;

    bool isNonTarget() const override { return true; }
    void UpdateTransform() override;
    bool CheckTargetIsInSplashArea(const Unit& unit) const override;
    void OnExecute() override { CastAt(castingPosition, false); }
};

// A band from the near edge to the far one.
class AbilityGizmo_NONTARGET_VERTICAL : public AbilityGizmo {
    CLASS(AbilityGizmo_NONTARGET_VERTICAL, AbilityGizmo)
    FIELDS_OF(Super, verticalArrow)

    Ref<WorldSprite> verticalArrow;

    bool isNonTarget() const override { return true; }
    void UpdateTransform() override;
    bool CheckTargetIsInSplashArea(const Unit& unit) const override;
    void OnExecute() override { CastAt(castingPosition, false); }
};

// A sector that opens from the caster toward the finger.
class AbilityGizmo_RADIAL : public AbilityGizmo {
    CLASS(AbilityGizmo_RADIAL, AbilityGizmo)
    FIELDS_OF(Super, left, leftArrow, right, rightArrow, size, circularArea)

    Ref<SceneObject> left, right; // its two edges
    Ref<WorldSprite> leftArrow, rightArrow;
    Ref<SceneObject> size;
    Ref<WorldSprite> circularArea;

    bool isNonTarget() const override { return true; }
    bool isFromSelf() const override { return true; }
    void UpdateTransform() override;
    bool CheckTargetIsInSplashArea(const Unit& unit) const override;
    void OnExecute() override { CastAt(castingPosition, false); }

protected:
    virtual Vector3 castingPoint() const = 0;
    virtual float radius() const = 0;
    virtual float degree() const = 0;

private:
    Vector3 direction;
};

// The sector is the area of the splash.
class AbilityGizmo_NONTARGET_RADIAL_SPLASH_DEGREE : public AbilityGizmo_RADIAL {
    CLASS(AbilityGizmo_NONTARGET_RADIAL_SPLASH_DEGREE, AbilityGizmo_RADIAL)

protected:
    Vector3 castingPoint() const override { return casterPosition(); }
    float radius() const override { return splashRadius() + casterRadius(); }
    float degree() const override;
};

// The sector is where the projectiles go.
class AbilityGizmo_NONTARGET_RADIAL_DEPLOY_DEGREE : public AbilityGizmo_RADIAL {
    CLASS(AbilityGizmo_NONTARGET_RADIAL_DEPLOY_DEGREE, AbilityGizmo_RADIAL)

protected:
    Vector3 castingPoint() const override;
    float radius() const override { return maximumRange() + casterRadius(); }
    float degree() const override;
};

// A line from the caster: to the finger as far as the skill reaches, or always over the whole range.
class AbilityGizmo_LINEAR : public AbilityGizmo {
    CLASS(AbilityGizmo_LINEAR, AbilityGizmo)
    FIELDS_OF(Super, size, linearArrow)

    Ref<SceneObject> size;
    Ref<WorldSprite> linearArrow;

    bool isNonTarget() const override { return true; }
    void UpdateTransform() override;
    bool CheckTargetIsInSplashArea(const Unit& unit) const override;

protected:
    virtual float length() const = 0;
};

class AbilityGizmo_NONTARGET_LINEAR_POSITION : public AbilityGizmo_LINEAR {
    CLASS(AbilityGizmo_NONTARGET_LINEAR_POSITION, AbilityGizmo_LINEAR)

    void OnExecute() override { CastAt(castingPosition, true); }

protected:
    float length() const override;
};

class AbilityGizmo_NONTARGET_LINEAR_RANGE : public AbilityGizmo_LINEAR {
    CLASS(AbilityGizmo_NONTARGET_LINEAR_RANGE, AbilityGizmo_LINEAR)

    bool isFromSelf() const override { return true; }
    void OnExecute() override { CastAt(castingPosition, false); }

protected:
    float length() const override { return maximumRange() + casterRadius(); }
};
