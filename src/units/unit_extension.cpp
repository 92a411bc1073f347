/*
 * Answers questions about units by combining their attributes with tables, settings and the
 * current stage. Relations, grades, levels, fees and rewards are computed from the unit on each
 * call, and nothing is cached here. The level checks build on each other: the Possible and Max
 * functions test the limits, while the Consumable ones test only the cost. The battleground
 * functions share one helper that derives the visible box from the pathway's director and the
 * stage mode.
 */
#include "units/unit_extension.h"

#include "abilities/ability_table.h"
#include "account/account_settings.h"
#include "account/asset.h"
#include "common/battle_settings.h"
#include "core/arithmetic.h"
#include "core/numeric.h"
#include "engine/box_collider.h"
#include "engine/log.h"
#include "figures/figure.h"
#include "figures/motion_control.h"
#include "figures/pathway.h"
#include "stages/battle_matrices.h"
#include "stages/directors.h"
#include "stages/stage.h"
#include "units/faction_relation.h"
#include "units/level_tables.h"
#include "units/unit_table.h"

#include <optional>

// The snapshot identifies the caster by its SID, which ToUnitEntity can turn back into the unit.
Ability& UnitExtension::ToAbilityEntity(AbilityReference& reference, const Unit& caster, AbilityType type)
{
    return CreateInstance<Ability>(&reference, std::make_shared<AbilitySnapshot>(reference, caster.SID(), type));
}

// Keeps the order of the references. A reference that is listed twice yields two separate
// abilities.
std::vector<Ref<Ability>> UnitExtension::ToAbilityEntityList(const std::vector<AbilityReference*>& references,
                                                             const Unit& caster, AbilityType type)
{
    std::vector<Ref<Ability>> list;
    for (AbilityReference* reference : references) list.emplace_back(&ToAbilityEntity(*reference, caster, type));
    return list;
}

std::vector<Unit*> UnitExtension::ToUnitList(const std::vector<Ref<Figure>>& figures)
{
    std::vector<Unit*> units;
    for (const Ref<Figure>& figure : figures)
        if (figure && figure->unit) units.push_back(figure->unit);
    return units;
}

// The units themselves must not be null; only a missing figure is tolerated. ToUnitList, by
// contrast, also skips empty figure references.
std::vector<Figure*> UnitExtension::ToFigureList(const std::vector<Unit*>& units)
{
    std::vector<Figure*> figures;
    for (const Unit* unit : units)
        if (unit->figure) figures.push_back(unit->figure);
    return figures;
}

bool UnitExtension::IsInRoster(const Unit& unit)
{
    return unit.attribute.faction() == UnitFactionName::Player &&
           unit.attribute.category() == UnitCategoryName::Combatant && unit.isWritable();
}

// --- relations

UnitRelationName UnitExtension::ToFactionRelation(UnitFactionName caster, UnitFactionName target)
{
    return FactionRelationTable::Find(caster, target);
}

// The order of the tests matters. A confused caster is still `Self` to itself, and confusion is
// decided before possession, so a caster with both conditions sees enemies everywhere instead of
// having the result swapped.
UnitRelationName UnitExtension::ToFactionRelation(const Unit& caster, const Unit* target)
{
    if (!target) return UnitRelationName::None;
    if (&caster == target) return UnitRelationName::Self;
    if (caster.isConfused.isTrue()) return UnitRelationName::Enemy;
    const UnitFactionName side = caster.attribute.faction(), other = target->attribute.faction();
    const UnitRelationName relation = side == other ? UnitRelationName::Ally : ToFactionRelation(side, other);
    // Negation swaps `Ally` and `Enemy` only as long as their enum values are opposite numbers.
    // Keep this in mind when changing UnitRelationName.
    return caster.isPossessed.isTrue() ? static_cast<UnitRelationName>(-static_cast<int>(relation)) : relation;
}

// The arguments are not interchangeable: a target that is `Self` passes for the relation `Ally`,
// but a target that is `Ally` fails for the relation `Self`.
bool UnitExtension::CheckTargetIsInRelation(UnitRelationName target, UnitRelationName relation)
{
    return relation == UnitRelationName::All || relation == target ||
           (relation == UnitRelationName::Ally && target == UnitRelationName::Self);
}

float UnitExtension::ToDamageMatrixFactor(const UnitModelAttributeData& caster, const UnitModelAttributeData& target,
                                          bool isHeal)
{
    return DamageMatrixTable::Factor(caster.tag(), target.tag(), isHeal);
}

// --- the battleground

// Returns the box in which units can be seen; `nullopt` if there is no battlefield. In sieges the box reaches further
// back, to include the enemies around the nest.
static std::optional<Bounds> Battleground()
{
    static constexpr float nestDepth = 5.5f; // metres by which the box reaches further back
    const Director* director = Pathway::i ? Pathway::i->director() : nullptr;
    if (!director || !director->box) return std::nullopt;
    Bounds ground = director->box->WorldBounds();
    if (Stage::current() && Stage::current()->mode() == StageMode::Siege) {
        // Extents are half sizes, so adding half the depth to both the centre and the extent moves
        // only one face. With centre 10 and extent 8, the range 2 to 18 becomes 2 to 23.5.
        ground.center.z += nestDepth / 2;
        ground.extents.z += nestDepth / 2;
    }
    return ground;
}

