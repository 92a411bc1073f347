/*
 * Fills a grid with one icon for each combatant of the player, hides icons to filter them and
 * gives them names to sort them. The filter and sort buttons don't touch the grid: they write
 * their wish to the shared blackboard and report a request, and the listeners set up at the start
 * update the grid. The blackboard therefore has to be filled before Report(). A derived window
 * changes which units carry a check through checkedDeck(), and what a tap does through
 * OnClick_RosterUnitIcon().
 */
#include "screens/units/ui_roster_window.h"

#include "account/account.h"
#include "account/sort_keys.h"
#include "screens/units/ui_unit_window.h"
#include "stages/deck.h"
#include "ui/menu.h"
#include "ui/ui.h"
#include "ui/widgets/toggle_group.h"
#include "units/unit.h"
#include "units/unit_table.h"

#include <algorithm>

DEFINE_CLASS(UIRosterWindow)
DEFINE_CLASS(UIDeckWindow_List_UIUnitIcon)

void UIRosterWindow::OnStartSubRoutine()
{
    using Field = Ref<Unit> TriggerBlackboard::*;
    // Each of these events leaves its unit in a different field of the blackboard. The table pairs
    // the event with a pointer to that field, so that one loop can set up the same reaction for
    // all: "UnitLockDone", for example, reads lockingUnit.
    for (const auto& [event, field] :
         {std::pair<const char*, Field>{"UnitLevelUpDone", &TriggerBlackboard::levelingUnit},
          {"UnitUpgradeDone", &TriggerBlackboard::upgradingUnit},
          {"UnitLockDone", &TriggerBlackboard::lockingUnit},
          {"UnitUnlockDone", &TriggerBlackboard::unlockingUnit},
          {"UnitReadDone", &TriggerBlackboard::readingUnit},
          {"UnitUnreadDone", &TriggerBlackboard::unreadingUnit}})
        Listen(event,
               {.validator = {this,
                              [field = field] {
                                  // The confirm step dereferences this field without a test of its
                                  // own, so the null check has to stay here.
                                  const Unit* unit = Trigger::i->blackboard.*field;
                                  return unit && unit->attribute.category() == UnitCategoryName::Combatant;
                              }},
                .confirm = {this, [this, field = field] { RefreshListUnit(*(Trigger::i->blackboard.*field)); }}});
    // Requests for other unit categories are ignored, since the blackboard and its events are
    // shared.
    Listen("UnitFilterRequest",
           {.condition = {this,
                          [] { return Trigger::i->blackboard.unitFilteringCategory == UnitCategoryName::Combatant; }},
            .confirm = Bind<&UIRosterWindow::RefreshIconListFilter>(this)});
    Listen(
        "ChangeUnitSortMethodDone",
        {.validator = {this, [] { return Trigger::i->blackboard.unitSortingCategory == UnitCategoryName::Combatant; }},
         .confirm = Bind<&UIRosterWindow::RefreshIconListSortMethod>(this)});
}

void UIRosterWindow::OnEnableSubRoutine()
{
    // The roster is built from scratch on each enabling, which also picks up changes made while
    // the window was disabled.
    Trigger::i->Register(*this);
    BuildRoster();
}

void UIRosterWindow::OnDisableSubRoutine()
{
    // Unlike on enabling, Trigger::i is tested first, so the window can still be disabled when
    // that object is gone.
    if (Trigger::i) Trigger::i->Unregister(*this);
}

void UIRosterWindow::BuildRoster()
{
    // The filter and its toggles are reset together. A toggle left on would promise a force that
    // the new list isn't filtered by.
    workingUnitForceFilter = UnitForceName::All;
    for (const Ref<Toggle>& toggle : rosterFilterButtonList)
        if (toggle) toggle->SetValueQuietly(false);
    unitIconList.clear();
    // The loop below relies on Destroy() taking the child out of Children() at once; with a
    // delayed removal it would never end.
    if (!rosterGrid) return;
    while (!rosterGrid->object().Children().empty()) Destroy(*rosterGrid->object().Children().back());
    const auto units = UnitTable::i->FindInstances([](const Unit& unit) {
        return unit.attribute.faction() == UnitFactionName::Player &&
               unit.attribute.category() == UnitCategoryName::Combatant;
    });
    for (Unit* unit : units) {
        UIUnitIcon* icon = UIUnitIcon::Create(rosterGrid->object());
        if (!icon) return;
        // The entry goes on the icon's own object, because its icon() looks for the UIUnitIcon
        // there.
        auto& entry = icon->object().Add<UIDeckWindow_List_UIUnitIcon>();
        entry.Initialize(unit->SID(), checkedDeck());
        unitIconList.emplace_back(&entry);
    }
    if (!units.empty()) RefreshIconListSortMethod();
}

// Redraws the existing icons instead of creating new ones, so the chosen force filter survives,
// unlike in BuildRoster().
void UIRosterWindow::RefreshIconList()
{
    for (const auto& entry : unitIconList)
        if (entry) entry->Refresh(checkedDeck());
    ShowFilteredIcons();
    RefreshIconListSortMethod();
}

