// The eleven aiming indicators. They differ in what the player aims at (the caster's surroundings, a unit or a point)
// and in the area that is hit: a circle, a band across or along the battlefield, a sector or a line. Each class has a
// template, World/Gizmos/<class>.xml, which names the parts that the class resizes.
#pragma once

#include "screens/battle/ability_gizmo.h"

// A circle on the ground. The scale of `size` is the circle's radius in metres.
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

// Aims at a unit. If the skill has a splash radius, it also hits other units in the area that the subclass draws.
class AbilityGizmo_TARGET : public AbilityGizmo {
    CLASS(AbilityGizmo_TARGET, AbilityGizmo)

    bool isNonTarget() const override { return false; }
    bool CheckTargetIsInSplashArea(const Unit& unit) const override;
    void OnExecute() override { CastAt(target()); }

protected:
    Vector3 aim() const; // the target's position or, without a target, the ground point under the finger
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

// A band across the battlefield, from side to side, through the ground point under the finger.
class AbilityGizmo_NONTARGET_HORIZONTAL : public AbilityGizmo {
    CLASS(AbilityGizmo_NONTARGET_HORIZONTAL, AbilityGizmo)
    FIELDS_OF(Super, horizontalArrow)

    Ref<WorldSprite> horizontalArrow;

    bool isNonTarget() const override { return true; }
    void UpdateTransform() override;
    bool CheckTargetIsInSplashArea(const Unit& unit) const override;
    void OnExecute() override { CastAt(castingPosition, false); }
};

// A band along the battlefield, from the near to the far edge, through the ground point under the finger.
class AbilityGizmo_NONTARGET_VERTICAL : public AbilityGizmo {
    CLASS(AbilityGizmo_NONTARGET_VERTICAL, AbilityGizmo)
    FIELDS_OF(Super, verticalArrow)

    Ref<WorldSprite> verticalArrow;

    bool isNonTarget() const override { return true; }
    void UpdateTransform() override;
    bool CheckTargetIsInSplashArea(const Unit& unit) const override;
    void OnExecute() override { CastAt(castingPosition, false); }
};

// A sector that opens from the caster toward the finger, as wide as degree().
class AbilityGizmo_RADIAL : public AbilityGizmo {
    CLASS(AbilityGizmo_RADIAL, AbilityGizmo)
    FIELDS_OF(Super, left, leftArrow, right, rightArrow, size, circularArea)

    Ref<SceneObject> left, right; // the sector's edges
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

// The sector that the skill's splash hits.
class AbilityGizmo_NONTARGET_RADIAL_SPLASH_DEGREE : public AbilityGizmo_RADIAL {
    CLASS(AbilityGizmo_NONTARGET_RADIAL_SPLASH_DEGREE, AbilityGizmo_RADIAL)

protected:
    Vector3 castingPoint() const override { return casterPosition(); }
    float radius() const override { return splashRadius() + casterRadius(); }
    float degree() const override;
};

// The sector that the skill's projectiles spread over.
class AbilityGizmo_NONTARGET_RADIAL_DEPLOY_DEGREE : public AbilityGizmo_RADIAL {
    CLASS(AbilityGizmo_NONTARGET_RADIAL_DEPLOY_DEGREE, AbilityGizmo_RADIAL)

protected:
    Vector3 castingPoint() const override;
    float radius() const override { return maximumRange() + casterRadius(); }
    float degree() const override;
};

// A line from the caster toward the finger, as long as length().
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

// The line ends at the finger, within the skill's range.
class AbilityGizmo_NONTARGET_LINEAR_POSITION : public AbilityGizmo_LINEAR {
    CLASS(AbilityGizmo_NONTARGET_LINEAR_POSITION, AbilityGizmo_LINEAR)

    void OnExecute() override { CastAt(castingPosition, true); }

protected:
    float length() const override;
};

// The line is always as long as the skill's range.
class AbilityGizmo_NONTARGET_LINEAR_RANGE : public AbilityGizmo_LINEAR {
    CLASS(AbilityGizmo_NONTARGET_LINEAR_RANGE, AbilityGizmo_LINEAR)

    bool isFromSelf() const override { return true; }
    void OnExecute() override { CastAt(castingPosition, false); }

protected:
    float length() const override { return maximumRange() + casterRadius(); }
};
