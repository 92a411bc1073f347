/*
 * Drags figures towards or away from a point for a limited time. Initialize creates an object with
 * a trigger sphere, whose contacts keep `targetList` up to date, and OnUpdate moves the listed
 * figures in each frame.
 */
#include "abilities/ability_impact.h"

#include "common/clock.h"
#include "core/format.h"
#include "figures/figure.h"
#include "stages/battle_area.h"
#include "units/unit.h"
#include "units/unit_extension.h"

#include <algorithm>

DEFINE_CLASS(AbilityImpact)

AbilityImpact& AbilityImpact::Initialize(Vector3 position, UnitFactionName faction, const AbilityImpactData& data)
{
    SceneObject& object = SceneObject::Create(FormatText("[{0}] {1} => {2}", className, faction, data.relation));
    object.SetWorldPosition(position);
    auto& impact = object.Add<AbilityImpact>();
    // Set before the collider is added, because Register reads both fields on contact.
    impact.faction = faction;
    impact.data = data;
    impact.durationDelta = data.duration;
    auto& area = object.Add<SphereCollider>();
    area.radius = data.radius;
    area.isTrigger = true;
    return impact;
}

void AbilityImpact::Register(SceneObject& object)
{
    const auto* figure = object.Get<Figure>();
    // OnTriggerStay reports the same figure again and again. A second entry would drag it twice
    // per frame.
    if (!figure || !figure->unit || std::ranges::find(targetList, &object, &Ref<SceneObject>::Get) != targetList.end())
        return;
    if (data.relation == UnitRelationName::All ||
        UnitExtension::ToFactionRelation(figure->unit->attribute.faction(), faction) == data.relation)
        targetList.emplace_back(&object);
}

void AbilityImpact::OnTriggerExit(Collider& collider)
{
    std::erase_if(targetList, [&](const Ref<SceneObject>& held) { return held == &collider.object(); });
}

void AbilityImpact::OnUpdate()
{
    // Tested before the force is applied, so a duration of 0 still acts for one frame.
    if (durationDelta < 0) return Destroy(object());
    AddForce();
    durationDelta -= CLOCK::i->deltaTime();
}

void AbilityImpact::AddForce()
{
    const Vector3 center = object().WorldPosition();
    const float step = data.force * CLOCK::i->deltaTime();
    for (const Ref<SceneObject>& held : targetList) {
        if (!held || held->isDying()) continue;
        const Vector3 place = held->WorldPosition();
        // A force of 5 and a frame of 0.02 seconds move a figure by 0.1. The pull stops at the
        // center.
        BATTLEAREA::Drag(*held->Get<Figure>(),
                         step >= 0 ? MoveTowards(place, center, step) : place + (place - center).Normalized() * -step);
    }
}
