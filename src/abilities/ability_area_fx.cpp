/*
 * Fits the particles of an effect to the area that an ability hits. Play starts the effect and
 * hands the resulting particles to Lay, which puts them at height 0 and scales them by Reach. For
 * a sector, Lay also turns them the way the caster faces; without a figure they keep their
 * direction.
 */
#include "abilities/ability_area_fx.h"

#include "abilities/ability.h"
#include "abilities/ability_target_search.h"
#include "engine/collider.h"
#include "engine/world/world_sprite.h"
#include "figures/attachment_control.h"
#include "figures/figure.h"
#include "units/unit.h"

static const Figure* CasterOf(const Ability& ability)
{
    return ability.caster ? ability.caster->figure.Get() : nullptr;
}

float AbilityAreaFx::Reach(const Ability& ability)
{
    const AbilityTargetModel& splash = ability.splash;
    const Figure* caster = CasterOf(ability);
    float reach = splash.area == SearchArea::None ? 0 : AbilityTargetSearch::GetSplashRadius(ability);
    // Measured from the edge of the caster's box: a splash of 3 m around a box of 0.5 m reaches
    // 3.5 m.
    if (splash.origin == SearchOrigin::Self && caster) reach += caster->box->WorldRadius();
    return reach > 0 ? reach : 1;
}

static void Lay(SceneObject& ground, const Ability& ability)
{
    const AbilityTargetModel& splash = ability.splash;
    const Figure* caster = CasterOf(ability);
    const float reach = AbilityAreaFx::Reach(ability);

    Vector3 place = ground.WorldPosition();
    place.y = 0;
    ground.scale = Vector3{1, 1, 1} * reach;
    float degree = 360;
    switch (splash.area) {
    case SearchArea::Horizontal:
        // Centres the band on the battlefield and keeps its length, so only the other axes follow
        // the reach.
        place.x = 0;
        ground.scale.x = 1;
        break;
    case SearchArea::Vertical:
        place.z = 0;
        ground.scale.y = ground.scale.z = 1;
        break;
    case SearchArea::SplashDegree: degree = splash.range.degree; break;
    case SearchArea::DeployDegree: degree = ability.projectile.deploy.degree; break;
    default: break;
    }
    if (caster && degree < 360) ground.SetForward(caster->object().Forward());
    // Also sets full circles, because another skill may have shown only a sector of the same particle before.
    for (WorldSprite* part : ground.GetAllBelow<WorldSprite>()) {
        if (!part->isLying) continue;
        part->degree = degree;
        // Turns back by half the angle, so that a sector of 90 degrees starts at -45 and lies
        // evenly about the forward direction.
        part->object().rotation = Quaternion::AboutAxis({0, 1, 0}, degree < 360 ? -degree / 2 : 0);
    }
    ground.SetWorldPosition(place);
}

void AbilityAreaFx::Play(const Ability& ability, Vector3 place, const FXAttachment& effect)
{
    for (const Ref<Particle>& particle : FXControl::ApplyFX(place, effect))
        if (particle) Lay(particle->object(), ability);
}
