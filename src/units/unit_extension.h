// Functions about units that need several units or tables: their relations, what their next level costs, their battle
// score. To find a definition by its name, use its table: AbilityTable::Find, BuffTable::Find and so on.
#pragma once

#include "core/ability_enums.h"
#include "core/asset_amounts.h"
#include "core/format.h"
#include "core/strings.h"
#include "core/unit_enums.h"
#include "engine/geometry.h"
#include "engine/object.h"

#include <string>
#include <string_view>
#include <vector>

class Ability;
class AbilityReference;
class ConditionalValueBooster;
class ContextualValueBooster;
class Damage;
class Figure;
class TurretLevelReference;
class Unit;
class UnitGradeReference;
class UnitLevelReference;
class UnitModelAttributeData;
struct UnitMotion;

struct UnitExtension {
    // Returns whether the unit is one of the player's heroes, and wasn't only summoned for a battle.
    static bool IsInRoster(const Unit& unit);

    // --- relations
    static UnitRelationName ToFactionRelation(UnitFactionName caster, UnitFactionName target);
    // Returns what `target` is to `caster`. To a confused caster, all other units are enemies. To a possessed caster,
    // allies and enemies are swapped.
    static UnitRelationName ToFactionRelation(const Unit& caster, const Unit* target);
    // Returns whether an ability for units of `relation` accepts a unit that is `target` to the caster. `All` accepts
    // every unit, and `Ally` also the caster.
    static bool CheckTargetIsInRelation(UnitRelationName target, UnitRelationName relation);
    // Returns the extra damage or healing that one kind of unit gives another, as a share: 0.2 means 20 % more.
    static float ToDamageMatrixFactor(const UnitModelAttributeData& caster, const UnitModelAttributeData& target,
                                      bool isHeal);

    // --- the battleground: the area in which units can be seen and attacked
    static bool IsInBattleGround(const Figure& figure); // true if any part of the body is inside
    static bool IsInBattleGround(Vector3 position);
    static Vector3 ClosestPointInBattleGround(Vector3 position);

    // --- grades and levels. A grade limits the level of lifeforms, but not of structures. The functions that return
    // a pointer return `nullptr` if the table has no such row
    static UnitGradeReference* ToUnitGradeModel(const Unit& unit);
    static UnitGradeReference* ToNextUnitGradeModel(const Unit& unit);
    static bool IsGradeUpPossible(const Unit& unit);
    static bool IsGradeMax(const Unit& unit);
    static bool IsGradeUpConsumable(const Unit& unit);
    static UnitLevelReference* ToUnitLevelModel(const Unit& unit);
    static const LevelFees* ToUnitLevelRequirements(const Unit& unit);
    static bool IsLevelUpPossible(const Unit& unit);
    static bool IsLevelMax(const Unit& unit);
    static bool IsLevelUpConsumable(const Unit& unit);
    // The functions for turrets use TurretLevelTable, which ships without rows. For the game's turrets, use the
    // functions above.
    static TurretLevelReference* ToTurretLevelModel(const Unit& unit);
    static bool IsTurretLevelUpPossible(const Unit& unit);
    static bool IsTurretLevelMax(const Unit& unit);
    static bool IsTurretLevelUpConsumable(const Unit& unit);

    // --- battle score and rewards
    static float ToBattleScore(const Unit& unit);
    static std::string ToBattleScoreLabel(const Unit& unit, std::string_view format);
    // Returns the battle score of a stat whose value is `basis`. Either booster may be `nullptr`.
    static float ToBattleScore(float basis, const ContextualValueBooster* contextualBoost,
                               const ConditionalValueBooster* boost);
    static int ToAccountExp(const Unit& unit); // experience that the player gets for defeating the unit
    static float ToSharedEnergyRestorationBaseValue(int accountLevel);

    // --- units and abilities by identifier
    static Unit* ToUnitEntity(const std::string& SID); // logs an error and returns `nullptr` if there is no such unit
    static Ability& ToAbilityEntity(AbilityReference& reference, const Unit& caster, AbilityType type);
    static std::vector<Ref<Ability>> ToAbilityEntityList(const std::vector<AbilityReference*>& references,
                                                         const Unit& caster, AbilityType type);
    // Return the units of some figures, or the figures of some units. Leave out figures without a unit, and units
    // without a figure.
    static std::vector<Unit*> ToUnitList(const std::vector<Ref<Figure>>& figures);
    static std::vector<Figure*> ToFigureList(const std::vector<Unit*>& units);
    static std::string ToUnitMID(const std::string& fragmentSID);
    static std::string ToFragmentSID(const std::string& unitSID);

    // --- motions
    // Plays a motion with MotionControl::Play. Returns false if the motion is empty.
    static bool PlayMotion(const Figure& figure, const UnitMotion& motion, bool isCrossFade, bool forceStart);

    // --- numbers that float over a unit when it is hit or healed. The app installs the functions that show them
    static inline void (*FloatDamageText)(const Unit& target, const Damage& damage) = [](const Unit&, const Damage&) {};
    static inline void (*FloatRegenerationText)(const Unit& target, float value) = [](const Unit&, float) {};

    // Returns the term for the name of an attribute's value, such as "#ENUM_UNIT_ROLE_HEALER". Only roles have such
    // texts, because no screen shows the names of other attributes.
    template <NamedEnum Scale>
    static std::string ToTranslationKey(Scale value)
    {
        constexpr std::string_view name = EnumEntries<Scale>::name;
        static_assert(name.starts_with("Unit") && name.ends_with("Name"));
        return ToUpper(FormatText("#Enum_Unit_{0}_{1}", name.substr(4, name.size() - 8), value));
    }
};
