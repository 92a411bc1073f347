/*
 * Manages the skill buttons of the console and works out, for each button, whether its skill can
 * be cast and what prevents it. Add() copies the template, and Initialize() links the parts to the
 * button before they set themselves up. From then on, OnLateUpdate() first refreshes the button's
 * properties and then lets the parts read them, so the parts don't work out the state themselves.
 * Find(), Remove() and Clear() search the shared list, which OnEnable() and OnDisable() maintain.
 */
#include "screens/battle/ui_skill_button.h"

#include "abilities/ability.h"
#include "common/translation.h"
#include "core/format.h"
#include "data/resource_cache.h"
#include "figures/figure.h"
#include "figures/figure_target_control.h"
#include "screens/battle/ui_skill_console.h"
#include "ui/ui_notice.h"
#include "units/unit.h"
#include "units/unit_faction.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <ranges>

DEFINE_CLASS(UISkillButton)
DEFINE_CLASS(UISkillButtonPart)
DEFINE_CLASS(UISkillButtonCasterIndicator)
DEFINE_CLASS(UISkillButtonAbilityIndicator)
DEFINE_CLASS(UISkillButtonCooldownIndicator)
DEFINE_CLASS(UISkillButtonAutoCastIndicator)

bool UISkillButton::isCastable(const Unit& caster)
{
    // A caster without a figure, an AI or a current state counts as unable to cast. Otherwise,
    // both the state and the target that the caster is bound to must allow the skill.
    const FigureStateMachine* AI = caster.figure ? caster.figure->AI.get() : nullptr;
    return AI && AI->state && AI->state->CheckCastable() &&
           caster.target->CheckHardTargetCastable(*caster.ability.skill);
}

// --- the button

UISkillButton* UISkillButton::Add(Ability* ability)
{
    if (!ability || Find(*ability) || !UISkillConsole::i || !UISkillConsole::i->skillButtonGrid) return nullptr;
    const auto* original = ResourceCache::LoadUI<SceneObject>({"Battle", className});
    if (!original) return nullptr;
    Grid& grid = *UISkillConsole::i->skillButtonGrid;
    auto* button = AddChild(grid.object(), *original).Get<UISkillButton>();
    if (button) button->Initialize(*ability);
    // Must come after Initialize(), which sets the name that the grid sorts by.
    grid.Reposition();
    return button;
}

UISkillButton* UISkillButton::Find(const Ability& ability)
{
    // Compares addresses, not contents. A disposed button holds no ability and is therefore never
    // found, so its skill can get a new button even while the old one is still in the list.
    const auto found =
        std::ranges::find(list, &ability, [](const UISkillButton* button) { return button->ability.Get(); });
    return found == list.end() ? nullptr : *found;
}

void UISkillButton::Remove(const Ability& ability)
{
    if (UISkillButton* button = Find(ability)) button->Dispose();
}

void UISkillButton::Clear()
{
    // Goes through a copy, newest button first, because OnDisable() erases buttons from the list,
    // and that would break a loop over the list itself.
    for (UISkillButton* button : std::views::reverse(std::vector(list))) button->Dispose();
}

void UISkillButton::Initialize(Ability& skill)
{
    static int arrivals = 0; // the grid sorts its buttons by name, so this number keeps them in order of creation
    ability = &skill;
    // The zeros in front make the order of the texts match the order of the numbers: "000009"
    // comes before "000010", while "9" would come after "10".
    object().name = FormatText("{0:D6} [{1}] {2}", ++arrivals, skill.MID(), skill.caster->SID());
    for (UISkillButtonPart* part : parts()) {
        if (!part) continue;
        part->skillButton = this;
        part->OnSkillButtonInitialize();
    }
    // Updates once right away, so that the properties and the parts already show the real state
    // before the next late update.
    OnLateUpdate();
}

void UISkillButton::Dispose()
{
    // An empty ability marks a disposed button. A second call then does nothing, and
    // OnLateUpdate() leaves the button alone.
    if (!ability) return;
    ability = nullptr;
    Destroy(object());
}

void UISkillButton::UpdateProperties()
{
    const Unit* caster = ability->caster;
    const float required = ability->requiredCooltime(), current = ability->currentCooltime;
    casterIsLive = caster && caster->isLive() && caster->target->CheckHardTargetCastable(*ability);
    // With 8 seconds required and 6 passed, 2 seconds remain and the percentage is 0.75. A skill
    // without a cooldown counts as fully recovered, which also avoids a division by zero. If the
    // caster can't use the skill at all, the time is the largest float, so that it can't be taken
    // for a finished cooldown.
    remainingCooltime = casterIsLive ? std::max(required - current, 0.f) : std::numeric_limits<float>::max();
    cooldownPercent = !casterIsLive ? 0 : required > 0 ? std::clamp(current / required, 0.f, 1.f) : 1;
    casterIsAutoCaster = casterIsLive && caster->isAutoCaster();
    abilityIsCastable = casterIsLive && isCastable(*caster);
    // Comes last, because FindObstacle() reads the properties set above.
    obstacle = FindObstacle();
}

