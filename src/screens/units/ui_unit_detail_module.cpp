/*
 * Shows a hero's level, grade and fee, and turns taps into requests. The page redraws when an
 * event reports a change to the shown hero or its faction. A tap on the level-up button asks for
 * one level or, by chance, brings up an offer of several levels for a video. offeredUnit remembers
 * whose offer it is until it is accepted, declined or replaced, and ShowOffer() derives the
 * visibility of VoidUpgrade from it, so it has to run after each change of either hero.
 */
#include "screens/units/ui_unit_detail_module.h"

#include "account/account.h"
#include "common/platform_services.h"
#include "common/translation.h"
#include "core/format.h"
#include "engine/animator.h"
#include "engine/random.h"
#include "events/events.h"
#include "screens/lobby/lobby_guide.h"
#include "screens/parts/deal.h"
#include "screens/parts/follow_assets.h"
#include "screens/units/ui_unit_upgrading_confirm.h"
#include "stages/advice.h"
#include "ui/cutscenes/ui_dialog_cutscene.h"
#include "ui/ui.h"
#include "ui/ui_notice.h"
#include "units/level_tables.h"
#include "units/unit.h"
#include "units/unit_extension.h"
#include "units/unit_faction.h"

#include <algorithm>

DEFINE_CLASS(UIUnitDetailModule)

void UIUnitDetailModule::OnStartSubRoutine()
{
    // The equipment events carry a faction, not a hero, so the page compares the shown hero's
    // faction.
    const auto isOwnFaction = [this](const UnitFaction& faction) { return unit && unit->faction() == &faction; };
    const auto refresh = [this](const UnitFaction&) { Refresh(); };
    ListenFor(Events::FactionEquipItemDone, isOwnFaction, refresh);
    ListenFor(Events::FactionUnequipItemDone, isOwnFaction, refresh);

    const auto isShown = [this](const Unit& changed) { return unit == &changed; };
    // The returned listener keeps the bare pointer, so pass only text that outlives the page, such
    // as a literal.
    const auto announce = [this](const char* term) {
        return [this, term](const Unit&) {
            Refresh();
            if (auto* animator = object().Get<Animator>()) animator->Play("Rise");
            UIDefaultNotice::Play({Translation::Get(term)});
        };
    };
    ListenFor(Events::UnitUpgradeDone, isShown, announce("UnitDetailPopup_Upgrade_DONE"));
    ListenFor(Events::UnitLevelUpDone, isShown, announce("UnitDetailPopup_Promotion_DONE"));
    FollowAssets(*this, {this, [this] {
                             if (!unit) return;
                             RefreshUpgradeInfo();
                             ShowOffer();
                         }});
}

void UIUnitDetailModule::Refresh()
{
    if (!unit) return;
    // Set quietly, so that displaying the state doesn't count as a tap and request a lock.
    if (lockButton) lockButton->SetValueQuietly(unit->isLocked());
    Super::Refresh();
    RefreshUpgradeInfo();
    // A finger is active only while the page shows the very hero that Advice finds for its kind.
    for (GuideFinger* finger : object().GetAllBelow<GuideFinger>(true))
        finger->object().SetActive(unit == Advice::FindHero(finger->kind));
    ShowOffer();
}

void UIUnitDetailModule::RefreshUpgradeInfo()
{
    // Dereferences unit without a test, so callers have to check it first, as Refresh() does.
    if (const UnitGradeReference* row = UnitExtension::ToUnitGradeModel(*unit)) {
        if (levelLabel) levelLabel->text = Translation::Get("Unit_Level_FORMAT", unit->level(), row->level_capacity);
        // The casts avoid an integer division, which would give 0 for any level below the limit.
        // Level 15 of 30 fills half the bar.
        if (levelBar) levelBar->SetValue(static_cast<float>(unit->level()) / static_cast<float>(row->level_capacity));
    }
    if (upgradeInfoBackground)
        upgradeInfoBackground->sprite =
            FormatText(UnitGradeTable::SPRITE_FORMAT_GRADE_BACKGROUND, unit->reference->maxGrade());
    if (upgradeInfo) upgradeInfo->sprite = FormatText(UnitGradeTable::SPRITE_FORMAT_GRADE, unit->grade());
    if (upgradeButton) {
        // The button stays visible while a higher grade exists, even if the hero isn't ready; a
        // tap then explains which level is needed.
        upgradeButton->object().SetActive(!UnitExtension::IsGradeMax(*unit));
        upgradeButton->SetNormalSprite(UI::ButtonSprite(UnitExtension::IsGradeUpPossible(*unit)));
    }

    ShowLevelUp(UnitExtension::IsLevelUpPossible(*unit) ? UnitExtension::ToUnitLevelRequirements(*unit) : nullptr,
                UnitExtension::IsLevelUpConsumable(*unit));
    // Tells a hero at the end of the last grade apart from one that can go on after a promotion.
    if (auto* limit = levelUp_Exceed ? levelUp_Exceed->Get<Label>() : nullptr)
        limit->term = UnitExtension::IsGradeMax(*unit) ? "Unit_LastLevel" : "Unit_LevelLimit";
}

