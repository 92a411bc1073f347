/*
 * Lets the player pick heroes from a list, shows them in slots with the refund they bring, and
 * disposes of them after a confirmation. `selected` is the state that everything is drawn from:
 * each change to it is followed by ShowSelection(), which redraws check marks, slots, refund and
 * button. Slots are numbered by the result of Selection(), not by `selected`, which may still hold
 * disposed units. Salvage() runs as the callback of the confirmation and tests the heroes again,
 * because their state may have changed since they were picked.
 */
#include "screens/altar/ui_alter_salvage_tab.h"

#include "account/sort_keys.h"
#include "account/storages.h"
#include "common/translation.h"
#include "events/events.h"
#include "screens/altar/hero_preview.h"
#include "screens/parts/video_slots.h"
#include "ui/ui_default_confirm.h"
#include "ui/ui_notice.h"
#include "units/salvage_refund.h"
#include "units/unit.h"
#include "units/unit_extension.h"
#include "units/unit_table.h"

DEFINE_CLASS(UIAlterSalvageTab)
DEFINE_CLASS(UIAlterSalvageTab_List_UIUnitIcon)

void UIAlterSalvageTab_List_UIUnitIcon::Refresh()
{
    ListEntry::Refresh();
    UIIcon::Show(icon()->newMark, false);
    const Unit* unit = icon()->unit;
    icon()->SetCheck(unit && screen() && screen()->IsSelected(*unit));
}

void UIAlterSalvageTab_List_UIUnitIcon::OnClick()
{
    if (Unit* unit = icon()->unit; unit && screen()) screen()->OnClick_RosterUnitIcon(*unit);
}

// Returns false if there is no refund for the unit's star count. ShowSelection() ignores the
// result, but Salvage() uses it to keep such a hero.
static bool AddRefund(SalvageTotal& total, const Unit& unit)
{
    return total.Add(SalvageRefundType::Unit, ToText(unit.star()));
}

static std::vector<Unit*> FindOffered()
{
    return UnitTable::i->FindInstances(
        [](const Unit& unit) { return UnitExtension::IsInRoster(unit) && !unit.isSoftLocked(); });
}

void UIAlterSalvageTab::OnEnableSubRoutine()
{
    rosterSortMethod = UnitSortMethod::Default;
    // Cleared before the list is built, so that no entry shows a check mark from an earlier visit.
    selected.clear();
    roster.Build(rosterIconGrid, FindOffered(), emptyHint);
    SortRoster();
    ShowFilteredRoster();
    ShowSelection();
}

void UIAlterSalvageTab::SortRoster()
{
    if (rosterSortButtonLabel) rosterSortButtonLabel->text = AccountExtension::ToButtonLabel(rosterSortMethod);
    roster.Sort([this](const Unit& unit) { return AccountExtension::ToSortingName(unit, rosterSortMethod, false); });
}

void UIAlterSalvageTab::ShowFilteredRoster()
{
    // Only hides entries: a selected hero that the filter leaves out stays in `selected` and in
    // its slot.
    roster.ShowOnly(
        [this](const Unit& unit) { return !rosterFilter || rosterFilter->Includes(unit.attribute.force()); });
}

std::vector<Unit*> UIAlterSalvageTab::Selection() const
{
    // Skipping disposed units closes the gaps: if the second of three selected heroes is gone, the
    // third moves to index 1.
    std::vector<Unit*> units;
    for (const Ref<Unit>& unit : selected)
        if (unit && !unit->isDisposed()) units.push_back(unit);
    return units;
}

// ShowSelection() stores the new count in `slotCount`, so a change causes one redraw, not one in
// each frame.
void UIAlterSalvageTab::OnUpdate()
{
    // The player may have unlocked a slot by watching a video.
    if (slotCount != SalvageSlots::Count()) ShowSelection();
}

bool UIAlterSalvageTab::IsSelected(const Unit& unit) const
{
    return std::ranges::find(selected, &unit, &Ref<Unit>::Get) != selected.end();
}