SkillObstacle UISkillButton::FindObstacle() const
{
    using enum SkillObstacle;
    const Unit* caster = ability->caster;
    if (abilityIsCastable) return None;
    if (!caster || !caster->isLive()) return Fallen;
    // casterIsLive is also false for a defeated caster, so this means a taunt only because the
    // line above has ruled out defeat.
    if (!casterIsLive) return Taunted;
    if (caster->isSilent.isTrue()) return Silenced;
    if (caster->figure->AI->state->isPausedState() || caster->isPanicked.isTrue()) return Held;
    if (remainingCooltime > 0) return Cooling;
    if (caster->faction()->sharedEnergy < ability->costRequired()) return Unpaid;
    // What is left when the skill can't be cast, but none of the reasons above applies.
    return Busy;
}

void UISkillButton::Explain()
{
    if (!ability || !ability->caster) return;
    // Relies on the properties from the last update. An automatic caster gets its own message
    // whatever the obstacle is, because the player can't drag its skill anyway.
    if (casterIsAutoCaster || obstacle == SkillObstacle::None)
        return UIDefaultNotice::Play({casterIsAutoCaster ? "Battle_Skill_Auto" : "Battle_DragHint"});
    // The term gets the caster's name, the seconds left and the cost. The seconds are rounded up,
    // so 0.2 becomes 1 and the player doesn't read 0 while the skill is still cooling down.
    UIDefaultNotice::Play({Translation::Get(FormatText("Battle_Skill_{0}", obstacle),
                                            Translation::Get(ability->caster->translation().title),
                                            std::ceil(remainingCooltime), ability->costRequired())});
}

std::array<UISkillButtonPart*, 5> UISkillButton::parts() const
{
    // Parts that the template doesn't have are `nullptr` here, so callers must check each entry.
    return {casterIndicator, abilityIndicator, cooldownIndicator, autoCastIndicator, dragAgent};
}

void UISkillButton::OnEnable()
{
    list.push_back(this);
}

void UISkillButton::OnDisable()
{
    std::erase(list, this);
}

void UISkillButton::OnLateUpdate()
{
    if (!ability) return;
    UpdateProperties();
    if (explanation) explanation->SetActive(casterIsAutoCaster || !abilityIsCastable);
    for (UISkillButtonPart* part : parts())
        if (part && ability) part->OnSkillButtonUpdate(); // an earlier part may have disposed the button
}

// --- parts

static void ShowCaster(const Ref<Sprite>& icon, const UISkillButton& button)
{
    const auto& caster = button.ability->caster->icon();
    if (icon) icon->Show(caster.atlas, caster.small);
}

void UISkillButtonCasterIndicator::OnSkillButtonInitialize()
{
    ShowCaster(casterIcon, *skillButton);
}

void UISkillButtonCasterIndicator::OnSkillButtonUpdate()
{
    static constexpr std::pair<SkillObstacle, const char*> signs[]{{SkillObstacle::Fallen, "Sentence"},
                                                                   {SkillObstacle::Taunted, "Taunt"},
                                                                   {SkillObstacle::Silenced, "Silence"},
                                                                   {SkillObstacle::Held, "Stun"}};
    if (!obstacleSign) return;
    // Only four obstacles have a sign. For the others, such as Cooling, and for None, the search
    // returns the end and the sign is hidden.
    const auto* sign = std::ranges::find(signs, skillButton->obstacle, &std::pair<SkillObstacle, const char*>::first);
    obstacleSign->object().SetActive(sign != std::end(signs));
    if (sign != std::end(signs)) obstacleSign->sprite = sign->second;
}

void UISkillButtonAbilityIndicator::OnSkillButtonInitialize()
{
    const Ability& ability = *skillButton->ability;
    if (abilityIcon) abilityIcon->Show(ability.icon().atlasName, ability.icon().spriteName);
    if (costLabel) costLabel->text = ToText(ability.costRequired(), "0.#");
}

void UISkillButtonAbilityIndicator::OnSkillButtonUpdate()
{
    if (abilityIndicator) abilityIndicator->SetActive(skillButton->abilityIsCastable);
    if (abilityIcon) abilityIcon->alpha = skillButton->abilityIsCastable ? 1 : 0.5f;
    if (unpaidSign) unpaidSign->SetActive(skillButton->obstacle == SkillObstacle::Unpaid);
}

void UISkillButtonCooldownIndicator::OnSkillButtonInitialize()
{
    ShowCaster(cooltimePercentIndicator, *skillButton);
}

void UISkillButtonCooldownIndicator::OnSkillButtonUpdate()
{
    const UISkillButton& button = *skillButton;
    cooltimePercentIndicator->object().SetActive(button.casterIsLive);
    cooltimePercentIndicator->fill = button.cooldownPercent;
    // Without the check of casterIsLive, the label would show the largest float for a defeated or
    // taunted caster.
    const bool isWaiting = button.casterIsLive && button.remainingCooltime > 0;
    remainingCooltimeIndicator->object().SetActive(isWaiting);
    if (isWaiting) remainingCooltimeIndicator->text = FormatText("{0:F1}", button.remainingCooltime);
}

void UISkillButtonAutoCastIndicator::OnSkillButtonUpdate()
{
    if (autoCastIndicator) autoCastIndicator->SetActive(skillButton->casterIsAutoCaster);
}
