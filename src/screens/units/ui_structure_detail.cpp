/*
 * Shows a structure's stats, fee and buttons from the unit that its SID leads to. Level 0 means
 * "not built" throughout: icons hide figures, rows show starting values, and the purchase button
 * takes the place of the level-up button. A row redraws itself when its own unit has gained a
 * level. Its taps go up to the UIFortressWindow above it, together with the unit, so the rows
 * change nothing themselves.
 */
#include "screens/units/ui_structure_detail.h"

#include "abilities/ability.h"
#include "common/translation.h"
#include "core/format.h"
#include "events/events.h"
#include "screens/units/ui_fortress_window.h"
#include "ui/ui_notice.h"
#include "units/unit.h"
#include "units/unit_extension.h"

#include <algorithm>

DEFINE_CLASS(UICoreIcon)
DEFINE_CLASS(UITurretIcon)
DEFINE_CLASS(UIStructureDetail)
DEFINE_CLASS(UICoreDetail)
DEFINE_CLASS(UITurretDetail)

void UICoreIcon::Initialize(const std::string& identifier)
{
    Super::Initialize(identifier);
    if (!unit) return;
    SetPicture(unit->icon().atlas, unit->icon().small);
    if (health) health->text = ToText(unit->data.finalized[UnitStat::health], "N0");
}

void UITurretIcon::Initialize(const std::string& identifier)
{
    Super::Initialize(identifier);
    if (!unit) return;
    SetPicture(unit->icon().atlas, unit->icon().small);
    // At level 0 both the level and the battle score are hidden; they appear with level 1.
    if (level) level->object().SetActive(unit->level() >= 1);
    if (!attack) return;
    attack->object().SetActive(unit->level() >= 1);
    attack->text = UnitExtension::ToBattleScoreLabel(*unit, "N0");
}

// --- rows of the list

void UIStructureDetail::OnStartSubRoutine()
{
    // Every row hears of every level-up, so the filter lets through just the row's own unit.
    ListenFor(
        Events::UnitLevelUpDone, [this](const Unit& leveled) { return unit == &leveled; },
        [this](const Unit& leveled) {
            Refresh();
            // The level has already risen here: a step from 0 to 1 announces a new building, one
            // from 1 to 2 a promotion.
            const bool isNew = leveled.level() == 1;
            UIDefaultNotice::Play({Translation::Get(isNew ? "Fortress_Built" : "UnitDetailPopup_Promotion_DONE")});
        });
}

void UIStructureDetail::Initialize(const std::string& identifier)
{
    SID = identifier;
    unit = UnitExtension::ToUnitEntity(SID);
    if (unit) Refresh();
}

// Returns the current value of a stat or, for a structure that hasn't been built, the value that it starts with.
static float ValueOf(const Unit& unit, UnitStat stat, const LevelingFloat& start)
{
    return unit.level() < 1 ? start.baseValue() : unit.data.managed[stat].value();
}

void UIStructureDetail::Refresh()
{
    if (!unit) return;
    if (icon) icon->Initialize(SID);
    if (title) title->text = Translation::Get(unit->translation().title);
    if (description) description->text = Translation::Get(unit->translation().description);
    if (health) health->text = ToText(ValueOf(*unit, UnitStat::health, unit->reference->health), "N0");

    // The purchase button is optional. Without one, levelUp_Button also serves a structure at
    // level 0.
    const bool isToBeBuilt = purchaseButton && unit->level() < 1;
    // Hides the button that isn't in use, as ShowLevelUp() is given just the other one. At level 0
    // levelUp_Button is hidden; from level 1 on it is purchaseButton.
    if (Button* other = isToBeBuilt ? levelUp_Button : purchaseButton) other->object().SetActive(false);
    ShowLevelUp(UnitExtension::IsLevelUpPossible(*unit) ? UnitExtension::ToUnitLevelRequirements(*unit) : nullptr,
                UnitExtension::IsLevelUpConsumable(*unit), isToBeBuilt ? purchaseButton : levelUp_Button);
}

void UITurretDetail::Refresh()
{
    Super::Refresh();
    // Tested again, because the return inside Super::Refresh() doesn't leave this method.
    if (!unit) return;
    if (const Ability* attack = unit->ability.attack) {
        const AbilityPowerData& power = attack->main.power;
        // The two parts add up to one factor on the power: 0.5 and 0.25 with a power of 200 show
        // 150.
        const float share = power.casterBase + power.targetBase;
        if (attackPower)
            attackPower->text = ToText(ValueOf(*unit, UnitStat::power, unit->reference->power) * share, "N0");
        // The slower of cooldown and hit motion sets the pace, and speed shortens the motion. A
        // cooldown of 1 second and a motion of 1.5 at speed 1.25 give 1.2 seconds.
        if (attackSpeed)
            attackSpeed->text =
                Translation::Get("Fortress_Seconds",
                                 std::max(attack->requiredCooltime(), attack->reference->motion.hit.duration /
                                                                          unit->data.managed[UnitStat::speed].value()));
        if (range) range->text = ToText(attack->main.range.max, "N0");
    }
    const bool isBuilt = unit->level() >= 1;
    if (checkForeground) checkForeground->SetActive(!isBuilt);
    if (selectBackground) selectBackground->SetActive(unit->isTouring());
    if (setButton) setButton->SetActive(isBuilt);
}

// Passes the row's structure to a handler of the window.
template <class Handler>
static void CallWindow(UIStructureDetail& row, Handler handler)
{
    // Without a window above or without a unit the tap is dropped, which lets the handlers take
    // the unit by reference.
    auto* window = row.object().GetAbove<UIFortressWindow>();
    if (window && row.unit) (window->*handler)(*row.unit);
}

void UIStructureDetail::OnClick_LevelUpButton()
{
    CallWindow(*this, &UIFortressWindow::OnClick_List_LevelUpButton);
}

void UITurretDetail::OnClick_SetButton()
{
    CallWindow(*this, &UIFortressWindow::OnClick_Turret_List_Item_SetButton);
}

void UITurretDetail::OnClick_FrameButton()
{
    CallWindow(*this, &UIFortressWindow::OnClick_Turret_List_Item_FrameButton);
}