// Returns false if there is no battlefield or the figure has no box.
bool UnitExtension::IsInBattleGround(const Figure& figure)
{
    const auto ground = Battleground();
    return ground && figure.box && ground->Meets(figure.box->WorldBounds());
}

bool UnitExtension::IsInBattleGround(Vector3 position)
{
    const auto ground = Battleground();
    // A box with zero extents stands for the point, so both overloads rely on the same Meets test.
    return ground && ground->Meets({position, {}});
}

// Clamps each axis separately, so a point inside stays where it is. With centre 0 and extent 10, x
// = 12 becomes 10. Without a battlefield the position is returned unchanged.
Vector3 UnitExtension::ClosestPointInBattleGround(Vector3 position)
{
    const auto ground = Battleground();
    if (!ground) return position;
    const auto within = [](float value, float center, float extent) {
        return NumericExtension::Clamp(value, center - extent, center + extent);
    };
    return {within(position.x, ground->center.x, ground->extents.x),
            within(position.y, ground->center.y, ground->extents.y),
            within(position.z, ground->center.z, ground->extents.z)};
}

// --- grades and levels

UnitGradeReference* UnitExtension::ToUnitGradeModel(const Unit& unit)
{
    return UnitGradeTable::Find(unit.grade(), unit.star());
}

UnitGradeReference* UnitExtension::ToNextUnitGradeModel(const Unit& unit)
{
    return UnitGradeTable::Find(unit.grade() + 1, unit.star());
}

// The unit must have used up the levels of its current grade, and its grade must still be below
// its stars. With a capacity of 20 and 3 stars, a unit of level 20 can rise from grade 2 but not
// from grade 3. The cost is a separate question, see IsGradeUpConsumable.
bool UnitExtension::IsGradeUpPossible(const Unit& unit)
{
    const UnitGradeReference* grade = ToUnitGradeModel(unit);
    return grade && unit.level() >= grade->level_capacity && unit.grade() < grade->star;
}

// The table alone decides: the last grade is the one whose successor has no row for the same
// number of stars.
bool UnitExtension::IsGradeMax(const Unit& unit)
{
    return !ToNextUnitGradeModel(unit);
}

bool UnitExtension::IsGradeUpConsumable(const Unit& unit)
{
    const UnitGradeReference* grade = ToUnitGradeModel(unit);
    return grade && RequirementExtension::IsConsumable(grade->requirement);
}

UnitLevelReference* UnitExtension::ToUnitLevelModel(const Unit& unit)
{
    return UnitLevelTable::Find(unit.attribute.category(), unit.level());
}

// Reads the row of the current level, not of the next one, so a row's fees are those for leaving
// that level. The pointer refers into the table row, and the caller must not delete it.
const LevelFees* UnitExtension::ToUnitLevelRequirements(const Unit& unit)
{
    const UnitLevelReference* level = ToUnitLevelModel(unit);
    return level ? &level->RequirementOf(unit.attribute.rarity()) : nullptr;
}

// IsLevelMax has to come first. It returns true for a lifeform without a grade row, so the last
// line can use the grade without a null check.
bool UnitExtension::IsLevelUpPossible(const Unit& unit)
{
    if (IsLevelMax(unit)) return false;
    if (unit.attribute.form() != UnitFormName::Lifeform) return true;
    return unit.level() < ToUnitGradeModel(unit)->level_capacity;
}

// A missing row for the next level ends the climb for all forms. A lifeform also counts as
// finished at the capacity of its present grade: at level 20 of 20 in grade 2 with 3 stars this
// returns true, although a higher grade may allow more levels.
bool UnitExtension::IsLevelMax(const Unit& unit)
{
    if (!UnitLevelTable::Find(unit.attribute.category(), unit.level() + 1)) return true;
    if (unit.attribute.form() != UnitFormName::Lifeform) return false;
    const UnitGradeReference* grade = ToUnitGradeModel(unit);
    return !grade || (unit.level() >= grade->level_capacity && unit.grade() <= grade->star);
}

// Tests only whether the fees can be paid. Ask IsLevelUpPossible as well before raising the level.
bool UnitExtension::IsLevelUpConsumable(const Unit& unit)
{
    const LevelFees* fees = ToUnitLevelRequirements(unit);
    return fees && RequirementExtension::IsConsumable(*fees);
}

TurretLevelReference* UnitExtension::ToTurretLevelModel(const Unit& unit)
{
    return TurretLevelTable::Find(unit.level());
}

bool UnitExtension::IsTurretLevelUpPossible(const Unit& unit)
{
    return !IsTurretLevelMax(unit);
}

