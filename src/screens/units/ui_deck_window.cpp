/*
 * Turns taps into changes of the deck. Two selections decide what a tap means: `workingUnit` is a
 * hero that may be waiting for a slot, and `workingDeckSlotIndex` is a slot that is waiting for a
 * hero. A tap that supplies the other half sends the request to include the hero, and the listener
 * for the finished change then clears both selections. While the small menu is open, `workingUnit`
 * is the hero it shows; if the menu is hidden and `workingUnit` is still set, the hero is waiting
 * for a slot.
 */
#include "screens/units/ui_deck_window.h"

#include "account/account.h"
#include "core/format.h"
#include "engine/box_collider.h"
#include "engine/log.h"
#include "events/events.h"
#include "figures/figure.h"
#include "screens/lobby/lobby_guide.h"
#include "screens/parts/battle_score.h"
#include "screens/units/ui_unit_window.h"
#include "stages/advice.h"
#include "stages/context.h"
#include "stages/deck.h"
#include "stages/stage.h"
#include "ui/menu.h"
#include "ui/ui.h"
#include "units/force_buff.h"
#include "units/unit.h"

#include <algorithm>

DEFINE_CLASS(UIDeckWindow)
DEFINE_CLASS(UIDeckWindow_Slot_UIUnitIcon)

void UIDeckWindow::OnStartSubRoutine()
{
    ListenToRoster();
    ListenToDecks();
    ListenToSelection();
}

void UIDeckWindow::OnEnableSubRoutine()
{
    StartCoroutine(Figure::Clear());
    workingContext = ContextExtension::ToContext(ContextName::Scenario);
    workingDeck = workingContext
                      ? DeckExtension::ToDeck(workingContext->deckModel(), UnitFactionName::Player,
                                              UnitCategoryName::Combatant, Account::i->scenarioCombatantDeckIndex())
                      : nullptr;
    // Creates the icons on the first call only, so the loop below meets the same icons each time
    // the window opens.
    slots.Build(deckSlot);
    for (const Ref<UIUnitIcon>& icon : slots.Icons()) {
        if (!icon) continue;
        static constexpr int slotDepth = 346;
        icon->SetDepth(slotDepth);
        // GetOrAdd keeps one tap handler for each icon, however often the window is opened.
        icon->object().GetOrAdd<UIDeckWindow_Slot_UIUnitIcon>();
    }
    ResetWorkingData();
    RefreshDeck();
    slots.ClearHighlights();
    // Comes after `workingDeck` is set, because the roster's entries read it to tick the heroes in
    // the deck.
    BuildRoster();
    if (unitQuickMenu) unitQuickMenu->SetActive(false);
}

void UIDeckWindow::OnDisableSubRoutine()
{
    roster.MarkAsRead();
    // OnEnableSubRoutine() removed the figures of the lobby. This puts the deck's heroes back.
    if (workingDeck && Stage::current() && !Stage::current()->isConcluded())
        UI::i->StartCoroutine(StageExtension::Initialize(workingDeck, 0));
}

// --- the deck

void UIDeckWindow::ListenToDecks()
{
    // Reads `workingDeck` when the event arrives, so the listeners remain right after the player
    // switches decks.
    const auto isInDeck = [this](const Unit& unit) { return workingDeck && workingDeck->slot.IndexOf(unit) >= 0; };
    const auto refresh = [this](const Unit&) { RefreshDeck(); };
    ListenFor(Events::UnitLevelUpDone, isInDeck, refresh);
    ListenFor(Events::UnitUpgradeDone, isInDeck, refresh);
    // These two refresh the deck without checking whose item changed.
    for (const char* change : {Events::FactionEquipItemDone.name, Events::FactionUnequipItemDone.name})
        Listen(change, {.confirm = Bind<&UIDeckWindow::RefreshDeck>(this)});
    // Compares the context and the category, not the deck itself, because DeckFocusDone brings a
    // deck that isn't shown yet.
    const auto isOwn = [this](const Deck& deck) {
        return workingContext && deck.context() == workingContext->deckModel() &&
               deck.category() == UnitCategoryName::Combatant;
    };
    ListenFor(Events::DeckFocusDone, isOwn, [this](Deck& deck) { ShowDeck(deck); });
    ListenFor(Events::DeckIncludeUnitDone, isOwn, [this](const Deck&) { RefreshUnitIncludingDeck(); });
    ListenFor(Events::DeckExcludeUnitDone, isOwn, [this](const Deck&) { RefreshUnitExcludingDeck(); });
}

