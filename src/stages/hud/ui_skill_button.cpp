/*
 * Keeps the skill buttons of the console up to date. Each late update derives the caster's and the
 * skill's state afresh, stores it in the button's public fields and calls an event where a flag
 * has flipped; the button's own handlers pass that event on to the parts, which read the fields
 * back through skillButton. Values that change continuously, such as the cooltime, raise no event,
 * so parts that show them redraw in their late update. The ability reference doubles as the sign
 * of life: once it is cleared, updates and events stop.
 */
#include "stages/hud/ui_skill_button.h"

#include "abilities/ability.h"
#include "account/account.h"
#include "core/format.h"
#include "data/resource_cache.h"
#include "figures/figure.h"
#include "figures/figure_target_control.h"
#include "stages/hud/ui_skill_console.h"
#include "units/unit.h"

#include <algorithm>
#include <limits>
#include <ranges>

DEFINE_CLASS(UISkillButton)
DEFINE_CLASS(UISkillButtonCasterIndicator)
DEFINE_CLASS(UISkillButtonAbilityIndicator)
DEFINE_CLASS(UISkillButtonCooldownIndicator)
DEFINE_CLASS(UISkillButtonAutoCastIndicator)

bool UISkillButton::isCastable(const Unit& caster)
{
    // A unit without a figure, state machine or current state counts as unable to cast.
    const FigureStateMachine* AI = caster.figure ? caster.figure->AI.get() : nullptr;
    return AI && AI->state && AI->state->CheckCastable();
}

// --- the button

UISkillButton* UISkillButton::Add(Ability* ability)
{
    if (!ability || !UISkillConsole::i || !UISkillConsole::i->skillButtonGrid) return nullptr;
    const auto* original = ResourceCache::LoadUI<SceneObject>({"Battle", className});
    if (!original) return nullptr;
    Grid& grid = *UISkillConsole::i->skillButtonGrid;
    auto* button = AddChild(grid.object(), *original).Get<UISkillButton>();
    if (button) button->Initialize(*ability);
    grid.Reposition();
    return button;
}

void UISkillButton::Remove(const Ability& ability, bool dispose)
{
    // Matches the ability by address, and only among enabled buttons, since OnDisable takes a
    // button out of the list.
    const auto found = std::ranges::find_if(list, [&](UISkillButton* button) { return button->ability == &ability; });
    if (found != list.end() && dispose) (*found)->Dispose();
}

void UISkillButton::Clear()
{
    // Destroying a button can shrink the list through OnDisable, so the loop walks a copy, from
    // the button enabled last to the first.
    const std::vector<UISkillButton*> buttons = list;
    for (UISkillButton* button : std::views::reverse(buttons)) button->Dispose();
}

// Needs a skill that already has its caster. The icon names are copied before any part is told,
// because ResetAppearance reads them from the button.
void UISkillButton::Initialize(Ability& skill)
{
    ability = &skill;
    const Unit& caster = *skill.caster;
    object().name = FormatText("[{0}] {1}", skill.MID(), caster.SID());
    casterIconAtlas = caster.icon().atlas;
    casterIconSpriteName = caster.icon().small;
    abilityIconAtlas = skill.icon().atlasName;
    abilityIconSpriteName = skill.icon().spriteName;
    // Every part gets its link to the button before the first one draws, as the drawing code
    // follows that link.
    for (Part* part : children())
        if (part) part->OnSkillButtonInitialize(*this);
    TellParts(&Part::ResetAppearance);
    // Forced, so that the parts hear the flags even where these equal their starting value of
    // false.
    UpdateProperties(true);
}

void UISkillButton::Dispose()
{
    if (!ability) return;
    // The parts must hear of it while the ability is still set, since TellParts passes over
    // everything once it is null. A second Dispose returns at the top.
    TellParts(&Part::OnSkillButtonDispose);
    ability = nullptr;
    Destroy(object());
}

void UISkillButton::UpdateProperties(bool forceUpdate)
{
    using Event = IUISkillButtonComponent;
    Unit* caster = ability ? ability->caster.Get() : nullptr;
    // A living caster is not enough: its target must also accept this skill. All flags below build
    // on this one, so they turn false together with it.
    const bool acceptsSkill = caster && caster->isLive() && caster->target->CheckHardTargetCastable(*ability);
    Set(&UISkillButton::casterIsLive, acceptsSkill, forceUpdate, &Event::OnCasterGetLive, &Event::OnCasterGetNotLive);
    if (!ability) return; // whoever heard that may have disposed the button

    requiredCooltime = ability->requiredCooltime();
    currentCooltime = ability->currentCooltime;
    // With 2 of 8 seconds run, 6 remain and the fill is 0.25. A skill without cooltime is full at
    // once, which also avoids dividing by zero. While the caster can't act, the remainder is the
    // largest float and the fill 0.
    remainingCooltime =
        casterIsLive ? std::max(requiredCooltime - currentCooltime, 0.f) : std::numeric_limits<float>::max();
    cooldownPercent = !casterIsLive          ? 0
                      : requiredCooltime > 0 ? std::clamp(currentCooltime / requiredCooltime, 0.f, 1.f)
                                             : 1;
    // casterIsLive stands first because it is true only with a caster present, which guards the
    // dereference after it.
    Set(&UISkillButton::casterIsAutoCaster, casterIsLive && caster->isAutoCaster(), forceUpdate,
        &Event::OnCasterGetAutoCaster, &Event::OnCasterGetNotAutoCaster);
    Set(&UISkillButton::abilityIsCastable, casterIsLive && isCastable(*caster), forceUpdate,
        &Event::OnAbilityGetCastable, &Event::OnAbilityGetNotCastable);
}

