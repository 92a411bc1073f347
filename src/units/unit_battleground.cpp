// What UnitExtension does on the battleground.
#include "abilities/ability.h"
#include "abilities/buff.h"
#include "figures/figure.h"
#include "units/unit.h"
#include "units/unit_extension.h"

Ability& UnitExtension::ToAbilityEntity(AbilityReference& reference, const Unit& caster, AbilityType type)
{
    return CreateInstance<Ability>(&reference, std::make_shared<AbilitySnapshot>(reference, caster.SID(), type));
}

std::vector<Unit*> UnitExtension::ToUnitList(const std::vector<Figure*>& figureList)
{
    std::vector<Unit*> units;
    for (const Figure* figure : figureList)
        if (Unit* unit = figure->unit) units.push_back(unit);
    return units;
}

std::vector<Figure*> UnitExtension::ToFigureList(const std::vector<Unit*>& unitList)
{
    std::vector<Figure*> figures;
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
        Buff* buff = Buff::FindUnitRetargetable(side, from, level);
        if (!buff) return;
        if (Unit* target = Unit::FindBuffReasignable(side, to, buff->model())) buff->Transfer(*target);
    }
}

static void EndBuffs(const Ability& ability, int level, int count, UnitRelationName relation)
{
    if (level == 0) return;
    for (int i = 0; i < count; ++i) {
        Buff* buff = Buff::FindUnitRetargetable(ability.caster->attribute.faction(), relation, level);
        if (!buff) return;
        buff->Expire();
    }
}

void UnitExtension::StealBuff(const Ability& ability, int level, int count)
{
    MoveBuffs(ability, level, count, UnitRelationName::Enemy, UnitRelationName::Ally);
}
void UnitExtension::TossNuff(const Ability& ability, int level, int count)
{
    MoveBuffs(ability, level, count, UnitRelationName::Ally, UnitRelationName::Enemy);
}
void UnitExtension::RemoveBuff(const Ability& ability, int level, int count)
{
    EndBuffs(ability, level, count, UnitRelationName::Enemy);
}
void UnitExtension::RemoveNuff(const Ability& ability, int level, int count)
{
    EndBuffs(ability, level, count, UnitRelationName::Ally);
}
