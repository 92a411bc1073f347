// Questions about units that need more than one table or unit: how they stand to each other, what they may
// become, what they are worth, and where they are on the battleground. Look-ups by identifier stand with
// their tables: AbilityTable::Find, BuffTable::Find …
#pragma once

#include "core/ability_enums.h"
#include "core/asset_amounts.h"
#include "core/format.h"
#include "core/strings.h"
#include "core/unit_enums.h"
#include "platform/geometry.h"

#include <string>
#include <string_view>
#include <vector>

class Ability;
class AbilityReference;
class ConditionalValueBooster;
class ContextualValueBooster;
class Damage;
class Figure;
class Unit;
class UnitGradeReference;
class UnitLevelReference;
class UnitModelAttributeData;
struct AnimatorState;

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
    static std::string ToUnitMID(const std::string& fragmentSID);
    static std::string ToFragmentSID(const std::string& unitSID);
    static std::vector<Unit*> ToUnitList(const std::vector<Figure*>& figureList);
    static std::vector<Figure*> ToFigureList(const std::vector<Unit*>& unitList);

    // --- moving buffs of at most a level between the caster's side and its enemies, or ending them
    static void StealBuff(const Ability& ability, int level, int count);
    static void TossNuff(const Ability& ability, int level, int count);
    static void RemoveBuff(const Ability& ability, int level, int count);
    static void RemoveNuff(const Ability& ability, int level, int count);

    // --- on the battleground
    static void FloatDamageText(const Unit* target, const Damage& damage);
    static void FloatRegenerationText(const Unit* target, float value);
    static bool IsInBattleGround(const Figure& figure);
    static bool IsInBattleGround(Vector3 position);
    static Vector3 ClosestPointInBattleGround(Vector3 position);
    // False when the state has no name or no duration.
    static bool PlayMotion(Figure& figure, const AnimatorState& state, bool isCrossFade = false,
                           bool forceStart = false);

    // The term of a value's name, such as "#ENUM_UNIT_RANK_BOSS" of UnitRankName::Boss.
    template <NamedEnum Scale>
    static std::string ToTranslationKey(Scale value)
    {
        constexpr std::string_view name = EnumEntries<Scale>::name;
        static_assert(name.starts_with("Unit") && name.ends_with("Name"));
        return ToUpper(FormatText("#Enum_Unit_{0}_{1}", name.substr(4, name.size() - 8), value));
    }
};
