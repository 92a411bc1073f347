/*
 * Builds two pairs of deck slots and list, one for cores and one for turrets, whenever the window
 * is enabled, and hands taps on to the turret pair. Unit events and FollowAssets() lead to the
 * same Refresh(), which redraws both pairs first and then what depends on the turret slots. A tap
 * in a list row arrives with its unit, while a tap on a deck slot carries nothing, so the slot is
 * worked out from the tapped button.
 */
#include "screens/units/ui_fortress_window.h"

#include "common/translation.h"
#include "core/format.h"
#include "events/events.h"
#include "screens/parts/follow_assets.h"
#include "ui/ui_notice.h"

DEFINE_CLASS(UIFortressWindow)
DEFINE_CLASS(UIFortressWindow_List_UICoreDetail)
DEFINE_CLASS(UIFortressWindow_List_UITurretDetail)

void UIFortressWindow::OnStartSubRoutine()
{
    const auto isBuilding = [](const Unit& unit) { return unit.attribute.form() == UnitFormName::Structure; };
    const auto refresh = [this](const Unit&) { Refresh(); };
    ListenFor(Events::UnitLevelUpDone, isBuilding, refresh);
    ListenFor(Events::UnitUpgradeDone, isBuilding, refresh);
    ListenFor(Events::DeckIncludeUnitDone, isBuilding, refresh);
    ListenFor(Events::DeckExcludeUnitDone, isBuilding, refresh);
    FollowAssets(*this, Bind<&UIFortressWindow::Refresh>(this));
}

void UIFortressWindow::OnEnableSubRoutine()
{
    cores.Build(UnitFactionName::Player, UnitCategoryName::Core, coreDeckSlot, coreListGrid);
    turrets.Build(UnitFactionName::Player, UnitCategoryName::Turret, turretDeckSlot, turretListGrid);
    Refresh();
}

void UIFortressWindow::Refresh()
{
    cores.Refresh();
    turrets.Refresh();
    bool hasRoom = false;
    // The loop doesn't stop at the first free slot, because it also switches the "Unset" child of
    // each slot. With a unit, a gap and a unit, hasRoom ends as true and the middle child is
    // hidden.
    for (int i = 0; i < std::ssize(turretDeckSlot); ++i) {
        hasRoom |= !turrets.UnitAt(i);
        if (SceneObject* unset = turretDeckSlot[i] ? turretDeckSlot[i]->Child("Unset") : nullptr)
            unset->SetActive(turrets.UnitAt(i));
    }
    if (help) help->SetActive(hasRoom);
    if (fortressPowerLabel) fortressPowerLabel->text = ToText(turrets.BattleScore(), "N0");
}

int UIFortressWindow::TappedSlot() const
{
    return Button::current ? turrets.SlotOf(&Button::current->object()) : -1;
}

void UIFortressWindow::OnClick_List_LevelUpButton(Unit& unit)
{
    // Rows of cores arrive here too, since UIStructureDetail calls this for both kinds of row, so
    // the unit needn't be a turret.
    turrets.OnClick_List_UnitIcon_LevelUpButton(unit);
}

void UIFortressWindow::OnClick_Turret_List_Item_SetButton(Unit& unit)
{
    turrets.OnClick_List_UnitIcon_SetButton(unit);
}

void UIFortressWindow::OnClick_Turret_List_Item_FrameButton(Unit& unit)
{
    if (unit.level() < 1)
        UIDefaultNotice::Play({Translation::Get("Fortress_NotBuilt")});
    else
        turrets.OnClick_List_UnitIcon_FrameButton(unit);
}

void UIFortressWindow::OnClick_Turret_Deck_Slot()
{
    if (const int index = TappedSlot(); index >= 0) turrets.OnClick_Deck_Slot(index);
}

void UIFortressWindow::OnClick_Turret_Deck_Slot_UnsetButton()
{
    if (const int index = TappedSlot(); index >= 0) turrets.OnClick_Deck_Slot_UnsetButton(index);
}
