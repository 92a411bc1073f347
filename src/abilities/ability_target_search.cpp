/*
 * Narrows a pool of units down in stages: Candidates drops those that don't qualify, the searches
 * drop those out of reach, and SortByPriority orders the rest. FindTargetListInSearchOrigin only
 * chooses a centre and a direction, then hands over to FindTargetListInSearchArea. Sorting writes
 * its result into the units themselves, in `sortWeight`, so a later search overwrites it. Without
 * a caster no unit qualifies, and the lists come back empty.
 */
#include "abilities/ability_target_search.h"

#include "abilities/ability.h"
#include "engine/collider.h"
#include "figures/figure.h"
#include "figures/figure_health_control.h"
#include "stages/battle_area.h"
#include "units/unit.h"
#include "units/unit_extension.h"

#include <algorithm>
#include <cstdint>

// --- which units qualify

bool AbilityTargetValidation::IsValidCombatantTarget(const Unit* target, const Ability& ability,
                                                     const AbilityTargetModel& data)
{
    return target && target->isRecognizable() && IsValidTarget(*target, ability, data);
}

bool AbilityTargetValidation::IsValidTarget(const Unit& target, const Ability& ability, const AbilityTargetModel& data)
{
    // The caster is tested first because the relation is worked out from it right after.
    return ability.caster &&
           UnitExtension::CheckTargetIsInRelation(UnitExtension::ToFactionRelation(*ability.caster, &target),
                                                  data.relation) &&
           HasValidAttribute(target, ability, data);
}

// The type of each wanted value selects the attribute to compare it with, so the order of the
// arguments doesn't matter. All of them must match: with `rank` and a single race wanted and the
// rest at `All`, a unit of the right rank but another race fails.
template <class... Scale>
static bool Matches(const UnitModelAttributeData& attribute, Scale... wanted)
{
    return ((wanted == Scale::All || attribute.Get<Scale>() == wanted) && ...);
}

bool AbilityTargetValidation::HasValidAttribute(const Unit& target, const Ability& ability,
                                                const AbilityTargetModel& data)
{
    // A flag that is set only lets such units in; it doesn't demand them. With `isMinion` true,
    // minions and other units both pass.
    if (!data.isSelf && &target == ability.caster) return false;
    if (!data.isMinion && target.isMinion()) return false;
    if (!data.isInvisible && target.isInvisible.isTrue()) return false;
    if (!data.isInvulnerable && target.isInvulnerable.isTrue()) return false;
    return Matches(target.attribute, data.rarity, data.rank, data.category, data.force, data.race, data.moveType,
                   data.size, data.form, data.speed, data.attackType, data.role);
}

// --- which units are in reach

static UnitList Candidates(const Ability& ability, const UnitList& pool, const UnitRefList* blacklist,
                           const AbilityTargetModel& data, bool combatantOnly)
{
    UnitList list;
    if (combatantOnly && !(ability.caster && ability.caster->isRecognizable())) return list;
    for (Unit* unit : pool) {
        // Only the combatant check accepts null. Without `combatantOnly` the pool must not contain
        // null pointers, since the unit is dereferenced at once.
        const bool qualifies = combatantOnly
                                   ? AbilityTargetValidation::IsValidCombatantTarget(unit, ability, data)
                                   : unit->isLive() && AbilityTargetValidation::IsValidTarget(*unit, ability, data);
        // The searches read the figure and its box without another test, so units without a figure
        // must be dropped here.
        if (!qualifies || !unit->figure) continue;
        if (blacklist && std::ranges::find(*blacklist, unit, &Ref<Unit>::Get) != blacklist->end()) continue;
        list.push_back(unit);
    }
    return list;
}

