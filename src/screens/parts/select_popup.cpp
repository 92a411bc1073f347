/*
 * Lets taps change the recipe's requirement directly instead of collecting them in the popup.
 * Initialize() therefore saves the earlier selection first, OnClick_Confirm() only has to refresh
 * the agent, and OnClick_Cancel() puts the saved selection back. Initialize() must run before an
 * icon is tapped, because the tap handler and ShowChoice() use the requirement that it stores.
 */
#include "screens/parts/select_popup.h"

#include "common/translation.h"
#include "items/item_table.h"
#include "units/unit_extension.h"
#include "units/unit_table.h"

#include <algorithm>

DEFINE_CLASS(UIUnitSelectPopup)
DEFINE_CLASS(UIItemSelectPopup)
DEFINE_CLASS(UIUnitSelectPopup_List_UIUnitIcon)
DEFINE_CLASS(UIItemSelectPopup_List_UIItemIcon)

template <class Entry, class Requirement, class SortButton>
void UISelectPopup<Entry, Requirement, SortButton>::Initialize(Ref<Agent> openedBy, Requirement& filled)
{
    agent = openedBy;
    requirement = &filled;
    before.clear();
    for (Thing* thing : filled.selection()) before.emplace_back(thing);

    std::vector<Thing*> offered = FindAll();
    std::erase_if(offered, [&](const Thing* thing) { return !agent || !agent->IsSelectable(*thing, filled); });
    // Counts what meets the requirement, whether or not the agent allows it. If 12 things fit and
    // 9 are offered, the label reports 3; it is hidden if the difference is 0 or less.
    const auto fitting = std::ranges::count_if(FindAll(), [&](const Thing* thing) { return filled.Fits(*thing); });
    list.Build(grid, offered, emptyNotice);
    if (heldBackLabel) {
        const auto heldBack = fitting - std::ssize(offered);
        heldBackLabel->object().SetActive(heldBack > 0);
        heldBackLabel->text = Translation::Get("SelectPopup_HeldBack", heldBack);
    }
    ShowChoice();
}

template <class Entry, class Requirement, class SortButton>
void UISelectPopup<Entry, Requirement, SortButton>::Sort()
{
    if (list.All().empty()) return;
    // For the default method, the keys are rising numbers. This works because the list asks for
    // keys in the order in which Build() received the things. The counter goes on when the list is
    // arranged again, but the new keys rise in the same order.
    if (sortButton->value() == sortButton->GetDefaultValue())
        list.Sort([place = 0](const Thing&) mutable { return ToText(place++, "D10"); }); // keeps the order of FindAll()
    else
        list.Sort(sortButton->Names());
}

template <class Entry, class Requirement, class SortButton>
void UISelectPopup<Entry, Requirement, SortButton>::ShowChoice()
{
    for (Entry* entry : list.All()) {
        const Thing* thing = entry->icon()->thing();
        entry->icon()->HideMarks();
        entry->icon()->SetCheck(thing && agent && agent->Contains(*thing));
    }
    if (countLabel) countLabel->text = FormatText("{0}/{1}", requirement->currentCount(), requirement->count);
}

template <class Entry, class Requirement, class SortButton>
void UISelectPopup<Entry, Requirement, SortButton>::OnClick_ListThing(Thing& thing)
{
    // With 2 of 2 selected, a tap on a third thing doesn't reach Select(), so taps can't exceed
    // the required count.
    if (!requirement->Contains(thing) && requirement->currentCount() < requirement->count)
        requirement->Select(thing);
    else
        requirement->Deselect(thing);
    ShowChoice();
}

template <class Entry, class Requirement, class SortButton>
void UISelectPopup<Entry, Requirement, SortButton>::OnClick_Confirm()
{
    if (agent) agent->Refresh();
    Destroy(object());
}

template <class Entry, class Requirement, class SortButton>
void UISelectPopup<Entry, Requirement, SortButton>::OnClick_Cancel()
{
    if (requirement) {
        requirement->ClearSelection();
        for (const Ref<Thing>& thing : before)
            if (thing) requirement->Select(*thing);
    }
    Destroy(object());
}

std::vector<Unit*> UIUnitSelectPopup::FindAll() const
{
    std::vector<Unit*> units = UnitTable::i->FindInstances(&UnitExtension::IsInRoster);
    // Puts the highest MID first; the stable sort leaves heroes with equal MIDs in the table's
    // order.
    std::ranges::stable_sort(units, std::ranges::greater(), [](const Unit* unit) { return unit->MID(); });
    return units;
}

std::vector<Item*> UIItemSelectPopup::FindAll() const
{
    return ItemTable::i->FindInstances([](const Item&) { return true; });
}

void UIUnitSelectPopup_List_UIUnitIcon::OnClick()
{
    if (icon()->unit) screen()->OnClick_ListThing(*icon()->unit);
}

void UIItemSelectPopup_List_UIItemIcon::OnClick()
{
    if (icon()->item) screen()->OnClick_ListThing(*icon()->item);
}

// The template's methods are defined in this file and not in the header, so both versions have to
// be instantiated here for other files to link.
template class UISelectPopup<UIUnitSelectPopup_List_UIUnitIcon, UnitRequirement, UIRosterSortButton>;
template class UISelectPopup<UIItemSelectPopup_List_UIItemIcon, ItemRequirement, UIItemSortButton>;
