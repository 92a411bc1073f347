#include "screens/units/ui_unit_upgrading_confirm.h"

#include "core/format.h"
#include "events/events.h"
#include "screens/parts/deal.h"
#include "screens/parts/follow_assets.h"
#include "ui/ui.h"
#include "units/level_tables.h"
#include "units/unit.h"
#include "units/unit_extension.h"

DEFINE_CLASS(UIUnitUpgradingConfirm)

void UIUnitUpgradingConfirm::Initialize(const std::string& SID)
{
    unitSID = SID;
    unit = UnitExtension::ToUnitEntity(SID);
    if (unit) Refresh();
}

void UIUnitUpgradingConfirm::OnStartSubRoutine()
{
    // The player may leave to get a missing asset, and come back.
    FollowAssets(*this, {this, [this] {
                             if (unit) Refresh();
                         }});
}

static void Write(SceneObject* row, const char* column, float value)
{
    if (SceneObject* cell = row ? row->Child(column) : nullptr)
        if (auto* label = cell->Get<Label>()) label->text = ToText(value, "N0");
}

static void ShowGrade(SceneObject* badges, const std::string& column, int star, int grade)
{
    const auto show = [&](const std::string& path, const char* format, int value) {
        if (SceneObject* badge = badges ? badges->Child(path) : nullptr)
            if (auto* sprite = badge->Get<Sprite>()) sprite->sprite = FormatText(format, value);
    };
    show(column, UnitGradeTable::SPRITE_FORMAT_GRADE_BACKGROUND, star);
    show(column + "/Sprite", UnitGradeTable::SPRITE_FORMAT_GRADE, grade);
}

// The stats include the hero's equipment, as on the hero's page.
void UIUnitUpgradingConfirm::Refresh()
{
    const UnitGradeReference* row = UnitExtension::ToUnitGradeModel(*unit);
    const UnitGradeReference* nextRow = UnitExtension::ToNextUnitGradeModel(*unit);
    if (!row || !nextRow) return;

    // Calculates the hero's stats for a grade. The saved grade doesn't change.
    const auto show = [&](const char* column, const UnitGradeReference& shown) {
        unit->data.leveling.SetGrade(shown.idx);
        Write(maxLevel, column, static_cast<float>(shown.level_capacity));
        Write(attack, column, unit->AttackPowerEvaluated());
        Write(defense, column, unit->data.finalized[UnitStat::defence]);
        Write(health, column, unit->data.finalized[UnitStat::health]);
        Write(power, column, UnitExtension::ToBattleScore(*unit));
        ShowGrade(grade, column, row->star, shown.idx);
    };
    show("After", *nextRow);
    show("Before", *row); // comes last, so that the hero has the right stats again

    AssetCounterUI::ShowFees({upgrade_Fee_0, upgrade_Fee_1}, row->requirement);
    if (upgradeButton)
        upgradeButton->SetNormalSprite(UnitExtension::IsGradeUpConsumable(*unit) ? SPRITE_FORMAT_BUTTON_ON
                                                                                 : SPRITE_FORMAT_BUTTON_OFF);
}

void UIUnitUpgradingConfirm::OnClick_Upgrade()
{
    const UnitGradeReference* row = unit ? UnitExtension::ToUnitGradeModel(*unit) : nullptr;
    if (!row || !RequireDeal({.fees = {row->requirement.begin(), row->requirement.end()},
                              .refusal = "UnitDetailPopup_Notice_NOT_ENOUGH_REQUIREMENTS"}))
        return;
    Events::UnitUpgradeRequest.Ask(unit, 1);
    OnClick_Cancel();
}

void UIUnitUpgradingConfirm::OnClick_Cancel()
{
    UI::CloseUI(className);
}