void UIDeckWindow::RefreshDeck()
{
    if (!workingDeck) return;
    for (int i = 0; i < static_cast<int>(deckSelectButton.size()); ++i)
        if (auto* button = deckSelectButton[i] ? deckSelectButton[i]->Get<Button>() : nullptr)
            button->SetNormalSprite(i == workingDeck->idx() ? SPRITE_FORMAT_DECK_SELECT_BUTTON_ON
                                                            : SPRITE_FORMAT_DECK_SELECT_BUTTON_OFF);
    // Also opens the lock of a slot that already holds a hero.
    slots.Show(*workingDeck);
    const float score = SubmitBattleScore(*workingDeck);
    if (deckPowerLabel) deckPowerLabel->text = ToText(score, "N0");
    if (deckEmptyWarning) deckEmptyWarning->SetActive(workingDeck->isEmpty());
    ShowFinger(); // after a level-up, the advice names another hero
}

void UIDeckWindow::ShowDeck(Deck& deck)
{
    // Both refreshes below read `workingDeck`, so it has to change first. The selected slot and
    // hero belonged to the previous deck and are dropped.
    workingDeck = &deck;
    ResetWorkingData();
    RefreshDeck();
    RefreshRoster();
}

void UIDeckWindow::RefreshUnitIncludingDeck()
{
    RefreshDeck();
    slots.ClearHighlights();
    // The placement is finished, so nothing is waiting any more. ShowSelection() has to follow,
    // since it compares the icons with `workingUnit`.
    ResetWorkingData();
    ShowSelection();
    RefreshRoster();
}

void UIDeckWindow::RefreshUnitExcludingDeck()
{
    // Leaves the selection alone; the handler that requests the removal resets it itself.
    RefreshDeck();
    RefreshRoster();
}

void UIDeckWindow::OnClick_DeckSelectButton()
{
    const auto tapped = std::ranges::find_if(deckSelectButton, [](const Ref<SceneObject>& button) {
        return Button::current && button == &Button::current->object();
    });
    // The button's position is the deck's index, so `deckSelectButton` must be in the order of the
    // decks: the third button asks for deck 2.
    const auto index = static_cast<int>(tapped - deckSelectButton.begin());
    Deck* deck = workingContext ? DeckExtension::ToDeck(workingContext->deckModel(), UnitFactionName::Player,
                                                        UnitCategoryName::Combatant, index)
                                : nullptr;
    // Only asks. The window changes decks in ShowDeck(), once DeckFocusDone arrives.
    if (deck) Events::DeckFocusRequest.Ask(deck);
    OnClick_QuickMenu_CloseButton();
    slots.ClearHighlights();
}

void UIDeckWindow::OnClick_EmptySlot()
{
    const int index = Button::current ? slots.SlotOf(&Button::current->object()) : -1;
    if (index < 0 || !workingDeck) return;
    // A hero that was selected first goes straight into this slot. Without one, the slot itself is
    // selected and waits for a hero.
    if (workingUnit) return DeckExtension::RequestInclude(workingDeck, index, *workingUnit);
    slots.ClearHighlights();
    // A second tap on the same slot cancels: with slot 2 selected, tapping 2 gives -1 and tapping
    // 3 gives 3.
    workingDeckSlotIndex = index == workingDeckSlotIndex ? -1 : index;
    if (workingDeckSlotIndex >= 0) slots.Highlight(index);
}

void UIDeckWindow::OnClick_ForceBuffIcon()
{
    const auto* buff = Button::current ? ForceBuffTable::Find(Button::current->object().name) : nullptr;
    if (buff) Log::Info(buff->model);
}

void UIDeckWindow::OnClick_DeckUnitIcon(Unit* unit)
{
    if (!unit || !workingDeck) return;
    // With the menu hidden, the selected hero is waiting for a slot, and the tapped hero only
    // tells which one. With the menu open, the tap selects the tapped hero instead.
    if (workingUnit && !unitQuickMenu->isActive())
        return DeckExtension::RequestInclude(workingDeck, workingDeck->slot.IndexOf(*unit), *workingUnit);
    slots.ClearHighlights();
    OpenUnitQuickMenu(*unit);
}

void UIDeckWindow::OnClick_RosterUnitIcon(Unit* unit)
{
    if (!unit || !workingDeck) return;
    // Without a waiting slot, the tap opens the menu. With one, a hero who is already in this deck
    // is ignored, and the slot goes on waiting.
    if (workingDeckSlotIndex < 0)
        OpenUnitQuickMenu(*unit);
    else if (!unit->IsTouring(*workingDeck))
        DeckExtension::RequestInclude(workingDeck, workingDeckSlotIndex, *unit);
}

void UIDeckWindow_Slot_UIUnitIcon::OnClick()
{
    if (auto* window = object().GetAbove<UIDeckWindow>())
        window->OnClick_DeckUnitIcon(object().Get<UIUnitIcon>()->unit);
}

// --- the selected hero and the small menu

