#include "screens/units/ui_deck_window.h"

#include "account/account.h"
#include "common/platform_services.h"
#include "common/translation.h"
#include "core/format.h"
#include "data/events.h"
#include "figures/figure.h"
#include "platform/animator.h"
#include "platform/box_collider.h"
#include "platform/log.h"
#include "screens/units/ui_unit_window.h"
#include "stages/context.h"
#include "stages/deck.h"
#include "stages/stage.h"
#include "ui/menu.h"
#include "ui/ui.h"
#include "units/unit.h"

#include <algorithm>

DEFINE_CLASS(UIDeckWindow)
DEFINE_CLASS(UIDeckWindow_Slot_UIUnitIcon)

// Which of the objects is the tapped button's; -1 when none is.
static int TappedIndex(const std::vector<Ref<SceneObject>>& objects)
{
    for (int i = 0; i < static_cast<int>(objects.size()); ++i)
        if (Button::current && objects[i] == &Button::current->object()) return i;
    return -1;
}

void UIDeckWindow::OnStartSubRoutine()
{
    ListenToRoster();
    ListenToDecks();
    ListenToSelection();
}

void UIDeckWindow::OnEnableSubRoutine()
{
    StartRoutine(Figure::Clear());
    workingContext = ContextExtension::ToContext(ContextName::Scenario);
    workingDeck = workingContext
                      ? DeckExtension::ToDeck(workingContext->deckModel(), UnitFactionName::Player,
                                              UnitCategoryName::Combatant, Account::i->scenarioCombatantDeckIndex())
                      : nullptr;
    ResetWorkingData();
    RefreshDeck();
    ShakeSlots(false);
    BuildRoster();
    if (unitQuickMenu) unitQuickMenu->SetActive(false);
}

// The heroes go back to their places by the fire.
void UIDeckWindow::OnDisableSubRoutine()
{
    if (workingDeck && Stage::current() && !Stage::current()->isConcluded())
        UI::i->StartRoutine(StageExtension::Initialize(workingDeck, 0));
}

// --- the line-up

void UIDeckWindow::ListenToDecks()
{
    const auto isInDeck = [this](const Unit& unit) { return workingDeck && workingDeck->slot.IndexOf(unit) >= 0; };
    const auto refresh = [this](const Unit&) { RefreshDeck(); };
    ListenFor(Events::UnitLevelUpDone, isInDeck, refresh);
    ListenFor(Events::UnitUpgradeDone, isInDeck, refresh);
    const auto isOwn = [this](const Deck& deck) { return isOwnDeck(&deck); };
    ListenFor(Events::DeckFocusDone, isOwn, [this](const Deck&) { RefreshFocusedDeck(); });
    ListenFor(Events::DeckIncludeUnitDone, isOwn, [this](const Deck&) { RefreshUnitIncludingDeck(); });
    ListenFor(Events::DeckExcludeUnitDone, isOwn, [this](const Deck&) { RefreshUnitExcludingDeck(); });
}

bool UIDeckWindow::isOwnDeck(const Deck* deck) const
{
    return deck && workingContext && deck->context() == workingContext->deckModel() &&
           deck->category() == UnitCategoryName::Combatant;
}

void UIDeckWindow::RefreshDeck()
{
    if (!workingDeck) return;
    for (int i = 0; i < static_cast<int>(deckSelectButton.size()); ++i)
        if (auto* button = deckSelectButton[i] ? deckSelectButton[i]->Get<Button>() : nullptr)
            button->SetNormalSprite(i == workingDeck->idx() ? SPRITE_FORMAT_DECK_SELECT_BUTTON_ON
                                                            : SPRITE_FORMAT_DECK_SELECT_BUTTON_OFF);
    for (int i = 0; i < static_cast<int>(deckSlot.size()); ++i) RefreshDeckSlot(i);
    RefreshDeckPower();
}