UnitList AbilityTargetSearch::FindTargetListInCasterVision(const Ability& ability, const UnitList& targetPool,
                                                           const UnitRefList* targetBlacklist,
                                                           const AbilityTargetModel& data, Vector3 center,
                                                           bool combatantOnly)
{
    UnitList list = Candidates(ability, targetPool, targetBlacklist, data, combatantOnly);
    if (list.empty()) return list;
    // A list that isn't empty proves that there is a caster, so it needs no test here.
    const float vision = ability.caster->data.finalized[UnitStat::vision];
    // Vision is a plain circle around `center`; `data.area` and `data.range` play no part.
    std::erase_if(list, [&](const Unit* unit) {
        return !BATTLEAREA::CircularIntersects(unit->figure->box->WorldBounds(), center, vision);
    });
    SortByPriority(list, data.priority, center);
    return list;
}

UnitList AbilityTargetSearch::FindTargetListInSearchArea(const Ability& ability, const UnitList& targetPool,
                                                         const UnitRefList* targetBlacklist,
                                                         const AbilityTargetModel& data, Vector3 center,
                                                         Vector3 forward, bool combatantOnly)
{
    UnitList list = Candidates(ability, targetPool, targetBlacklist, data, combatantOnly);
    const Figure* caster = ability.caster ? ability.caster->figure.Get() : nullptr;
    if (list.empty() || data.area == SearchArea::None) return {};
    if (data.origin == SearchOrigin::Self && !caster) return {};

    // Around the caster, distances count from its edge: with a radius of 0.5, a range of 2 to 6
    // becomes 2.5 to 6.5. Around other origins they count from the centre.
    const float casterRadius = data.origin == SearchOrigin::Self ? caster->box->WorldRadius() : 0;
    const float inner = data.range.min + casterRadius;
    const float outer = (data.isSplash ? GetSplashRadius(ability) : data.range.max) + casterRadius;
    // Cones use the circle here, and the angle test below then cuts the sector out of it.
    const auto isWithin = [&](const Bounds& bounds, float radius) {
        switch (data.area) {
        case SearchArea::Horizontal: return BATTLEAREA::HorizontalIntersects(bounds, center, radius);
        case SearchArea::Vertical: return BATTLEAREA::VerticalIntersects(bounds, center, radius);
        default: return BATTLEAREA::CircularIntersects(bounds, center, radius);
        }
    };
    // The angle of a cone comes from the projectile's deployment or from the ability's splash, not
    // from `data.range.degree`. For other areas `degree` is computed but not used.
    const bool isCone = data.area == SearchArea::DeployDegree || data.area == SearchArea::SplashDegree;
    const float degree =
        data.area == SearchArea::DeployDegree ? ability.projectile.deploy.degree : ability.splash.range.degree;

    std::erase_if(list, [&](const Unit* unit) {
        const Figure& figure = *unit->figure;
        const Bounds bounds = figure.box->WorldBounds();
        // A limit of 0 switches its test off, so a `range.max` of 0 means no outer limit. Bounds
        // that touch the inner shape count as too close. The outer shape grows by the unit's own
        // radius: 6.5 and a radius of 0.5 make 7. The cone looks at the unit's position alone, not
        // at its bounds.
        return (data.range.min > 0 && isWithin(bounds, inner)) ||
               (data.range.max > 0 && !isWithin(bounds, outer + figure.box->WorldRadius())) ||
               (isCone && !BATTLEAREA::RadialIntersects(figure.position(), center, forward, degree));
    });
    SortByPriority(list, data.priority, center);
    return list;
}

UnitList AbilityTargetSearch::FindTargetListInSearchOrigin(const Ability& ability, const UnitList& targetPool,
                                                           const UnitRefList* targetBlacklist,
                                                           const AbilityTargetModel& data, const SceneObject* muzzle,
                                                           Vector3 position, bool combatantOnly)
{
    const Figure* caster = ability.caster ? ability.caster->figure.Get() : nullptr;
    // Where neither the caster nor a muzzle supplies the centre, it stays at `position`, and the
    // search faces from the caster towards it. This includes the Muzzle origin when `muzzle` is
    // null.
    Vector3 center = position, forward;
    if (data.origin == SearchOrigin::Self) {
        if (!caster) return {}; // the caster has left the battlefield
        center = caster->position();
        forward = caster->object().Forward();
    } else if (data.origin == SearchOrigin::Muzzle && muzzle) {
        center = muzzle->WorldPosition();
        forward = muzzle->Forward();
    } else if (caster)
        forward = (position - caster->position()).Normalized();
    return FindTargetListInSearchArea(ability, targetPool, targetBlacklist, data, center, forward, combatantOnly);
}

