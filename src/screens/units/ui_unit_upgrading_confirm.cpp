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

// He may come back with what was missing.
void UIUnitUpgradingConfirm::OnStartSubRoutine()
{
    FollowAssets(*this, {this, [this] {
                             if (unit) Refresh();
                         }});
}

static void Write(SceneObject* row, const char* name, float value)
{
    if (SceneObject* side = row ? row->Child(name) : nullptr)
        if (auto* label = side->Get<Label>()) label->text = ToText(value, "N0");
}

static void ShowGrade(SceneObject* badges, const std::string& name, int star, int grade)
{
    const auto show = [&](const std::string& path, const char* format, int value) {
        if (SceneObject* badge = badges ? badges->Child(path) : nullptr)
            if (auto* sprite = badge->Get<Sprite>()) sprite->sprite = FormatText(format, value);
    };
    show(name, UnitGradeTable::SPRITE_FORMAT_GRADE_BACKGROUND, star);
    show(name + "/Sprite", UnitGradeTable::SPRITE_FORMAT_GRADE, grade);
}

// With all that he wears, as his page counts.
void UIUnitUpgradingConfirm::Refresh()
{
    const UnitGradeReference* row = UnitExtension::ToUnitGradeModel(*unit);
    const UnitGradeReference* nextRow = UnitExtension::ToNextUnitGradeModel(*unit);
    if (!row || !nextRow) return;

    const auto show = [&](const char* side, const UnitGradeReference& shown) {
        unit->data.leveling.SetGrade(shown.idx);
        Write(maxLevel, side, static_cast<float>(shown.level_capacity));
        Write(attack, side, unit->AttackPowerEvaluated());
        Write(defense, side, unit->data.finalized[UnitStat::defence]);
        Write(health, side, unit->data.finalized[UnitStat::health]);
        Write(power, side, UnitExtension::ToBattleScore(*unit));
        ShowGrade(grade, side, row->star, shown.idx);
    };
    show("After", *nextRow);
    show("Before", *row); // and he is again what he was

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