bool UIUnitDetailModule::IsOffered(int level, int roll)
{
    // With rolls from 1 to 99, this means 9 chances in 99 below level 30, then 5 below level 50
    // and 3 below level 97. A roll of 1 gives no offer at level 29, but does at level 30.
    if (level < 30) return roll >= 2 && roll <= 10;
    if (level < 50) return roll <= 5;
    return level < 97 && roll <= 3;
}

// Used for both the check and the request, so the page never asks for more levels than it has
// checked.
static constexpr int offeredLevels = 3;

// Returns whether the hero's grade allows all the offered levels, and the player can pay the fee.
static bool CanTakeOffer(const Unit& hero)
{
    const UnitGradeReference* grade = UnitExtension::ToUnitGradeModel(hero);
    // With a limit of 30, a hero at level 27 qualifies, as 27 + 3 = 30, but one at level 28
    // doesn't.
    return grade && hero.level() + offeredLevels <= grade->level_capacity && UnitExtension::IsLevelUpConsumable(hero);
}

void UIUnitDetailModule::ShowOffer()
{
    // The offer disappears while another hero is shown or the fee can't be paid, and comes back
    // afterwards, since offeredUnit isn't cleared here. Testing unit first keeps two null
    // references from counting as a match.
    if (VoidUpgrade) VoidUpgrade->SetActive(unit && offeredUnit == unit && CanTakeOffer(*unit));
}

// Keeps random offers from interrupting the tutorial, a dialog or a pointing finger.
bool UIUnitDetailModule::isGuided() const
{
    return !Account::i->TutorialCompleted() || UI::i->object().GetBelow<UIDialogCutscene>() ||
           std::ranges::any_of(object().GetAllBelow<GuideFinger>(), &GuideFinger::isPointing);
}

void UIUnitDetailModule::RequestLevelUp(Unit& hero, int amount)
{
    Events::UnitLevelUpRequest.Ask(&hero, amount);
}

void UIUnitDetailModule::OnClick_LevelUp()
{
    if (!unit) return;
    const int roll = Random::Range(1, 100);
    // While this hero's offer stands, a further tap skips this branch and takes the ordinary
    // single level. A new offer replaces one that another hero still had.
    if (offeredUnit != unit && !isGuided() && CanTakeOffer(*unit) && IsOffered(unit->level(), roll)) {
        offeredUnit = unit;
        ShowOffer();
    } else if (RequireDeal(UnitExtension::ToUnitLevelRequirements(*unit))) {
        RequestLevelUp(*unit, 1);
    }
}

void UIUnitDetailModule::OnClickVoid_LevelUp()
{
    // The page may be closed before the video ends.
    const auto levelUp = [hero = offeredUnit, page = Ref<UIUnitDetailModule>(this)] {
        // Uses the captured hero, so the levels go to the one the video was watched for, whichever
        // hero the page shows by then.
        if (hero) RequestLevelUp(*hero, offeredLevels);
        // Clears the offer only if it still belongs to that hero; one made to another hero in the
        // meantime stays.
        if (page && page->offeredUnit == hero) page->OnClickDeselect_LevelUp();
    };
    // The callback is tied to Trigger::i instead of the page, so that closing the page doesn't
    // cancel the reward.
    PlatformServices::ShowVideo({.placement = "LevelUp", .onWatched = {Trigger::i, levelUp}});
}

void UIUnitDetailModule::OnClickDeselect_LevelUp()
{
    offeredUnit = nullptr;
    ShowOffer();
}

void UIUnitDetailModule::OnClick_LevelUp100()
{
    if (unit) RequestLevelUp(*unit, 200);
}

void UIUnitDetailModule::OnClick_Upgrade()
{
    if (!unit) return;
    const UnitGradeReference* grade = UnitExtension::ToUnitGradeModel(*unit);
    // The notice names the level limit of the current grade, or 0 if the grade has no table row.
    if (!UnitExtension::IsGradeUpPossible(*unit))
        UIDefaultNotice::Play(
            {Translation::Get("UnitDetailPopup_Notice_NOT_ENOUGH_LEVEL", grade ? grade->level_capacity : 0)});
    else if (auto* confirm = UI::Open<UIUnitUpgradingConfirm>("Confirms"))
        confirm->Initialize(unitSID);
}

void UIUnitDetailModule::OnClick_LockButton()
{
    // The toggle has already switched when this runs, so its value is the wanted state: on
    // requests a lock, off an unlock.
    if (!unit || !Toggle::current) return;
    (Toggle::current->Value() ? Events::UnitLockRequest : Events::UnitUnlockRequest).Ask(unit);
}

void UIUnitDetailModule::OnClick_DetailTextButton()
{
    if (!unit) return;
    if (auto* page = UI::Open<UIUnitDetailTextModule>("Modules")) page->Initialize(unitSID);
}
