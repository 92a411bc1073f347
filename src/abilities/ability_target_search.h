// Finds the units that a part of an ability can hit: those that qualify and are in reach, sorted by priority. In the
// returned lists the best target comes last.
#pragma once

#include "abilities/ability_target_model.h"
#include "engine/geometry.h"
#include "engine/object.h"

#include <vector>

class Ability;
class SceneObject;
class Unit;

using UnitList = std::vector<Unit*>;
using UnitRefList = std::vector<Ref<Unit>>;

struct AbilityTargetValidation {
    // Like IsValidTarget, but false for `nullptr`, a defeated unit, and one that hasn't entered the battlefield.
    static bool IsValidCombatantTarget(const Unit* target, const Ability& ability, const AbilityTargetModel& data);
    static bool IsValidCombatantTarget(const Unit& target, const Ability& ability, const AbilityTargetModel& data)
    {
        return IsValidCombatantTarget(&target, ability, data);
    }
    // Checks relation, flags and attributes; HasValidAttribute leaves out the relation.
    static bool IsValidTarget(const Unit& target, const Ability& ability, const AbilityTargetModel& data);
    static bool HasValidAttribute(const Unit& target, const Ability& ability, const AbilityTargetModel& data);
};

class AbilityTargetSearch {
public:
    // With `combatantOnly`, only units that have entered the battlefield count, and the caster must be inside, too.
    static UnitList FindTargetListInCasterVision(const Ability& ability, const UnitList& targetPool,
                                                 const UnitRefList* targetBlacklist, const AbilityTargetModel& data,
                                                 Vector3 center, bool combatantOnly);
    static UnitList FindTargetListInSearchArea(const Ability& ability, const UnitList& targetPool,
                                               const UnitRefList* targetBlacklist, const AbilityTargetModel& data,
                                               Vector3 center, Vector3 forward, bool combatantOnly);
    // Searches around the caster, the muzzle or `position`, depending on `data.origin`.
    static UnitList FindTargetListInSearchOrigin(const Ability& ability, const UnitList& targetPool,
                                                 const UnitRefList* targetBlacklist, const AbilityTargetModel& data,
                                                 const SceneObject* muzzle, Vector3 position, bool combatantOnly);
    // Variants that return only the best target, or `nullptr`.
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

    // Returns whether `target` has exactly this relation to `caster`. The caster itself is Self, not Ally.
    static bool IsRelatedUnit(const Unit& target, const Unit& caster, UnitRelationName relation);
    static float GetSplashRadius(const Ability& ability);
    // Sorts by ascending weight. Each priority weighs a hundred times as much as the next one.
    static void SortByPriority(UnitList& units, const std::vector<SearchAttribute>& priority, Vector3 center);
    static void SetSortWeight(Unit& unit, const std::vector<SearchAttribute>& priority, Vector3 center);

private:
    static Unit* Best(const UnitList& units) { return units.empty() ? nullptr : units.back(); }
};
