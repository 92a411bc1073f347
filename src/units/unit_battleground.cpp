// What UnitExtension does on the battleground.
#include "abilities/ability.h"
#include "abilities/buff.h"
#include "abilities/damage.h"
#include "common/hud_settings.h"
#include "core/numeric.h"
#include "figures/attachment_control.h"
#include "figures/figure.h"
#include "figures/motion_control.h"
#include "figures/pathway.h"
#include "stages/directors.h"
#include "stages/hud/floating_labels.h"
#include "units/unit.h"
#include "units/unit_extension.h"

Ability& UnitExtension::ToAbilityEntity(AbilityReference& reference, const Unit& caster, AbilityType type)
{
    // Each call makes a new snapshot that holds the caster's SID and the type. The definition is
    // handed over by address, so it has to outlive the ability.
    return CreateInstance<Ability>(&reference, std::make_shared<AbilitySnapshot>(reference, caster.SID(), type));
}

std::vector<Unit*> UnitExtension::ToUnitList(const std::vector<Figure*>& figureList)
{
    std::vector<Unit*> units;
    // Figures without a unit are skipped, so the result can be shorter than the input and the
    // positions need not match. The pointers in the input must not be null.
    for (const Figure* figure : figureList)
        if (Unit* unit = figure->unit) units.push_back(unit);
    return units;
}

std::vector<Figure*> UnitExtension::ToFigureList(const std::vector<Unit*>& unitList)
{
    std::vector<Figure*> figures;
    // The same holds in this direction: the order is kept, units without a figure are left out,
    // and null entries are not allowed.
    for (const Unit* unit : unitList)
        if (Figure* figure = unit->figure) figures.push_back(figure);
    return figures;
}

// --- buffs that change hands

static void MoveBuffs(const Ability& ability, int level, int count, UnitRelationName from, UnitRelationName to)
{
    if (level == 0) return;
    const UnitFactionName side = ability.caster->attribute.faction();
    for (int i = 0; i < count; ++i) {
        // Searches again on each pass, since a transfer changes who holds what. With a count of 3
        // and only two matching buffs, the third pass finds none and returns.
        Buff* buff = Buff::FindUnitRetargetable(side, from, level);
        if (!buff) return;
        // The target is chosen for this buff's model, so it can differ from pass to pass. `count`
        // limits the tries, not the transfers.
        if (Unit* target = Unit::FindBuffReasignable(side, to, buff->model())) buff->Transfer(*target);
    }
}

static void EndBuffs(const Ability& ability, int level, int count, UnitRelationName relation)
{
    if (level == 0) return;
    for (int i = 0; i < count; ++i) {
        // The next pass searches afresh, so this relies on Expire taking the buff out of what the
        // search finds.
        Buff* buff = Buff::FindUnitRetargetable(ability.caster->attribute.faction(), relation, level);
        if (!buff) return;
        buff->Expire();
    }
}

void UnitExtension::StealBuff(const Ability& ability, int level, int count)
{
    // Enemy and ally are seen from the caster's faction. The level is passed on unchanged, so it
    // alone says which buffs qualify.
    MoveBuffs(ability, level, count, UnitRelationName::Enemy, UnitRelationName::Ally);
}
void UnitExtension::TossNuff(const Ability& ability, int level, int count)
{
    MoveBuffs(ability, level, count, UnitRelationName::Ally, UnitRelationName::Enemy);
}
void UnitExtension::RemoveBuff(const Ability& ability, int level, int count)
{
    // Ends the buffs where they are, on the enemies' side; nobody receives them.
    EndBuffs(ability, level, count, UnitRelationName::Enemy);
}
void UnitExtension::RemoveNuff(const Ability& ability, int level, int count)
{
    EndBuffs(ability, level, count, UnitRelationName::Ally);
}

// --- the battleground

// None without a battlefield.
static const BoxCollider* BattleGround()
{
    // Looked up on each call, so a change of director takes effect at once.
    const Director* director = Pathway::i ? Pathway::i->director() : nullptr;
    return director ? director->box.Get() : nullptr;
}

bool UnitExtension::IsInBattleGround(const Figure& figure)
{
    const BoxCollider* ground = BattleGround();
    // Compares box with box, so a figure can count as inside although its centre is not. Without a
    // battleground or a box the answer is false.
    return ground && figure.box && ground->WorldBounds().Meets(figure.box->WorldBounds());
}

bool UnitExtension::IsInBattleGround(Vector3 position)
{
    const BoxCollider* ground = BattleGround();
    // A box without size at the position turns the overlap test into a test of one point.
    return ground && ground->WorldBounds().Meets({position, {}});
}

Vector3 UnitExtension::ClosestPointInBattleGround(Vector3 position)
{
    const BoxCollider* ground = BattleGround();
    // Without a battleground the position comes back unchanged, so the result alone doesn't show
    // that it lies inside one.
    if (!ground) return position;
    const Bounds bounds = ground->WorldBounds();
    const auto within = [](float value, float center, float extent) {
        // The extent is half the size. With a centre of 10 and an extent of 4 the range is 6 to
        // 14: 17 becomes 14, and 8 stays.
        return NumericExtension::Clamp(value, center - extent, center + extent);
    };
    return {within(position.x, bounds.center.x, bounds.extents.x),
            within(position.y, bounds.center.y, bounds.extents.y),
            within(position.z, bounds.center.z, bounds.extents.z)};
}

bool UnitExtension::PlayMotion(Figure& figure, const AnimatorState& state, bool isCrossFade, bool forceStart)
{
    // False tells the caller that no motion was started. The duration must be above zero.
    if (!StringValidationExtension::IsValid(state.state) || state.duration <= 0) return false;
    figure.motionControl->Play(state.state, state.duration, isCrossFade, forceStart);
    return true;
}

// --- floating numbers

static void Float(const Unit* target, float value, bool isHeal, bool isCritical)
{
    // A unit without a figure has no place on the screen for the number, so nothing is shown.
    if (!target || !target->figure) return;
    const auto& settings = HudSettings::i->floatingDamage;
    // Only units of the Player faction use the ally styles; those of every other faction use the
    // enemy styles.
    const bool isPlayers = target->attribute.faction() == UnitFactionName::Player;
    const auto& side = isPlayers ? settings.ally : settings.enemy;
    // A critical heal on a player's unit takes `settings.ally.heal_CRITICAL`.
    const auto& style =
        isHeal ? (isCritical ? side.heal_CRITICAL : side.heal) : (isCritical ? side.damage_CRITICAL : side.damage);
    UIFloatingDamage::Play(target->figure->attachmentControl->hud->WorldPosition(), ToText(value, "F0"), style);
}

void UnitExtension::FloatDamageText(const Unit* target, const Damage& damage)
{
    if (damage.context == AbilityContext::Buff && !HudSettings::i->floatingDamage.useFloatingDamageByBuff) return;
    // Heals come through here too, and `isHeal` only changes the style. A power of zero or less
    // shows nothing.
    if (damage.finalPower > 0) Float(target, damage.finalPower, damage.isHeal, damage.isCritical);
}

void UnitExtension::FloatRegenerationText(const Unit* target, float value)
{
    // Neither the value nor the setting for buffs is checked here, so the caller decides whether a
    // number is worth showing.
    Float(target, value, true, false);
}