void UIDeckWindow::RefreshDeckSlot(int index)
{
    if (index < 0 || index >= static_cast<int>(deckSlot.size()) || !deckSlot[index]) return;
    SceneObject& slot = *deckSlot[index];
    const auto entries = slot.GetAllBelow<UIDeckWindow_Slot_UIUnitIcon>(true);
    UIDeckWindow_Slot_UIUnitIcon* entry = entries.empty() ? nullptr : entries.front();
    if (!entry)
        if (auto* icon = UIUnitIcon::Create(slot)) entry = &icon->object().Add<UIDeckWindow_Slot_UIUnitIcon>();
    const Unit* unit = workingDeck->slot[index];
    if (entry && unit)
        entry->Initialize(unit->SID());
    else if (entry)
        entry->icon()->Deinitialize();
}

void UIDeckWindow::RefreshDeckPower()
{
    const float score = DeckExtension::ToBattleScore(*workingDeck);
    if (deckPowerLabel) deckPowerLabel->text = ToText(score, "N0");
    if (deckEmptyWarning) deckEmptyWarning->SetActive(workingDeck->isEmpty());
    PlatformServices::SendRankRecord("Power", static_cast<int>(score));
}

void UIDeckWindow::RefreshFocusedDeck()
{
    workingDeck = Trigger::i->blackboard.focusingDeck;
    ResetWorkingData();
    RefreshDeck();
    RefreshRoster();
}

void UIDeckWindow::RefreshUnitIncludingDeck()
{
    RefreshDeckSlot(Trigger::i->blackboard.unitIncludingDeckSlotIndex);
    RefreshDeckPower();
    ShakeSlots(false);
    ResetWorkingData();
    ShowSelection();
    RefreshRoster();
}

void UIDeckWindow::RefreshUnitExcludingDeck()
{
    RefreshDeckSlot(Trigger::i->blackboard.unitExcludingDeckSlotIndex);
    RefreshDeckPower();
    RefreshRoster();
}

void UIDeckWindow::ShakeSlots(bool value)
{
    for (int i = 0; i < static_cast<int>(deckSlot.size()); ++i) ShakeSlot(i, value);
}

void UIDeckWindow::ShakeSlot(int index, bool value)
{
    if (!deckSlot[index]) return;
    if (auto* animator = deckSlot[index]->Get<Animator>()) animator->Play(value ? "Shake" : "Idle");
    if (SceneObject* light = deckSlot[index]->Child("Light")) light->SetActive(value);
}

void UIDeckWindow::OnClick_DeckSelectButton()
{
    const int index = TappedIndex(deckSelectButton);
    Deck* deck = workingContext ? DeckExtension::ToDeck(workingContext->deckModel(), UnitFactionName::Player,
                                                        UnitCategoryName::Combatant, index)
                                : nullptr;
    if (deck) {
        Events::DeckFocusRequest.Ask(deck);
    }
    OnClick_QuickMenu_CloseButton();
    ShakeSlots(false);
}

void UIDeckWindow::OnClick_EmptySlot()
{
    const int index = TappedIndex(deckSlot);
    if (index < 0 || !workingDeck) return;
    if (workingUnit) return DeckExtension::RequestInclude(workingDeck, index, *workingUnit);
    ShakeSlots(false);
    workingDeckSlotIndex = index == workingDeckSlotIndex ? -1 : index;
    if (workingDeckSlotIndex >= 0) ShakeSlot(index, true);
}

void UIDeckWindow::OnClick_DeckUnitIcon(Unit* unit)
{
    if (!unit || !workingDeck) return;
    if (workingUnit && !unitQuickMenu->isActive())
        return DeckExtension::RequestInclude(workingDeck, workingDeck->slot.IndexOf(*unit), *workingUnit);
    ShakeSlots(false);
    OpenUnitQuickMenu(*unit);
}