bool AbilityTargetSearch::IsRelatedUnit(const Unit& target, const Unit& caster, UnitRelationName relation)
{
    return UnitExtension::ToFactionRelation(caster, &target) == relation;
}

float AbilityTargetSearch::GetSplashRadius(const Ability& ability)
{
    // Reads the splash part whichever part is being searched. A radius of 2 and a factor of 1.5
    // give 3; an ability that is neither attack nor skill keeps its radius.
    const float radius = ability.splash.range.max;
    if (!ability.caster) return radius;
    const UnitBattleData& caster = ability.caster->data.finalized;
    if (ability.isAttack()) return radius * caster[UnitStat::attack_splash_radius_factor];
    if (ability.isSkill()) return radius * caster[UnitStat::skill_splash_radius_factor];
    return radius;
}

// --- sorting by priority

void AbilityTargetSearch::SortByPriority(UnitList& units, const std::vector<SearchAttribute>& priority, Vector3 center)
{
    // The weights must be set first, because the sort reads nothing else. Units of equal weight
    // keep their order in the pool, so of equals the last one counts as the best.
    for (Unit* unit : units) SetSortWeight(*unit, priority, center);
    std::ranges::stable_sort(units, {}, &Unit::sortWeight);
}

// Truncates towards zero. Clamps first, to the range of floats that fit into an `int`.
static std::int64_t Truncated(float value)
{
    // The largest `int` can't be represented as a float and would round up out of range;
    // 2147483520 is the next float below.
    return static_cast<std::int64_t>(std::clamp(value, -2147483648.0f, 2147483520.0f));
}

void AbilityTargetSearch::SetSortWeight(Unit& unit, const std::vector<SearchAttribute>& priority, Vector3 center)
{
    const auto& tags = unit.attribute.tag();
    // The sum has 64 bits because each term fits into an `int`, but several together may not. It
    // is clamped once, at the end.
    std::int64_t sum = 0;
    for (const SearchAttribute wanted : priority) {
        // A tag that is listed twice counts twice, each time with the weight of its last place.
        float weight = 100;
        // Counts places from the end: of three priorities, the last weighs 100, the middle one
        // 10000 and the first 1000000. The loop needs no end test, since `wanted` comes from this
        // list.
        for (auto place = priority.rbegin(); *place != wanted; ++place) weight *= 100;
        if (std::ranges::find(tags, wanted) != tags.end()) {
            sum += Truncated(weight);
            continue;
        }
        // A unit without health counts as having none left, so HealthLow gives it the full weight.
        const float health = unit.health && unit.health->max > 0 ? unit.health->percent() : 0;
        const float way = unit.figure ? (unit.figure->position() - center).Length() : 0;
        switch (wanted) {
        // At a weight of 100, a quarter of the health left gives 75 here and 25 for HealthHigh.
        case SearchAttribute::HealthLow: sum += Truncated((1 - health) * weight); break;
        case SearchAttribute::HealthHigh: sum += Truncated(health * weight); break;
        // Falls with distance and turns negative beyond 100 metres: at a weight of 100, 20 metres
        // give 800. A unit without a figure gets 0, or its distance of 0 would make it the
        // closest.
        case SearchAttribute::DistanceClose: sum += unit.figure ? Truncated((10 - 0.1f * way) * weight) : 0; break;
        case SearchAttribute::DistanceFar: sum += Truncated(way * weight); break;
        default: break;
        }
    }
    unit.sortWeight = static_cast<int>(std::clamp<std::int64_t>(sum, INT32_MIN, INT32_MAX));
}