void UIAlterSalvageTab::ShowSelection()
{
    roster.Refresh();
    const std::vector<Unit*> units = Selection();
    slotCount = SalvageSlots::Count();
    for (int i = 0; i < std::ssize(slotObjects); ++i) {
        if (!slotObjects[i]) continue;
        // With 3 unlocked slots out of 5, slots 0 to 2 are open, slot 3 has the lock and the video
        // button, and slot 4 has only the lock.
        if (SceneObject* lock = slotObjects[i]->Child("Lock")) lock->SetActive(i >= slotCount);
        if (SceneObject* video = slotObjects[i]->Child("Video")) video->SetActive(i == slotCount);
        SceneObject* frame = slotObjects[i]->Child("Frame");
        if (!frame) continue;
        UIUnitIcon* icon = GetOrAddIcon(*frame);
        if (i < std::ssize(units)) {
            icon->Initialize(units[i]->SID());
            icon->HideMarks();
        } else {
            icon->Deinitialize();
        }
    }
    SalvageTotal total;
    for (const Unit* unit : units) AddRefund(total, *unit);
    AssetCounterUI::ShowAmounts(refundUI, total.assets);
    if (refundTitle) refundTitle->SetActive(!units.empty());
    if (salvageButton)
        salvageButton->SetNormalSprite(units.empty() ? UI::SPRITE_FORMAT_BUTTON_OFF : "UI_Control_Button_Red");
    if (refundHint) refundHint->SetActive(units.empty());
}

void UIAlterSalvageTab::OnClick_RosterUnitIcon(Unit& unit)
{
    const auto refuse = [](const char* reason) {
        UIDefaultNotice::Play({Translation::Get(FormatText("AlterWindow_AlterSalvageTab_Notice_{0}", reason))});
    };
    // Comes before the checks below, so that a hero that was locked after it was selected can
    // still be deselected.
    if (IsSelected(unit)) {
        std::erase_if(selected, [&](const Ref<Unit>& each) { return each == &unit; });
        return ShowSelection();
    }
    if (unit.isLocked()) return refuse("LOCKED");
    if (unit.isTouring()) return refuse("ISTOURING");
    const auto count = std::ssize(Selection());
    if (count >= SalvageSlots::Count()) return refuse("EXCEED_ROSTER_COUNT");
    // Keeps one hero back: with 5 in the roster, a fourth can be selected (5 > 3 + 1), but a fifth
    // is refused (5 <= 4 + 1).
    if (Storage::roster.size() <= count + 1) return refuse("LAST");
    selected.emplace_back(&unit);
    ShowSelection();
}

void UIAlterSalvageTab::OnClick_Slot()
{
    for (int i = 0; i < std::ssize(slotObjects); ++i) {
        if (!Button::current || slotObjects[i] != &Button::current->object()) continue;
        const std::vector<Unit*> units = Selection();
        // The hero in a filled slot is selected, so this call deselects it. A tap on an empty slot
        // does nothing.
        if (i < std::ssize(units)) return OnClick_RosterUnitIcon(*units[i]);
    }
}

void UIAlterSalvageTab::OnClick_RosterSortButton()
{
    rosterSortMethod = AccountExtension::ToNextSortingMethod(rosterSortMethod);
    SortRoster();
}

void UIAlterSalvageTab::OnClick_CancelButton()
{
    selected.clear();
    ShowSelection();
}

void UIAlterSalvageTab::OnClick_SalvageButton()
{
    const std::vector<Unit*> units = Selection();
    if (units.empty())
        return UIDefaultNotice::Play({Translation::Get("AlterWindow_AlterSalvageTab_Notice_NOBODY_SELECTED")});
    UIDefaultConfirm::Ask(Translation::Get("Menu_AltarSalvage"),
                          Translation::Get("Altar_Salvage_Confirm", NamesOf(units)),
                          Bind<&UIAlterSalvageTab::Salvage>(this));
}

void UIAlterSalvageTab::Salvage()
{
    // Keeps heroes that were locked or added to a deck while the question was open, and those without a refund.
    SalvageTotal refund;
    std::vector<Unit*> units = Selection();
    // The test also adds up the refund. It runs once per hero, and `||` skips AddRefund() for a
    // soft-locked one, so heroes that are kept for their lock aren't paid for.
    std::erase_if(units, [&](const Unit* unit) { return unit->isSoftLocked() || !AddRefund(refund, *unit); });
    for (Unit* unit : units) unit->Dispose();
    Events::UnitSalvageCountUpdateRequest.Ask(static_cast<int>(units.size()));
    refund.Pay();
    // If no hero was salvaged, the selection stays as it was.
    if (units.empty()) return;
    selected.clear();
    // Fetches the heroes anew, because the list still has entries for the disposed ones.
    roster.Update(FindOffered());
    ShowSelection();
}
