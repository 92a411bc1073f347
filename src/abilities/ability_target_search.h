// Whom a part of an ability can hit: who qualifies, who is in reach, and who comes first. Lists come back with the
// best target last; they are empty when there is nobody.
#pragma once

#include "abilities/ability_target_model.h"
#include "platform/geometry.h"
#include "platform/object.h"

#include <vector>

class Ability;
class SceneObject;
class Unit;

using UnitList = std::vector<Unit*>;
using UnitRefList = std::vector<Ref<Unit>>;

struct AbilityTargetValidation {
    // Also false for who isn't there, or can't be seen.
    static bool IsValidCombatantTarget(const Unit* target, const Ability& ability, const AbilityTargetModel& data);
    static bool IsValidCombatantTarget(const Unit& target, const Ability& ability, const AbilityTargetModel& data)
    {
        return IsValidCombatantTarget(&target, ability, data);
    }
    // By relation, flags and attributes alone.
    static bool IsValidTarget(const Unit& target, const Ability& ability, const AbilityTargetModel& data);
    static bool HasValidAttribute(const Unit& target, const Ability& ability, const AbilityTargetModel& data);
};

class AbilityTargetSearch {
public:
    // With `combatantOnly` only those count who can be seen, and the caster must be seen himself.
    static UnitList FindTargetListInCasterVision(const Ability& ability, const UnitList& targetPool,
                                                 const UnitRefList* targetBlacklist, const AbilityTargetModel& data,
                                                 Vector3 center, bool combatantOnly);
    static UnitList FindTargetListInSearchArea(const Ability& ability, const UnitList& targetPool,
                                               const UnitRefList* targetBlacklist, const AbilityTargetModel& data,
                                               Vector3 center, Vector3 forward, bool combatantOnly);
    // Around the caster, the muzzle or the position, as the part says.
    static UnitList FindTargetListInSearchOrigin(const Ability& ability, const UnitList& targetPool,
                                                 const UnitRefList* targetBlacklist, const AbilityTargetModel& data,
                                                 const SceneObject* muzzle, Vector3 position, bool combatantOnly);
    // The best of the same list; none when it is empty.
    template <class... Arguments>
    static Unit* FindTargetInCasterVision(const Arguments&... arguments)
    {
        return Best(FindTargetListInCasterVision(arguments...));
    }
    template <class... Arguments>
    static Unit* FindTargetInSearchArea(const Arguments&... arguments)
    {
        return Best(FindTargetListInSearchArea(arguments...));
    }
    template <class... Arguments>
    static Unit* FindTargetInSearchOrigin(const Arguments&... arguments)
    {
        return Best(FindTargetListInSearchOrigin(arguments...));
    }

    // Whether the caster sees the target in exactly this relation, in which an ally isn't oneself.
    static bool IsRelatedUnit(const Unit& target, const Unit& caster, UnitRelationName relation);
    static float GetSplashRadius(const Ability& ability);
    // Rising by weight, in which each priority counts a hundred times the next.
    static void SortByPriority(UnitList& units, const std::vector<SearchAttribute>& priority, Vector3 center);
    static void SetSortWeight(Unit& unit, const std::vector<SearchAttribute>& priority, Vector3 center);

private:
    static Unit* Best(const UnitList& units) { return units.empty() ? nullptr : units.back(); }
};
