/*
 * Ties a skill button to a player unit's activation and to "StageExit", with `button` recording
 * whether one exists.
 */
#include "figures/figure_skill_control.h"

#include "abilities/ability.h"
#include "events/events.h"
#include "units/unit.h"

FigureSkillControl::FigureSkillControl(Unit& unit) : FigureSubClass(unit)
{
    if (unit.attribute.faction() == UnitFactionName::Player && unit.ability.skill)
        unit.playerTriggerRegistryList.emplace_back(
            Events::StageExit, TriggerHandlers{.confirm = Bind<&FigureSkillControl::DisposeSkillButton>(this)});
}

void FigureSkillControl::Activate()
{
    // Checking `button` keeps a repeated activation from adding a second one. If none could be
    // added, it stays null and the next activation tries again.
    if (unit.attribute.faction() == UnitFactionName::Player && unit.ability.skill && !unit.isMinion() && !button)
        button = AddSkillButton(*unit.ability.skill);
}

void FigureSkillControl::DisposeSkillButton()
{
    if (button) RemoveSkillButton(*unit.ability.skill);
    button = nullptr;
}