void UIDeckWindow::OnClick_RosterUnitIcon(Unit* unit)
{
    if (!unit || !workingDeck) return;
    if (workingDeckSlotIndex < 0)
        OpenUnitQuickMenu(*unit);
    else if (!unit->IsTouring(*workingDeck))
        DeckExtension::RequestInclude(workingDeck, workingDeckSlotIndex, *unit);
}

void UIDeckWindow_Slot_UIUnitIcon::Initialize(const std::string& SID)
{
    static constexpr int slotDepth = 346;
    icon()->SetDepth(slotDepth);
    icon()->Initialize(SID);
    icon()->HideMarks();
}

void UIDeckWindow_Slot_UIUnitIcon::SetSelect(bool value)
{
    icon()->SetSelect(value);
}

void UIDeckWindow_Slot_UIUnitIcon::OnClick()
{
    if (auto* window = object().GetAbove<UIDeckWindow>()) window->OnClick_DeckUnitIcon(icon()->unit);
}

// --- the chosen unit and its menu

void UIDeckWindow::ListenToSelection()
{
    const auto isChosen = [this](const Unit& unit) {
        return unitQuickMenu && unitQuickMenu->isActive() && workingUnit == &unit;
    };
    const auto refresh = [this](const Unit&) {
        if (auto* icon = unitQuickMenu->GetBelow<UIUnitIcon>()) {
            icon->Refresh();
            icon->HideMarks();
        }
    };
    ListenFor(Events::UnitLevelUpDone, isChosen, refresh);
    ListenFor(Events::UnitUpgradeDone, isChosen, refresh);
}

void UIDeckWindow::ResetWorkingData()
{
    workingDeckSlotIndex = -1;
    workingUnit = nullptr;
}

void UIDeckWindow::ShowSelection()
{
    const auto isChosen = [this](const UIUnitIcon* icon) {
        return workingUnit && icon && icon->SID == workingUnit->SID();
    };
    for (const Ref<SceneObject>& slot : deckSlot)
        if (auto* entry = slot ? slot->GetBelow<UIDeckWindow_Slot_UIUnitIcon>() : nullptr)
            entry->SetSelect(isChosen(entry->icon()));
    for (auto* entry : roster.All()) entry->icon()->SetSelect(isChosen(entry->icon()));
}

void UIDeckWindow::OpenUnitQuickMenu(Unit& unit)
{
    ShakeSlots(false);
    workingUnit = &unit;
    ShowSelection();
    unitQuickMenu->SetActive(true);
    auto* icon = unitQuickMenu->GetBelow<UIUnitIcon>();
    if (SceneObject* frame = unitQuickMenu->Child("Frame/Unit Frame"); frame && !icon)
        if ((icon = UIUnitIcon::Create(*frame)))
            if (auto* box = icon->object().Get<BoxCollider>()) box->SetEnabled(false); // it only shows
    if (icon) {
        icon->Initialize(unit.SID());
        icon->HideMarks();
    }
    const bool isInDeck = workingDeck && unit.IsTouring(*workingDeck);
    unitSetButton_SET->object().SetActive(!isInDeck);
    unitSetButton_UNSET->object().SetActive(isInDeck);
    if (unitSetButton_OCCUPIED) unitSetButton_OCCUPIED->object().SetActive(false);
    if (unit.isNew()) Events::UnitReadRequest.Ask(&unit);
}

void UIDeckWindow::OnClick_QuickMenu_SetButton()
{
    ShakeSlots(true);
    unitQuickMenu->SetActive(false);
}

void UIDeckWindow::OnClick_QuickMenu_UnsetButton()
{
    if (workingUnit && workingDeck)
        DeckExtension::RequestExclude(*workingDeck, workingDeck->slot.IndexOf(*workingUnit));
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
    auto* window = UI::i->object().GetBelow<UIUnitWindow>();
    const bool isInDeck = workingDeck && workingUnit->IsTouring(*workingDeck);
    if (window) window->Initialize(workingUnit->SID(), isInDeck ? workingDeck : nullptr);
}