void UIRosterWindow::RefreshIconListFilter()
{
    // Keeps a copy, so that a later RefreshIconList() applies the same filter even if the
    // blackboard has changed by then.
    workingUnitForceFilter = Trigger::i->blackboard.unitFilteringForce;
    ShowFilteredIcons();
    UI::ResetGrid(rosterGrid, false);
}

void UIRosterWindow::ShowFilteredIcons()
{
    // Icons are hidden, not removed, so a change of filter needs no rebuild. An icon whose unit is
    // gone keeps its present state.
    for (const auto& entry : unitIconList) {
        const Unit* unit = entry ? entry->icon()->unit.Get() : nullptr;
        if (unit)
            entry->object().SetActive(workingUnitForceFilter == UnitForceName::All ||
                                      unit->attribute.force() == workingUnitForceFilter);
    }
}

void UIRosterWindow::RefreshIconListSortMethod()
{
    const UnitSortMethod method = Account::i->rosterSortMethod();
    if (rosterSortButtonLabel) rosterSortButtonLabel->text = AccountExtension::ToButtonLabel(method);
    // References to destroyed icons have to go before the list is handed over for sorting.
    std::erase_if(unitIconList, [](const auto& entry) { return !entry; });
    IUISortableItemExtension::ApplySortingNames(unitIconList, static_cast<int>(method));
    UI::ResetGrid(rosterGrid, false);
}

// Finds the icon by SID and redraws it in place; neither the filter nor the order is applied
// again.
void UIRosterWindow::RefreshListUnit(const Unit& unit)
{
    for (const auto& entry : unitIconList)
        if (entry && entry->icon()->unitSID == unit.SID()) entry->Refresh(checkedDeck());
}

void UIRosterWindow::OpenUnitWindow(const Unit& unit, Deck* deck)
{
    Menu* menu = unitWindowMenuData ? unitWindowMenuData->Required() : nullptr;
    if (!menu) return;
    // The menu has to be opened before the search for the window that it brings up below the UI
    // object.
    menu->Open(false);
    if (auto* window = UI::i->object().GetBelow<UIUnitWindow>()) window->Initialize(unit.SID(), deck);
}

void UIRosterWindow::OnClick_RosterUnitIcon(Unit* unit)
{
    if (unit) OpenUnitWindow(*unit, nullptr);
}

void UIRosterWindow::OnClick_RosterFilterButton()
{
    const Toggle* tapped = Toggle::current;
    // The toggle's object name is the filter value. A name that isn't a force makes the tap do
    // nothing.
    const auto force = tapped ? EnumFromName<UnitForceName>(tapped->object().name) : std::nullopt;
    if (!force) return;
    ToggleGroupExtension::SetOffSiblings(tapped, {rosterFilterButtonList.begin(), rosterFilterButtonList.end()});
    TriggerBlackboard& blackboard = Trigger::i->blackboard;
    blackboard.unitFilteringCategory = UnitCategoryName::Combatant;
    // A second tap on the active toggle switches it off, so Value() is false and the whole roster
    // is requested again.
    blackboard.unitFilteringForce = tapped->Value() ? *force : UnitForceName::All;
    Trigger::i->Report("UnitFilterRequest");
}

void UIRosterWindow::OnClick_RosterSortButton()
{
    TriggerBlackboard& blackboard = Trigger::i->blackboard;
    blackboard.unitSortingCategory = UnitCategoryName::Combatant;
    // Requests the method after the current one. The label and the order change later, when
    // "ChangeUnitSortMethodDone" arrives.
    blackboard.unitSortMethod = AccountExtension::ToNextSortingMethod(Account::i->rosterSortMethod());
    Trigger::i->Report("ChangeUnitSortMethodRequest");
}

void UIRosterWindow::OnClick_RosterLevelUpButton()
{
    Account::i->RequestRosterLevelUp();
}

void UIDeckWindow_List_UIUnitIcon::Initialize(const std::string& SID, const Deck* deck)
{
    icon()->SetDepth(1);
    icon()->Initialize(SID);
    Refresh(deck);
}

void UIDeckWindow_List_UIUnitIcon::Refresh(const Deck* deck)
{
    // Initializing the icon with its own SID redraws it. The unit is read afterwards, and the
    // marks are set last.
    icon()->Initialize(icon()->unitSID);
    const Unit* unit = icon()->unit;
    UIUnitIcon::Show(icon()->newMark, unit && unit->isNew());
    // Without a deck, as in the plain roster, no unit gets a check.
    UIUnitIcon::Show(icon()->checkForeground, unit && deck && unit->IsTouring(*deck));
}

void UIDeckWindow_List_UIUnitIcon::SetSelect(bool value)
{
    UIUnitIcon::Show(icon()->selectBackground, value);
}

// The key is the UnitSortMethod that RefreshIconListSortMethod() cast to int. An icon without a
// unit gets an empty name.
std::string UIDeckWindow_List_UIUnitIcon::GetSortingName(int sortKey) const
{
    const Unit* unit = icon()->unit;
    return unit ? AccountExtension::ToSortingName(*unit, static_cast<UnitSortMethod>(sortKey)) : std::string();
}

void UIDeckWindow_List_UIUnitIcon::OnClick()
{
    if (auto* window = object().GetAbove<UIRosterWindow>()) window->OnClick_RosterUnitIcon(icon()->unit);
}
