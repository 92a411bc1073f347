/*
 * Keeps a health bar above its unit and in step with the unit's health. In each late update, the
 * value slider jumps to the current health, the burn slider moves towards it at a limited speed,
 * and the burn slider then decides whether the bar is visible and when it is disposed. The sliders
 * must therefore be updated before ShowOrHide() and the final check.
 */
#include "screens/battle/ui_health_bar.h"

#include "common/clock.h"
#include "common/hud_settings.h"
#include "common/translation.h"
#include "engine/screen.h"
#include "figures/figure_health_control.h"
#include "figures/figure_state_colors.h"
#include "screens/battle/battle_hud.h"
#include "stages/stage.h"
#include "units/unit.h"

#include <cmath>

DEFINE_CLASS(UIHealthBar)
DEFINE_CLASS(UIHealthBarAlly)
DEFINE_CLASS(UIHealthBarAlly_LARGE)
DEFINE_CLASS(UIHealthBarEnemy)
DEFINE_CLASS(UIHealthBarEnemy_LARGE)

void UIHealthBar::Initialize(Unit* unit)
{
    isLive = unit && unit->isLive();
    // ShowColor() overwrites this colour, so it is kept here to be restored when the unit is
    // neither stuck nor in danger.
    if (Widget* foreground = Foreground()) colorCache = foreground->color;
    target = unit;
    if (!target) return Dispose();
    valueSlider->SetValue(1);
    burnSlider->SetValue(1);
    if (nameLabel) nameLabel->text = Translation::Get(target->translation().title);
    ShowOrHide();
    Follow();
}

void UIHealthBar::Dispose()
{
    target = nullptr;
    Destroy(object());
}

Widget* UIHealthBar::Foreground() const
{
    return valueSlider && valueSlider->fill ? valueSlider->fill->Get<Widget>() : nullptr;
}

void UIHealthBar::OnLateUpdate()
{
    if (target) isLive = target->isLive();
    const bool isOver = !Stage::current() || Stage::current()->isConcluded();
    if (isLive || !isOver) ShowHealth();

    const float value = valueSlider->Value(), burn = burnSlider->Value();
    const float step = CLOCK::i->deltaTime() * HudSettings::i->healthBar.settings.speed;
    // With a value of 0.4, a burn of 1 and a step of 0.05, the burn goes to 0.95, 0.9 and so on.
    // The limits make it stop exactly at the value, on which the comparison with 0 below relies.
    burnSlider->SetValue(burn > value ? std::max(burn - step, value) : std::min(burn + step, value));

    ShowColor();
    ShowOrHide();
    Follow();
    if (isOver || burnSlider->Value() == 0) Dispose();
}

void UIHealthBar::ShowHealth()
{
    const float value = valueSlider->Value();
    // A unit that is gone, dead or without maximum health counts as 0, so its bar runs empty and
    // is then disposed.
    const float health = target && isLive && target->health->max > 0 ? target->health->percent() : 0;
    if (health == value) return;
    // The burn restarts from the health before this change, even if it was still moving. With a
    // burn of 0.6 and a value of 0.4, a hit down to 0.3 sets the burn to 0.4.
    burnSlider->SetValue(value);
    valueSlider->SetValue(health);
}

void UIHealthBar::ShowColor()
{
    static constexpr float danger = 0.3f;
    Widget* foreground = Foreground();
    if (!foreground) return;
    const bool isStuck = target && isLive && target->isStucked.isTrue() && FigureStateColors::i;
    const bool isInDanger = dangerColor.a > 0 && valueSlider->Value() < danger;
    // Being stuck takes precedence over low health.
    foreground->color = isStuck ? FigureStateColors::i->stucked.color : isInDanger ? dangerColor : colorCache;
}

// Hides the bar at full health, unless the unit is a core.
void UIHealthBar::ShowOrHide()
{
    // Tests the burn and not the value: after healing to full health, the bar stays visible until
    // the burn has caught up.
    if (burnSlider->Value() < 1)
        widget->alpha = 1;
    else if (target && !target->isCore())
        widget->alpha = 0;
}

void UIHealthBar::Follow()
{
    const SceneObject* anchor = BattleHud::AnchorOf(target);
    if (!anchor) return;
    // Round to whole pixels. Otherwise, the bar's border would become thicker and thinner while the unit moves.
    const float pixel = Screen::size.x / static_cast<float>(Screen::Width());
    const Vector3 place = StageExtension::ToUIPoint(anchor->WorldPosition());
    // If 1280 units span 1920 pixels, a pixel is 2/3 of a unit. An x of 100.5 is then 150.75
    // pixels, which rounds to 151 and gives about 100.67 units.
    object().SetWorldPosition({std::round(place.x / pixel) * pixel, std::round(place.y / pixel) * pixel, place.z});
}
