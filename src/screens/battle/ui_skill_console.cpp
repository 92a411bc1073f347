/*
 * Shows the energy that the player's faction shares and how much of it the aimed skills will take,
 * and switches the cancel area on and off. OnUpdate() sets the energy bar, and OnLateUpdate() then
 * fits the overlay to it, because the overlay's width depends on the bar's value. The cost is
 * summed over UISkillButton::list, so disabled buttons don't count.
 */
#include "screens/battle/ui_skill_console.h"

#include "abilities/ability.h"
#include "account/account.h"
#include "core/format.h"
#include "screens/battle/ui_skill_button.h"
#include "units/unit_faction.h"

#include <cmath>

DEFINE_CLASS(UISkillConsole)
DEFINE_CLASS(UISkillCostIndicator)

void UISkillConsole::OnStart()
{
    if (skillConfirmArea) skillConfirmArea->object().SetActive(false);
    SetDragging(false);
}

void UISkillConsole::SetDragging(bool value)
{
    if (skillCancelArea) skillCancelArea->object().SetActive(value);
}

float UISkillCostIndicator::energyMax()
{
    const UnitFaction* faction = Account::i ? Account::i->faction() : nullptr;
    return faction ? faction->sharedEnergyMax.value() : 0;
}

float UISkillCostIndicator::energyCurrent()
{
    const UnitFaction* faction = Account::i ? Account::i->faction() : nullptr;
    return faction ? faction->sharedEnergy : 0;
}

float UISkillCostIndicator::consumeAmount()
{
    float sum = 0;
    for (const UISkillButton* button : UISkillButton::list)
        if (button->ability && button->ability->isAimed) sum += button->ability->costConsumed();
    return sum;
}

void UISkillCostIndicator::OnStartSubRoutine()
{
    if (consumeAmountIndicator && consumeAmountIndicator->fill)
        consumeAmountIndicatorDefaultColor = consumeAmountIndicator->fill->Get<Widget>()->color;
}

void UISkillCostIndicator::OnUpdate()
{
    const float most = energyMax(), current = energyCurrent();
    // Without an account or a faction, both amounts are 0. The bar is then empty, and the numbers
    // are hidden below.
    energyBar->SetValue(most > 0 && current > 0 ? current / most : 0);
    numericIndicator->SetActive(most > 0);
    if (most <= 0) return;
    // Rounds down, so that 7.9 is shown as 7 and not as energy that the player doesn't have yet.
    currentAmountLabel->text = FormatText("{0:N0}", std::floor(current));
    maximumAmountLabel->text = FormatText("{0:N0}", std::floor(most));
}

void UISkillCostIndicator::OnLateUpdate()
{
    const float amount = consumeAmount(), current = energyCurrent();
    consumeAmountIndicator->object().SetActive(amount > 0);
    if (amount <= 0) return;
    // A cost of 2 with 8 energy left gives 0.25. Without any energy, the overlay is full.
    consumeAmountIndicator->SetValue(current > 0 ? amount / current : 1);
    SceneObject* cost = consumeAmountIndicator->fill;
    if (!cost) return;
    cost->Get<Widget>()->color =
        amount < current ? consumeAmountIndicatorErrorColor : consumeAmountIndicatorDefaultColor;
    // The slider's value is a share of the current energy, so the overlay is as wide as the bar's filled part.
    const float whole = consumeAmountIndicator->object().size.x;
    cost->size.x = whole * energyBar->Value();
    // Keeps the left edge in place. With a whole width of 200 and a half-full bar, the size is 100
    // and the position -50, so the left edge stays at -100.
    cost->position.x = (cost->size.x - whole) / 2;
}
