/*
 * Compares a hero's stats at two grades and sends the request to promote it. Initialize looks up
 * the hero and draws; the same Refresh runs again when FollowAssets reports a change. A tap on the
 * upgrade button checks the fees, puts the request on the event bus and closes the dialog, so the
 * promotion itself happens elsewhere.
 */
#include "screens/units/ui_unit_upgrading_confirm.h"

#include "abilities/ability.h"
#include "core/format.h"
#include "events/events.h"
#include "screens/parts/deal.h"
#include "screens/parts/follow_assets.h"
#include "ui/ui.h"
#include "units/level_tables.h"
#include "units/unit.h"
#include "units/unit_extension.h"

#include <algorithm>
#include <vector>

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
                             // The hero is checked here because Refresh uses it without a check.
                             if (unit) Refresh();
                         }});
}

static void Write(SceneObject* row, const char* column, float value)
{
    if (SceneObject* cell = row ? row->Child(column) : nullptr)
        if (auto* label = cell->Get<Label>()) label->text = ToText(value, "F0");
}

static void ShowGrade(SceneObject* badges, const std::string& column, int star, int grade)
{
    const auto show = [&](const std::string& path, const char* format, int value) {
        if (SceneObject* badge = badges ? badges->Child(path) : nullptr)
            if (auto* sprite = badge->Get<Sprite>()) sprite->sprite = FormatText(format, value);
    };
    // The background depends on the stars and the inner sprite on the grade. Refresh passes the
    // same star for both columns, so just the inner sprite can differ between them.
    show(column, UnitGradeTable::SPRITE_FORMAT_GRADE_BACKGROUND, star);
    show(column + "/Sprite", UnitGradeTable::SPRITE_FORMAT_GRADE, grade);
}

// Shows the stats that the hero has at the current and the next grade, without equipment and buffs.
void UIUnitUpgradingConfirm::Refresh()
{
    const UnitGradeReference* row = UnitExtension::ToUnitGradeModel(*unit);
    const UnitGradeReference* nextRow = UnitExtension::ToNextUnitGradeModel(*unit);
    // Without a next grade there is nothing to compare, and the dialog keeps what it shows.
    if (!row || !nextRow) return;

    const AbilityReference* strike = unit->ability.attack ? unit->ability.attack->reference : nullptr;
    // The part of the hero's power that one strike deals. A hero without an attack gets 0, and so
    // no damage.
    const float share = strike ? strike->main.power.casterBase + strike->main.power.targetBase : 0;
    // Falls back to 1 second, so that the division below never has a zero or negative divisor.
    const float seconds = strike && strike->motion.hit.duration > 0 ? strike->motion.hit.duration : 1;
    const auto show = [&](const char* column, const UnitGradeReference& shown) {
        // Takes the stat by value, so that setting the grade and level doesn't alter the hero's
        // reference data. Both columns use the current level; only the grade differs.
        const auto valueOf = [&](LevelingFloat stat) {
            stat.SetGrade(shown.idx);
            stat.SetLevel(unit->level());
            return stat.value();
        };
        // With power 500, share 1.2, 0.8 seconds and health 4000, damage is 600 and the power
        // shown is 600 / 0.8 + 4000 = 4750.
        const float damage = valueOf(unit->reference->power) * share, life = valueOf(unit->reference->health);
        Write(maxLevel, column, static_cast<float>(shown.level_capacity));
        Write(attack, column, damage);
        Write(defense, column, valueOf(unit->reference->defence));
        Write(health, column, life);
        Write(power, column, damage / seconds + life); // leaves out skill and defence, unlike the battle score
        ShowGrade(grade, column, row->star, shown.idx);
    };
    show("Before", *row);
    show("After", *nextRow);

    const std::vector<AssetCounterUI> fees{upgrade_Fee_0, upgrade_Fee_1};
    AssetCounterUI::ShowFees(fees, row->requirement);
    // Runs after ShowFees to replace its text with the bare amount. The smaller size keeps the
    // index inside both lists: with one requirement, only the first text is written.
    for (std::size_t i = 0; i < std::min(fees.size(), row->requirement.size()); ++i)
        if (fees[i].amount) fees[i].amount->text = ToText(row->requirement[i].amount);
    // Changes only the picture. A tap on the gray button still reaches OnClick_Upgrade, where
    // RequireDeal decides.
    if (upgradeButton)
        upgradeButton->SetNormalSprite(UnitExtension::IsGradeUpConsumable(*unit) ? SPRITE_FORMAT_BUTTON_ON
                                                                                 : SPRITE_FORMAT_BUTTON_OFF);
}

void UIUnitUpgradingConfirm::OnClick_Upgrade()
{
    const UnitGradeReference* row = unit ? UnitExtension::ToUnitGradeModel(*unit) : nullptr;
    // If the deal is refused, no request goes out and the dialog stays open.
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