void UISkillButton::Set(bool UISkillButton::*flag, bool value, bool force, void (IUISkillButtonComponent::*whenTrue)(),
                        void (IUISkillButtonComponent::*whenFalse)())
{
    // Unchanged flags stay silent unless forced. The new value is stored before the event goes
    // out, because the parts read the flag while handling it.
    if (this->*flag == value && !force) return;
    this->*flag = value;
    (this->*(value ? whenTrue : whenFalse))();
}

std::array<UISkillButton::Part*, 5> UISkillButton::children() const
{
    return {casterIndicator.Get(), abilityIndicator.Get(), cooldownIndicator.Get(), autoCastIndicator.Get(),
            dragAgent.Get()};
}

void UISkillButton::Tell(void (IUISkillButtonComponent::*event)())
{
    // The ability is tested again for each part, since one part's reaction may dispose the button
    // halfway through the round.
    for (Part* part : children())
        if (part && ability) (part->*event)();
}

void UISkillButton::TellParts(void (Part::*event)())
{
    for (Part* part : children())
        if (part && ability) (part->*event)();
}

void UISkillButton::OnCasterActivate()
{
    Tell(&IUISkillButtonComponent::OnCasterActivate);
}
void UISkillButton::OnCasterDeactivate()
{
    Tell(&IUISkillButtonComponent::OnCasterDeactivate);
}
void UISkillButton::OnCasterGetLive()
{
    Tell(&IUISkillButtonComponent::OnCasterGetLive);
}
void UISkillButton::OnCasterGetNotLive()
{
    Tell(&IUISkillButtonComponent::OnCasterGetNotLive);
}
void UISkillButton::OnCasterGetAutoCaster()
{
    Tell(&IUISkillButtonComponent::OnCasterGetAutoCaster);
}
void UISkillButton::OnCasterGetNotAutoCaster()
{
    Tell(&IUISkillButtonComponent::OnCasterGetNotAutoCaster);
}
void UISkillButton::OnAbilityGetCastable()
{
    Tell(&IUISkillButtonComponent::OnAbilityGetCastable);
}
void UISkillButton::OnAbilityGetNotCastable()
{
    Tell(&IUISkillButtonComponent::OnAbilityGetNotCastable);
}
void UISkillButton::OnSkillButtonDragConfirm()
{
    Tell(&IUISkillButtonComponent::OnSkillButtonDragConfirm);
}
void UISkillButton::OnSkillButtonDragCancel()
{
    Tell(&IUISkillButtonComponent::OnSkillButtonDragCancel);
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
    UpdateProperties(false);
    // If the update above led to a disposal, the ability is null by now and no part is called.
    TellParts(&Part::OnSkillButtonLateUpdate);
}

// --- its parts

void IUISkillButtonComponentChildren::OnSkillButtonInitialize(UISkillButton& button)
{
    skillButton = &button;
}

static void ShowIcon(Ref<Sprite>& icon, const std::string& atlas, const std::string& sprite)
{
    if (!icon) return;
    icon->atlas = atlas;
    icon->sprite = sprite;
}

void UISkillButtonCasterIndicator::ResetAppearance()
{
    ShowIcon(casterIcon, skillButton->casterIconAtlas, skillButton->casterIconSpriteName);
}

void UISkillButtonAbilityIndicator::ResetAppearance()
{
    ShowIcon(abilityIcon, skillButton->abilityIconAtlas, skillButton->abilityIconSpriteName);
    if (costLabel) costLabel->text = ToText(skillButton->ability->costRequired(), "0.#");
    // Sets the castable sign from the flag as it stands; the events and late updates correct it
    // later.
    OnSkillButtonLateUpdate();
}

void UISkillButtonAbilityIndicator::OnSkillButtonLateUpdate()
{
    if (abilityIndicator) abilityIndicator->SetActive(skillButton->abilityIsCastable);
}

void UISkillButtonCooldownIndicator::ResetAppearance()
{
    ShowIcon(cooltimePercentIndicator, skillButton->casterIconAtlas, skillButton->casterIconSpriteName);
    OnSkillButtonLateUpdate();
}

void UISkillButtonCooldownIndicator::OnSkillButtonLateUpdate()
{
    const UISkillButton& button = *skillButton;
    cooltimePercentIndicator->object().SetActive(button.casterIsLive);
    cooltimePercentIndicator->fill = button.cooldownPercent;
    // The first test matters for the text: without it, the largest float would be printed as
    // seconds whenever the caster can't act.
    const bool isWaiting = button.casterIsLive && button.remainingCooltime > 0;
    remainingCooltimeIndicator->object().SetActive(isWaiting);
    if (isWaiting) remainingCooltimeIndicator->text = FormatText("{0:F1}", button.remainingCooltime);
}

// Has no late update; the two auto-caster events call this again whenever the flag flips.
void UISkillButtonAutoCastIndicator::ResetAppearance()
{
    if (autoCastIndicator) autoCastIndicator->SetActive(skillButton->casterIsAutoCaster);
}