void UIDeckWindow::ListenToSelection()
{
    const auto isSelected = [this](const Unit& unit) {
        return unitQuickMenu && unitQuickMenu->isActive() && workingUnit == &unit;
    };
    // Uses `unitQuickMenu` without a check, and relies on `isSelected` having tested it.
    const auto refresh = [this](const Unit&) {
        if (auto* icon = unitQuickMenu->GetBelow<UIUnitIcon>()) {
            icon->Refresh();
            icon->HideMarks();
        }
    };
    ListenFor(Events::UnitLevelUpDone, isSelected, refresh);
    ListenFor(Events::UnitUpgradeDone, isSelected, refresh);
}

void UIDeckWindow::ResetWorkingData()
{
    // Resets only the data. Highlights and selection marks stay on screen until ClearHighlights()
    // and ShowSelection() run.
    workingDeckSlotIndex = -1;
    workingUnit = nullptr;
}

void UIDeckWindow::ShowSelection()
{
    const auto show = [this](UIUnitIcon* icon) {
        // Compares SIDs, so a hero in the deck is marked both in the slot and in the roster.
        // Without a selected hero, this removes all marks.
        if (icon) icon->SetSelect(workingUnit && icon->SID == workingUnit->SID());
    };
    for (const Ref<UIUnitIcon>& icon : slots.Icons()) show(icon);
    for (auto* entry : roster.All()) show(entry->icon());
}

void UIDeckWindow::OpenUnitQuickMenu(Unit& unit)
{
    slots.ClearHighlights();
    workingUnit = &unit;
    ShowSelection();
    unitQuickMenu->SetActive(true);
    auto* icon = unitQuickMenu->GetBelow<UIUnitIcon>();
    // The icon is created when the menu first opens. Later calls find it with GetBelow() and only
    // fill it with the new hero.
    if (SceneObject* frame = unitQuickMenu->Child("Frame/Unit Frame"); frame && !icon)
        if ((icon = UI::AddInstance<UIUnitIcon>(*frame)))
            if (auto* box = icon->object().Get<BoxCollider>()) box->SetEnabled(false); // ignores taps
    if (icon) {
        icon->Initialize(unit.SID());
        icon->HideMarks();
    }
    const bool isInDeck = workingDeck && unit.IsTouring(*workingDeck);
    unitSetButton_SET->object().SetActive(!isInDeck);
    unitSetButton_UNSET->object().SetActive(isInDeck);
    if (unitSetButton_OCCUPIED) unitSetButton_OCCUPIED->object().SetActive(false);
    ShowFinger();
    // Opening the menu counts as having seen the hero. The test avoids a request for each further
    // tap.
    if (unit.isNew()) Events::UnitReadRequest.Ask(&unit);
}

void UIDeckWindow::ShowFinger()
{
    if (!unitQuickMenu) return;
    for (GuideFinger* finger : unitQuickMenu->GetAllBelow<GuideFinger>(true))
        finger->object().SetActive(workingUnit && workingUnit == Advice::FindHero(finger->kind));
}

void UIDeckWindow::OnClick_QuickMenu_SetButton()
{
    // Hides the menu but keeps `workingUnit`, so that the next tap on a slot or on a hero in the
    // deck places this hero. OnClick_QuickMenu_CloseButton() would forget the hero.
    if (unitQuickMenu) unitQuickMenu->SetActive(false);
    // If slot 2 is the only free one, the hero goes there at once. With several free slots or
    // none, the player has to choose, and may pick an occupied slot.
    const int free = workingDeck && workingUnit ? slots.OnlyFreeSlot(*workingDeck) : -1;
    if (free < 0) return slots.HighlightAll();
    DeckExtension::RequestInclude(workingDeck, free, *workingUnit);
}

void UIDeckWindow::OnClick_QuickMenu_UnsetButton()
{
    // Has to come before the menu is closed, because closing resets `workingUnit`.
    if (workingUnit && workingDeck)
        DeckExtension::RequestExclude(*workingDeck, workingDeck->slot.IndexOf(*workingUnit));
    OnClick_QuickMenu_CloseButton();
}

void UIDeckWindow::OnClick_QuickMenu_OccupiedButton()
{
    Log::Error("다른 덱에서 사용 중인 유닛입니다");
    OnClick_QuickMenu_CloseButton();
}

void UIDeckWindow::OnClick_QuickMenu_CloseButton()
{
    if (unitQuickMenu) unitQuickMenu->SetActive(false);
    ResetWorkingData();
    ShowSelection();
}

void UIDeckWindow::OnClick_QuickMenu_DetailButton()
{
    Menu* menu = workingUnit && unitWindowMenuData ? unitWindowMenuData->Required() : nullptr;
    if (!menu) return;
    menu->Open(false);
    // Looked up after Open(), since the window may not exist earlier.
    auto* window = UI::i->object().GetBelow<UIUnitWindow>();
    const bool isInDeck = workingDeck && workingUnit->IsTouring(*workingDeck);
    if (window) window->Initialize(workingUnit->SID(), isInDeck ? workingDeck : nullptr);
}
