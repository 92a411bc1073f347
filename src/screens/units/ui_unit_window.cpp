/*
 * Shows one hero and steps through the heroes of a deck. Initialize serves both the opening of the
 * window and each step: it stores the hero and the deck, then RefreshInfo redraws the head, the
 * picture and the module below. The listeners read the current hero when an event arrives, so they
 * needn't be renewed after a step.
 */
#include "screens/units/ui_unit_window.h"

#include "data/resource_cache.h"
#include "engine/animator.h"
#include "engine/log.h"
#include "events/events.h"
#include "items/item.h"
#include "screens/parts/actor.h"
#include "screens/parts/ui_item_detail.h"
#include "screens/units/ui_unit_detail_module.h"
#include "stages/deck.h"
#include "ui/ui.h"
#include "units/unit.h"
#include "units/unit_extension.h"

DEFINE_CLASS(UIUnitWindow)
DEFINE_CLASS(UIUnitWindow_Menu_UIItemDetail)

void UIUnitWindow::OnStartSubRoutine()
{
    for (const auto& event : {Events::UnitLevelUpDone, Events::UnitUpgradeDone})
        ListenFor(
            event, [this](const Unit& changed) { return unit == &changed; }, [this](const Unit&) { Cheer(); });
    // The player may have opened the altar above this window, and used up the hero there.
    Listen(Events::WindowClose, {.confirm = {this, [this] {
                                                 if (!unit) UI::CloseUI(className);
                                             }}});
}

void UIUnitWindow::Cheer()
{
    // Looks the animator up at each call, because a step to another hero may have put a new
    // picture into the frame.
    if (auto* animator = actorFrame ? actorFrame->GetBelow<Animator>() : nullptr) animator->Play("Enter");
}

void UIUnitWindow::Initialize(const std::string& SID, Deck* shownDeck)
{
    unitSID = SID;
    deck = shownDeck;
    unit = UnitExtension::ToUnitEntity(SID);
    if (!unit) return;
    if (unit->isNew()) Events::UnitReadRequest.Ask(unit);
    if (nav) nav->SetActive(deck);
    RefreshInfo();
}

// Replaces the children of `frame` with a copy of `original`, as large as `frame`.
static void Fill(SceneObject* frame, const SceneObject* original)
{
    if (!frame) return;
    // Empties the frame even if there is no original, so that the background of the previous hero
    // can't stay behind.
    DestroyChildren(*frame);
    if (original) AddChild(*frame, *original).size = frame->size;
}

void UIUnitWindow::RefreshInfo()
{
    UIUnitSheet::ShowTitle(*unit->reference, unitName, unitForce, unitStar);
    Fill(forceBackgroundFrame,
         ResourceCache::LoadUI<SceneObject>({"Force Backgrounds", EnumName(unit->attribute.force())}));
    if (actorFrame) ShowActor(*actorFrame, unit->icon().fullshot);
    if (auto* module = object().GetBelow<UIUnitDetailModule>()) module->Initialize(unitSID);
}

void UIUnitWindow::OnClick_NavPrevButton()
{
    Step(-1);
}

void UIUnitWindow::OnClick_NavNextButton()
{
    Step(1);
}

void UIUnitWindow::Step(int direction)
{
    if (!unit) return Log::Error("Unit Not Found");
    if (!deck) return Log::Error("Deck Not Found");
    const int count = deck->slot.Count();
    int index = deck->slot.IndexOf(*unit);
    // A hero outside the deck has index -1. Going forward, that leads to slot 0. Going back in a
    // deck of 5, it would lead to (-1 - 1 + 5) % 5 = 3 and miss the last slot; starting from 0
    // gives 4.
    if (index < 0 && direction < 0) index = 0;
    // Skips empty slots and tries each slot at most once, so a deck without heroes changes
    // nothing. If the shown hero is the only one, the search comes round to it again.
    for (int i = 0; i < count; ++i) {
        index = (index + direction + count) % count;
        if (const Unit* next = deck->slot[index]) return Initialize(next->SID(), deck);
    }
}

UIItemDetail* UIUnitWindow_Menu_UIItemDetail::detail()
{
    // Looks the component up on first use and keeps it; while none is found, each call tries
    // again.
    if (!itemDetail) itemDetail = object().Get<UIItemDetail>();
    return itemDetail;
}

Item* UIUnitWindow_Menu_UIItemDetail::item()
{
    return detail() ? detail()->item.Get() : nullptr;
}

std::string UIUnitWindow_Menu_UIItemDetail::SID()
{
    return item() ? item()->SID() : "";
}

void UIUnitWindow_Menu_UIItemDetail::Initialize(const std::string& SID)
{
    if (detail()) detail()->Initialize(SID);
}
