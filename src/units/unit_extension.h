// Questions about units that need more than one table or unit: how they stand to each other, what they may
// become and what they are worth. Look-ups by identifier stand with their tables: AbilityTable::Find,
// BuffTable::Find …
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
    // --- relations
    static UnitRelationName ToFactionRelation(UnitFactionName caster, UnitFactionName target);
    // As the caster sees it, who may be confused.
    static UnitRelationName ToFactionRelation(const Unit& caster, const Unit* target);
    // Whether a target in the first relation is one of those asked for.
    static bool CheckTargetIsInRelation(UnitRelationName target, UnitRelationName relation);
    // How much better one kind of unit hits or heals another: a factor that is added.
    static float ToDamageMatrixFactor(const UnitModelAttributeData& caster, const UnitModelAttributeData& target,
                                      bool isHeal);

    // --- the battleground, where one can be seen and reached. Without one nobody is in it
    static bool IsInBattleGround(const Figure& figure); // in part
    static bool IsInBattleGround(Vector3 position);
    static Vector3 ClosestPointInBattleGround(Vector3 position);

    // --- grades and levels. Living beings level up to what their grade allows, buildings without end.
    static UnitGradeReference* ToUnitGradeModel(const Unit& unit); // each none without such a row
    static UnitGradeReference* ToNextUnitGradeModel(const Unit& unit);
    static bool IsGradeUpPossible(const Unit& unit);
    static bool IsGradeMax(const Unit& unit);
    static bool IsGradeUpConsumable(const Unit& unit);
    static UnitLevelReference* ToUnitLevelModel(const Unit& unit);
    static const LevelFees* ToUnitLevelRequirements(const Unit& unit);
    static bool IsLevelUpPossible(const Unit& unit);
    static bool IsLevelMax(const Unit& unit);
    static bool IsLevelUpConsumable(const Unit& unit);
    // By the table of turrets' levels, which ships without rows: what a turret costs, and how far it rises, the others
    // say.
    static TurretLevelReference* ToTurretLevelModel(const Unit& unit);
    static bool IsTurretLevelUpPossible(const Unit& unit);
    static bool IsTurretLevelMax(const Unit& unit);
    static bool IsTurretLevelUpConsumable(const Unit& unit);

    // --- worth
    static float ToBattleScore(const Unit& unit);
    static std::string ToBattleScoreLabel(const Unit& unit, std::string_view format);
    // Of some other value under boosters, each of which may be missing.
    static float ToBattleScore(float basis, const ContextualValueBooster* contextualBoost,
                               const ConditionalValueBooster* boost);
    static int ToAccountExp(const Unit& unit); // for who defeats it
    static float ToSharedEnergyRestorationBaseValue(int accountLevel);

    // --- units and abilities by identifier
    static Unit* ToUnitEntity(const std::string& SID); // none, with a line in the log, when it is gone
    static Ability& ToAbilityEntity(AbilityReference& reference, const Unit& caster, AbilityType type);
    static std::vector<Ref<Ability>> ToAbilityEntityList(const std::vector<AbilityReference*>& references,
                                                         const Unit& caster, AbilityType type);
    // Units and their bodies, in the same order; who has none is left out.
    static std::vector<Unit*> ToUnitList(const std::vector<Ref<Figure>>& figures);
    static std::vector<Figure*> ToFigureList(const std::vector<Unit*>& units);
    static std::string ToUnitMID(const std::string& fragmentSID);
    static std::string ToFragmentSID(const std::string& unitSID);

    // --- its body. False when the motion plays nothing; how it plays, MotionControl::Play says
    static bool PlayMotion(const Figure& figure, const UnitMotion& motion, bool isCrossFade, bool forceStart);

    // --- the numbers of hits and heals over a unit: the battle's screens show them
    static inline void (*FloatDamageText)(const Unit& target, const Damage& damage) = [](const Unit&, const Damage&) {};
    static inline void (*FloatRegenerationText)(const Unit& target, float value) = [](const Unit&, float) {};

    // The term of a value's name, such as "#ENUM_UNIT_RANK_BOSS". Only roles have texts: no screen shows the others.
    template <NamedEnum Scale>
    static std::string ToTranslationKey(Scale value)
    {
        constexpr std::string_view name = EnumEntries<Scale>::name;
        static_assert(name.starts_with("Unit") && name.ends_with("Name"));
        return ToUpper(FormatText("#Enum_Unit_{0}_{1}", name.substr(4, name.size() - 8), value));
    }
};
