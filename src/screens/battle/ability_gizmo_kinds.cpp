/*
 * Places and sizes the aiming indicators of skills and tests which units they hit.
 * UpdateTransform() turns the drag point or the target into `castingPosition`, then moves the
 * indicator's object and resizes its parts. The hit tests read back what it left: some use
 * `castingPosition`, others the object's own position, facing or scale. They are therefore only
 * meaningful after an UpdateTransform() for the current aim. When the skill is executed,
 * `castingPosition` or the target goes to CastAt().
 */
#include "screens/battle/ability_gizmo_kinds.h"

#include "abilities/ability.h"
#include "abilities/ability_target_search.h"
#include "engine/box_collider.h"
#include "figures/figure.h"
#include "figures/pathway.h"
#include "stages/battle_area.h"
#include "stages/directors.h"
#include "stages/stage_table.h"
#include "units/unit.h"

#include <algorithm>
#include <cmath>

DEFINE_CLASS(AbilityGizmo_CIRCULAR)
DEFINE_CLASS(AbilityGizmo_SELF_CIRCULAR)
DEFINE_CLASS(AbilityGizmo_NONTARGET_CIRCULAR)
DEFINE_CLASS(AbilityGizmo_TARGET)
DEFINE_CLASS(AbilityGizmo_TARGET_CIRCULAR)
DEFINE_CLASS(AbilityGizmo_TARGET_HORIZONTAL)
DEFINE_CLASS(AbilityGizmo_TARGET_VERTICAL)
DEFINE_CLASS(AbilityGizmo_NONTARGET_HORIZONTAL)
DEFINE_CLASS(AbilityGizmo_NONTARGET_VERTICAL)
DEFINE_CLASS(AbilityGizmo_RADIAL)
DEFINE_CLASS(AbilityGizmo_NONTARGET_RADIAL_SPLASH_DEGREE)
DEFINE_CLASS(AbilityGizmo_NONTARGET_RADIAL_DEPLOY_DEGREE)
DEFINE_CLASS(AbilityGizmo_LINEAR)
DEFINE_CLASS(AbilityGizmo_NONTARGET_LINEAR_POSITION)
DEFINE_CLASS(AbilityGizmo_NONTARGET_LINEAR_RANGE)

static constexpr float edgeWidth = 0.3f; // metres; for the edges of sectors
static constexpr Vector3 up{0, 1, 0}, away{0, 0, 1};

static void Place(AbilityGizmo& gizmo, Vector3 position, Vector3 forward = away)
{
    gizmo.object().SetWorldPosition(position);
    // A zero vector has no direction, so the object keeps its earlier facing. A sector passes one
    // when the drag point lies exactly on the caster.
    if (forward != Vector3{}) gizmo.object().SetForward(forward);
}

// Returns the radius of the unit's figure. The hit tests below add it to the size of their areas, because a skill hits
// every unit that its area touches. AbilityTargetSearch does the same.
static float BodyRadius(const Unit& unit)
{
    return unit.figure ? unit.figure->box->WorldRadius() : 0;
}

// The scale also serves as storage: the hit test of AbilityGizmo_CIRCULAR reads the radius back
// from it, so it has to stay in metres.
static void SetRadius(const Ref<SceneObject>& size, float radius)
{
    if (size) size->scale = {radius, radius, radius};
}

// Returns the bounds of the current director's box. Without a pathway, a director or a box, a
// default Bounds takes their place, so callers need no null checks.
static Bounds Field()
{
    const Director* director = Pathway::i ? Pathway::i->director() : nullptr;
    return director && director->box ? director->box->WorldBounds() : Bounds{};
}

// Draws a band over the whole width of the battlefield, with its arrows in the direction that the caster's faction
// faces.
static void DrawHorizontalBand(const Ref<WorldSprite>& arrow, float splash, float z, const Ability& ability)
{
    if (!arrow) return;
    const Bounds field = Field();
    const SceneObject* post = ability.caster->startPivot;
    // The splash reaches to both sides of the centre line and extents are half sizes, so both are
    // doubled: a splash of 2 and an extent of 15 give a sprite of 4 by 30.
    arrow->size = {2 * splash, 2 * field.extents.x};
    arrow->object().SetWorldPosition({field.center.x, 0, z});
    // Only the sign of the pivot's x counts, so the band lies exactly along the x axis. Without a
    // pivot, it points toward positive x.
    arrow->object().SetForward({post && post->Forward().x < 0 ? -1.f : 1.f, 0, 0});
}

static void DrawVerticalBand(const Ref<WorldSprite>& arrow, float splash, float x)
{
    if (!arrow) return;
    const Bounds field = Field();
    // The length runs along z here, so the arrow's rotation is left alone. Both callers have just
    // turned their indicator to face `away`.
    arrow->size = {2 * splash, 2 * field.extents.z};
    arrow->object().SetWorldPosition({x, 0, field.center.z});
}

