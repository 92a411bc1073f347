/*
 * Each frame looks for a skill button that is ready and an enemy within its range, and moves a
 * finger from one to the other in a two-second loop. While the player is dragging a skill, the
 * hint stays hidden and the dragged button is remembered. Once that button is no longer castable,
 * the lesson switches its own object off.
 */
#include "screens/battle/skill_lesson.h"

#include "abilities/ability.h"
#include "abilities/ability_target_search.h"
#include "engine/game_time.h"
#include "screens/battle/ability_gizmo.h"
#include "screens/battle/ui_skill_button.h"
#include "stages/stage_table.h"
#include "units/unit.h"

#include <algorithm>

DEFINE_CLASS(UISkillLesson)

void UISkillLesson::OnUpdate()
{
    // Hidden first, so that each early return leaves it hidden; only Show() turns it on again.
    content->SetActive(false);
    if (!AbilityGizmo::list.empty()) {
        tried = AbilityGizmo::list.back()->skillButton;
        time = 0;
        return;
    }
    if (tried && !tried->abilityIsCastable) return object().SetActive(false); // the player has cast the skill
    for (const UISkillButton* button : UISkillButton::list) {
        if (!button->ability || !button->abilityIsCastable || button->casterIsAutoCaster) continue;
        const Ability& skill = *button->ability;
        const auto target = std::ranges::find_if(Unit::activeList, [&](const Unit* unit) {
            return unit->attribute.faction() == UnitFactionName::Bot &&
                   (unit->position() - skill.caster->position()).Length() <= skill.main.range.max &&
                   AbilityTargetValidation::IsValidCombatantTarget(*unit, skill, skill.main);
        });
        if (target != Unit::activeList.end()) return Show(*button, (*target)->position());
    }
}

void UISkillLesson::Show(const UISkillButton& button, Vector3 target)
{
    constexpr float pressed = 0.3f, arrived = 1.2f, gone = 1.6f, again = 2; // seconds after the finger appears
    content->SetActive(true);
    time = time < again ? time + GameTime::realDelta : 0;
    const Vector3 from = button.dragAgent->object().WorldPosition(), to = StageExtension::ToUIPoint(target);
    // Goes from 0 to 1 between 0.3 and 1.2 seconds, and the next line eases it: at 0.525 seconds
    // it is 0.25, which puts the finger about 0.16 of the way along.
    const float way = std::clamp((time - pressed) / (arrived - pressed), 0.f, 1.f);
    finger->object().SetWorldPosition(from + (Vector3{to.x, to.y, 0} - from) * (way * way * (3 - 2 * way)));
    finger->alpha = std::min(time / pressed, std::clamp((gone - time) / (gone - arrived), 0.f, 1.f));
}
