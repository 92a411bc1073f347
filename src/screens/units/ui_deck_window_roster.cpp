/*
 * Fills the roster when the window opens and then keeps it in step with the player's heroes. A
 * change to one hero refreshes one entry, while the closing of a window compares the whole list
 * with the heroes that the player has now. Taps on the filter and the sort button only send
 * requests; the listeners set up in ListenToRoster() apply the outcome. The chosen force and the
 * sorting category travel through the trigger's blackboard.
 */
#include "account/account.h"
#include "events/events.h"
#include "screens/parts/saved_order.h"
#include "screens/units/ui_deck_window.h"
#include "stages/deck.h"
#include "units/unit.h"
#include "units/unit_extension.h"
#include "units/unit_table.h"

DEFINE_CLASS(UIDeckWindow_List_UIUnitIcon)

static constexpr SavedOrder rosterOrder{&Account::rosterSortMethod, Events::ChangeUnitSortMethodRequest};

static std::vector<Unit*> FindFighters()
{
    return UnitTable::i->FindInstances(&UnitExtension::IsInRoster);
}

void UIDeckWindow::ListenToRoster()
{
    const auto isFighter = [](const Unit& unit) { return unit.attribute.category() == UnitCategoryName::Combatant; };
    const auto refresh = [this](const Unit& unit) {
        // A hero without an entry in the list is skipped.
        if (auto* entry = roster.Find(unit.SID())) entry->Refresh();
    };
    ListenFor(Events::UnitLevelUpDone, isFighter, refresh);
    ListenFor(Events::UnitUpgradeDone, isFighter, refresh);
    ListenFor(Events::UnitLockDone, isFighter, refresh);
    ListenFor(Events::UnitUnlockDone, isFighter, refresh);
    ListenFor(Events::UnitReadDone, isFighter, refresh);
    ListenFor(Events::UnitUnreadDone, isFighter, refresh);
    Listen(Events::ChangeUnitSortMethodDone, {.confirm = Bind<&UIDeckWindow::SortRoster>(this)});
    // Heroes may have come or gone while another window was open.
    Listen(Events::WindowClose, {.confirm = Bind<&UIDeckWindow::UpdateRoster>(this)});
    // The request also serves other categories, so those are turned away here.
    const auto isForFighters = [] { return Events::UnitFilterRequest.Value() == UnitCategoryName::Combatant; };
    const auto filter = [this] {
        workingUnitForceFilter = Trigger::i->blackboard.unitFilteringForce;
        ShowFilteredRoster();
    };
    // After an abort, `workingUnitForceFilter` still holds the previous force, so the same
    // function restores the old view.
    Listen(Events::UnitFilterRequest, {.validator = {this, isForFighters},
                                       .confirm = {this, filter},
                                       .abort = Bind<&UIDeckWindow::ShowFilteredRoster>(this)});
}

void UIDeckWindow::BuildRoster()
{
    // The stored force and the filter's button are reset together, or the button would show a
    // choice that the list doesn't follow.
    workingUnitForceFilter = UnitForceName::All;
    if (rosterFilter) rosterFilter->Clear();
    roster.Build(rosterGrid, FindFighters(), rosterEmptyNotice);
    SortRoster();
}

void UIDeckWindow::UpdateRoster()
{
    if (!roster.Update(FindFighters())) return;
    // The menu opens only with a hero selected. If the reference is empty now, the menu would show
    // a hero who no longer exists.
    const bool isHeroGone = !workingUnit;
    if (isHeroGone && unitQuickMenu && unitQuickMenu->isActive()) OnClick_QuickMenu_CloseButton();
}

void UIDeckWindow::RefreshRoster()
{
    roster.Refresh();
    roster.Arrange();
}

void UIDeckWindow::SortRoster()
{
    rosterOrder.ShowOn(rosterSortButtonLabel);
    roster.Sort(rosterOrder.Names(), false);
}

void UIDeckWindow::ShowFilteredRoster()
{
    const bool isAll = workingUnitForceFilter == UnitForceName::All;
    // A tap switches the filter's button before the filter is requested. If a listener has vetoed the request, Choose()
    // switches the button back.
    if (rosterFilter) rosterFilter->Choose(isAll ? "" : std::string(EnumName(workingUnitForceFilter)));
    roster.ShowOnly(
        [this, isAll](const Unit& unit) { return isAll || unit.attribute.force() == workingUnitForceFilter; }, false);
}

void UIDeckWindow::OnClick_RosterFilterButton()
{
    // A chosen name that matches no force stands for all forces.
    Events::UnitFilterRequest.Ask(UnitCategoryName::Combatant,
                                  EnumFromName<UnitForceName>(rosterFilter->chosen).value_or(UnitForceName::All));
}

void UIDeckWindow::OnClick_RosterSortButton()
{
    // Set before the request, so that its listeners can read which category to sort.
    Trigger::i->blackboard.unitSortingCategory = UnitCategoryName::Combatant;
    rosterOrder.AskForNext();
}

void UIDeckWindow::OnClick_RosterLevelUpButton()
{
    Account::i->RequestRosterLevelUp();
}

void UIDeckWindow_List_UIUnitIcon::Refresh()
{
    icon()->SetDepth(1);
    ListEntry::Refresh();
    const Unit* unit = icon()->unit;
    const UIDeckWindow* window = screen();
    icon()->ShowName();
    // The tick depends on the window's current deck, which is why RefreshRoster() runs after each
    // switch, inclusion or exclusion.
    icon()->SetCheck(unit && window && window->workingDeck && unit->IsTouring(*window->workingDeck));
}

void UIDeckWindow_List_UIUnitIcon::OnClick()
{
    if (UIDeckWindow* window = screen()) window->OnClick_RosterUnitIcon(icon()->unit);
}
