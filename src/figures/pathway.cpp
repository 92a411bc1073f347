/*
 * Fades obstacles that cover a figure and finds the post where a unit stands. On waking, Pathway
 * has the PhasePivots fill in the fields of their posts, then collects the posts below it,
 * including those that set their fields themselves. GetUnitPivot compares these fields at each
 * call.
 */
#include "figures/pathway.h"

#include "engine/game_time.h"
#include "engine/world/world_sprite.h"
#include "figures/figure.h"
#include "stages/directors.h"

#include <algorithm>
#include <cmath>

DEFINE_CLASS(Pathway)
DEFINE_CLASS(PathwayObstacle)

void PathwayObstacle::OnUpdate()
{
    static constexpr float width = 2.6f, depth = 2.2f; // the area behind the obstacle that it hides, in metres
    static constexpr float least = 0.35f, speed = 3;   // the lowest opacity, and how much it changes per second
    const Vector3 place = object().WorldPosition();
    const bool hides = std::ranges::any_of(Figure::list, [&](const Ref<Figure>& figure) {
        // An empty reference gives a zero vector, which fails way.z > 0 and so hides nothing.
        const Vector3 way = figure ? figure->position() - place : Vector3{};
        return std::abs(way.x) < width / 2 && way.z > 0 && way.z < depth;
    });
    float& seen = object().Get<WorldSprite>()->color.a;
    // At a speed of 3 per second, the fade from 1 to 0.35 takes about 0.22 seconds.
    seen = std::clamp(seen + (hides ? -speed : speed) * GameTime::delta, least, 1.0f);
}

void Pathway::Validate()
{
    for (PhasePivot* phase : object().GetAllBelow<PhasePivot>()) phase->Validate();
}

void Pathway::OnAwakeRoutine()
{
    Validate();
    for (PhaseSlot* slot : object().GetAllBelow<PhaseSlot>()) phasePivotList.emplace_back(slot);
}

Director* Pathway::director()
{
    // The search is repeated until it finds a director; after that, the stored reference is used.
    if (!_director) _director = object().GetBelow<Director>();
    return _director;
}

SceneObject* Pathway::GetUnitPivot(int, UnitFactionName faction, UnitCategoryName category, int slotIndex) const
{
    if (faction == UnitFactionName::Guest) faction = UnitFactionName::Player;
    const auto slot = std::ranges::find_if(phasePivotList, [&](const Ref<PhaseSlot>& slot) {
        return slot && slot->phaseIndex == 0 && slot->faction == faction && slot->category == category &&
               slot->slotIndex == slotIndex;
    });
    return slot == phasePivotList.end() ? nullptr : &(*slot)->object();
}