// Draws an arrow that begins at its parent's position and points forward.
static void DrawArrow(const Ref<WorldSprite>& arrow, float width, float length)
{
    if (!arrow) return;
    arrow->size = {width, length};
    // The sprite is centred on its position, so it moves forward by half its length: with a length
    // of 6 it sits at 3 and covers 0 to 6.
    arrow->object().position = {0, 0, length / 2};
}

// --- circles

void AbilityGizmo_CIRCULAR::DrawCircle(Vector3 center, float radius)
{
    castingPosition = center;
    Place(*this, center);
    // The minimum of 1 applies to the hit test as well, because that reads the scale: a radius of
    // 0.5 is both drawn and tested as 1.
    SetRadius(size, std::max(radius, 1.f));
}

bool AbilityGizmo_CIRCULAR::CheckTargetIsInSplashArea(const Unit& unit) const
{
    return isSplashTarget(unit) && size &&
           BATTLEAREA::CircularIntersects(unit, object().WorldPosition(), size->scale.x + BodyRadius(unit));
}

void AbilityGizmo_NONTARGET_CIRCULAR::UpdateTransform()
{
    DrawCircle(StageExtension::ToZXPlane(dragPoint), splashRadius());
}

// --- indicators that aim at a unit

Vector3 AbilityGizmo_TARGET::aim() const
{
    return target() && target()->figure ? target()->figure->object().WorldPosition() : dragPoint;
}

bool AbilityGizmo_TARGET::CheckTargetIsInSplashArea(const Unit& unit) const
{
    // The unit aimed at and its neighbours pass different filters. The first is checked against
    // the rules for the skill's main target and counts even if the splash radius is 0. Others need
    // a splash radius and must be splash targets. Both must also lie in the subclass's area.
    const bool isMain = target() && target()->SID() == unit.SID();
    const bool counts = isMain ? AbilityTargetValidation::IsValidCombatantTarget(unit, ability(), ability().main)
                               : splashRadius() > 0 && isSplashTarget(unit);
    return counts && isInArea(unit);
}

void AbilityGizmo_TARGET_CIRCULAR::UpdateTransform()
{
    castingPosition = StageExtension::ToZXPlane(aim());
    Place(*this, castingPosition);
    SetRadius(size, std::max(splashRadius() + casterRadius(), 1.f));
}

bool AbilityGizmo_TARGET_CIRCULAR::isInArea(const Unit& unit) const
{
    return BATTLEAREA::CircularIntersects(unit, castingPosition, splashRadius() + BodyRadius(unit));
}

void AbilityGizmo_TARGET_HORIZONTAL::UpdateTransform()
{
    // Only the z of the aim matters. The x is the middle of the field, wherever the target stands
    // on the band.
    castingPosition = {Field().center.x, 0, aim().z};
    Place(*this, castingPosition);
    DrawHorizontalBand(horizontalArrow, splashRadius(), castingPosition.z, ability());
}

bool AbilityGizmo_TARGET_HORIZONTAL::isInArea(const Unit& unit) const
{
    return BATTLEAREA::HorizontalIntersects(unit, castingPosition, splashRadius() + BodyRadius(unit));
}

void AbilityGizmo_TARGET_VERTICAL::UpdateTransform()
{
    castingPosition = {aim().x, 0, Field().center.z};
    Place(*this, castingPosition);
    DrawVerticalBand(verticalArrow, splashRadius(), castingPosition.x);
}

bool AbilityGizmo_TARGET_VERTICAL::isInArea(const Unit& unit) const
{
    return BATTLEAREA::VerticalIntersects(unit, castingPosition, splashRadius() + BodyRadius(unit));
}

// --- bands

void AbilityGizmo_NONTARGET_HORIZONTAL::UpdateTransform()
{
    // The casting position keeps the caster's x and takes only z from the finger. The sprite is
    // still centred on the field, so the two can differ in x.
    castingPosition = {casterPosition().x, 0, dragPoint.z};
    Place(*this, castingPosition);
    DrawHorizontalBand(horizontalArrow, splashRadius(), castingPosition.z, ability());
}

bool AbilityGizmo_NONTARGET_HORIZONTAL::CheckTargetIsInSplashArea(const Unit& unit) const
{
    return isSplashTarget(unit) &&
           BATTLEAREA::HorizontalIntersects(unit, castingPosition, splashRadius() + BodyRadius(unit));
}

void AbilityGizmo_NONTARGET_VERTICAL::UpdateTransform()
{
    castingPosition = {dragPoint.x, 0, casterPosition().z};
    Place(*this, castingPosition);
    DrawVerticalBand(verticalArrow, splashRadius(), castingPosition.x);
}