bool UnitExtension::IsTurretLevelMax(const Unit& unit)
{
    return TurretLevelTable::IsMax(unit.level());
}

bool UnitExtension::IsTurretLevelUpConsumable(const Unit& unit)
{
    const TurretLevelReference* level = ToTurretLevelModel(unit);
    return level && RequirementExtension::IsConsumable(level->requirement);
}

// --- battle score and rewards

float UnitExtension::ToBattleScore(const Unit& unit)
{
    return unit.data.finalized.ToBattleScore();
}

std::string UnitExtension::ToBattleScoreLabel(const Unit& unit, std::string_view format)
{
    return ToText(ToBattleScore(unit), format);
}

// Treats the conditional booster as an average over many hits, weighting its bonus and factor by
// its chance. With basis 100, a contextual factor of 1.2, chance 0.25, bonus 40 and factor 0.5,
// the score is 0.25 * 40 + (1.2 + 0.5 * 0.25) * 100 = 142.5.
float UnitExtension::ToBattleScore(float basis, const ContextualValueBooster* contextualBoost,
                                   const ConditionalValueBooster* boost)
{
    using enum ContextualFactor;
    float factor = 1;
    if (contextualBoost) {
        double sum = 0;
        for (ContextualFactor kind :
             {physical, fire, ice, lightning, earth, light, dark, uber, weak, minion, hero, elite, champion, boss})
            sum += (*contextualBoost)[kind];
        // The divisor is the number of kinds in the list above and must change with it. `all`
        // counts in full, each single kind only as a fourteenth: `all` at 0.1 and a sum of 1.4
        // give 0.1 + 1 + 0.1 = 1.2.
        factor = (*contextualBoost)[all] + 1 + static_cast<float>(sum / 14);
    }
    if (!boost) return factor * basis;
    return boost->chance() * boost->bonus() + (factor + boost->factor() * boost->chance()) * basis;
}

// Units of other factions than `Bot` give nothing, and neither do ranks without a case. The result
// is rounded only at the end, so fractions of the factor count: factor 1.5, base 10 and level 4
// give 60.
int UnitExtension::ToAccountExp(const Unit& unit)
{
    if (unit.attribute.faction() != UnitFactionName::Bot) return 0;
    const auto& factors = AccountSettings::i->unitExpFactor;
    // The lambda's return type is deduced, so each return must have the same type. That is why the
    // default is 0.0f and not 0.
    const float factor = [&] {
        switch (unit.attribute.rank()) {
        case UnitRankName::Minion: return factors.Minion;
        case UnitRankName::Regular: return factors.Regular;
        case UnitRankName::Elite: return factors.Elite;
        case UnitRankName::Champion: return factors.Champion;
        case UnitRankName::Boss: return factors.Boss;
        default: return 0.0f;
        }
    }();
    return RoundToInt(factor * static_cast<float>(Times(unit.reference->baseExp, unit.level())));
}

// Grows linearly with the account level. A default of 2 and a bonus of 0.1 give 3 at level 10.
float UnitExtension::ToSharedEnergyRestorationBaseValue(int accountLevel)
{
    const BattleSettings& settings = *BattleSettings::i;
    return settings.energyRestorationDefault +
           settings.energyRestorationBonusForLevel * static_cast<float>(accountLevel);
}

// --- units and abilities by identifier

Unit* UnitExtension::ToUnitEntity(const std::string& SID)
{
    // Search from the end: most calls ask for the newest unit, whose abilities are being created.
    Unit* unit = UnitTable::i->FindLastInstance([&](const Unit& unit) { return unit.SID() == SID; });
    if (!unit) Log::Error(FormatText(Unit::LOG_FORMAT_ENTITY_NOT_FOUND, SID));
    return unit;
}

// The asset for a unit's fragments is named after the unit, with this prefix.
static constexpr std::string_view fragmentSign = "Fragment_";

std::string UnitExtension::ToUnitMID(const std::string& fragmentSID)
{
    return StringManipulationExtension::Replace(fragmentSID, fragmentSign, "");
}

// Can be applied repeatedly: "Archer" becomes "Fragment_Archer", which then stays as it is. The
// sign is searched for anywhere in the text, so a unit's own name must not contain it.
std::string UnitExtension::ToFragmentSID(const std::string& unitSID)
{
    return unitSID.find(fragmentSign) == std::string::npos ? FormatText("{0}{1}", fragmentSign, unitSID) : unitSID;
}

// --- motions

bool UnitExtension::PlayMotion(const Figure& figure, const UnitMotion& motion, bool isCrossFade, bool forceStart)
{
    // An unusable motion is rejected before Play is called, so this function leaves the figure's
    // current motion alone. True means only that Play was called.
    if (!StringValidationExtension::IsValid(motion.state) || motion.duration <= 0) return false;
    figure.motionControl->Play(motion.state, motion.duration, isCrossFade, forceStart);
    return true;
}