bool AbilityGizmo_NONTARGET_VERTICAL::CheckTargetIsInSplashArea(const Unit& unit) const
{
    return isSplashTarget(unit) &&
           BATTLEAREA::VerticalIntersects(unit, castingPosition, splashRadius() + BodyRadius(unit));
}

// --- sectors

void AbilityGizmo_RADIAL::UpdateTransform()
{
    castingPosition = castingPoint();
    // If the caster casts at its own position, the sector opens toward the finger.
    direction = (castingPosition == casterPosition() ? dragPoint : castingPosition) - casterPosition();
    // `direction` is the middle of the sector, and each edge is turned from it by half the angle:
    // 90 degrees give edges at -45 and 45. The object itself faces the left edge, so code that
    // needs the middle must use `direction`, not Forward().
    const Vector3 leftEdge = Quaternion::AboutAxis(up, -degree() / 2) * direction;
    Place(*this, casterPosition(), leftEdge);
    SetRadius(size, radius());
    if (circularArea) circularArea->degree = degree();
    if (left && direction != Vector3{}) left->SetForward(leftEdge);
    if (right && direction != Vector3{}) right->SetForward(Quaternion::AboutAxis(up, degree() / 2) * direction);
    DrawArrow(leftArrow, edgeWidth, radius());
    DrawArrow(rightArrow, edgeWidth, radius());
}

bool AbilityGizmo_RADIAL::CheckTargetIsInSplashArea(const Unit& unit) const
{
    const Vector3 center = object().WorldPosition();
    // The body radius extends only the distance. The angle is tested for the unit's position
    // alone, so a unit standing just outside an edge is not hit, even if its body reaches over it.
    return isSplashTarget(unit) && BATTLEAREA::CircularIntersects(unit, center, radius() + BodyRadius(unit)) &&
           BATTLEAREA::RadialIntersects(unit.figure->object().WorldPosition(), center, direction, degree());
}

float AbilityGizmo_NONTARGET_RADIAL_SPLASH_DEGREE::degree() const
{
    return ability().splash.range.degree;
}

Vector3 AbilityGizmo_NONTARGET_RADIAL_DEPLOY_DEGREE::castingPoint() const
{
    // The finger gives only the direction. With a radius of 8, a finger 3 metres ahead of the
    // caster still yields a point 8 metres ahead.
    return casterPosition() +
           (StageExtension::ToZXPlane(dragPoint) - StageExtension::ToZXPlane(casterPosition())).Normalized() * radius();
}

float AbilityGizmo_NONTARGET_RADIAL_DEPLOY_DEGREE::degree() const
{
    return ability().projectile.deploy.degree;
}

// --- lines

void AbilityGizmo_LINEAR::UpdateTransform()
{
    const Vector3 direction =
        (StageExtension::ToZXPlane(dragPoint) - StageExtension::ToZXPlane(casterPosition())).Normalized();
    castingPosition = casterPosition() + direction * length();
    Place(*this, casterPosition(), direction);
    DrawArrow(linearArrow, 2 * splashRadius(), length());
}

// Returns whether the unit is a valid target on the line, or within the splash radius on either side of it.
bool AbilityGizmo_LINEAR::CheckTargetIsInSplashArea(const Unit& unit) const
{
    // Place() stored the line's start and direction in the object, so they are read from there.
    const Vector3 start = object().WorldPosition(), ahead = object().Forward();
    if (!isSplashTarget(unit) || !BATTLEAREA::LinearIntersects(unit, start, ahead, length(), 2 * splashRadius()))
        return false;
    // LinearIntersects() tests the box around the line. For a slanting line, that box includes units far from the line.
    const Vector3 way = unit.figure->object().WorldPosition() - start;
    // `ahead` has length 1, so this cross product is the sideways distance from the line. With
    // `ahead` at x 0.6 and z 0.8, a unit at x 3 and z 4 from the start gives 2.4 - 2.4 = 0 and is
    // on the line, while one at x 5 and z 0 is 4 metres off.
    return std::abs(ahead.z * way.x - ahead.x * way.z) <= splashRadius() + BodyRadius(unit);
}

float AbilityGizmo_NONTARGET_LINEAR_POSITION::length() const
{
    const float way = (StageExtension::ToZXPlane(dragPoint) - casterPosition()).Length();
    // Ranges count from the caster's edge: a caster radius of 1 and a range of 2 to 6 limit the
    // line to 3 to 7 metres. std::clamp() requires that the lower limit isn't above the upper one,
    // hence the inner std::max().
    return std::clamp(way, casterRadius() + minimumRange(), casterRadius() + std::max(minimumRange(), maximumRange()));
}
