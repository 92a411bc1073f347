// Lets the player place structures of one category, such as turrets. Combines the slots of a deck with a list of all
// these structures. The player taps a structure and then a slot, or a slot and then a structure.
//
//   UnitSlotList<UICoreIcon, UIFortressWindow_List_UICoreDetail> cores;
//   cores.Build(UnitFactionName::Player, UnitCategoryName::Core, coreDeckSlot, coreListGrid);
//
// All changes are requests on the event bus. The screen calls Refresh() when they have been made.
#pragma once

#include "engine/widgets/scroll_view.h"
#include "events/events.h"
#include "screens/parts/deal.h"
#include "screens/parts/icon_list.h"
#include "screens/units/deck_slot_icons.h"
#include "units/unit_extension.h"
#include "units/unit_table.h"

#include <vector>

template <class Icon, class Row>
class UnitSlotList {
public:
    void Build(UnitFactionName newFaction, UnitCategoryName newCategory, const std::vector<Ref<SceneObject>>& deckSlot,
               Grid* listGrid, int deckIndex = 0)
    {
        faction = newFaction;
        category = newCategory;
        slots.Build(deckSlot);
        list.Build(listGrid, UnitTable::i->FindInstances([&](const Unit& unit) {
            return unit.attribute.faction() == faction && unit.attribute.category() == category;
        }));
        ChangeDeckIndex(deckIndex);
    }
    // Shows another deck of the same faction and category.
    void ChangeDeckIndex(int deckIndex)
    {
        deck = DeckExtension::ToDeck(ContextName::Scenario, faction, category, deckIndex);
        Deselect();
        Refresh();
    }

    void Refresh()
    {
        list.Refresh();
        if (deck) slots.Show(*deck);
    }

    int SlotOf(const SceneObject* object) const { return slots.SlotOf(object); }
    const Unit* UnitAt(int index) const { return deck ? deck->slot[index] : nullptr; }
    float BattleScore() const { return deck ? DeckExtension::ToBattleScore(*deck) : 0; }

    // --- handlers that the screen calls when something is tapped

    void OnClick_Deck_Slot(int index)
    {
        if (const Ref<Unit> selected = selectedUnit) return Include(*selected, index);
        if (const Unit* unit = UnitAt(index)) return ScrollTo(*unit);
        const bool wasSelected = selectedSlot == index;
        Deselect();
        if (wasSelected) return;
        selectedSlot = index;
        slots.Highlight(index);
    }
    void OnClick_Deck_Slot_UnsetButton(int index)
    {
        Deselect();
        if (deck) DeckExtension::RequestExclude(*deck, index);
    }
    void OnClick_List_UnitIcon_SetButton(Unit& unit)
    {
        if (selectedSlot >= 0) return Include(unit, selectedSlot);
        Deselect();
        const int free = deck && deck->slot.IndexOf(unit) < 0 ? slots.OnlyFreeSlot(*deck) : -1;
        if (free >= 0) return Include(unit, free);
        selectedUnit = &unit;
        slots.HighlightAll();
    }
    void OnClick_List_UnitIcon_FrameButton(Unit& unit)
    {
        const int index = selectedSlot;
        Deselect();
        if (index >= 0) Include(unit, index);
    }
    void OnClick_List_UnitIcon_LevelUpButton(Unit& unit)
    {
        Deselect();
        if (RequireDeal(UnitExtension::ToUnitLevelRequirements(unit))) Events::UnitLevelUpRequest.Ask(&unit, 1);
    }
    void OnClick_List_UnitIcon_UpgradeButton(Unit& unit)
    {
        Deselect();
        Events::UnitUpgradeRequest.Ask(&unit, 1);
    }

private:
    void Deselect()
    {
        selectedSlot = -1;
        selectedUnit = nullptr;
        slots.ClearHighlights();
    }
    void Include(Unit& unit, int index)
    {
        Deselect();
        DeckExtension::RequestInclude(deck, index, unit);
    }
    void ScrollTo(const Unit& unit)
    {
        const auto* row = list.Find(unit.SID());
        auto* view = row ? row->object().template GetAbove<ScrollView>() : nullptr;
        if (view) view->Scroll({0, view->object().WorldPosition().y - row->object().WorldPosition().y});
    }

    UnitFactionName faction = UnitFactionName::None;
    UnitCategoryName category = UnitCategoryName::None;
    Ref<Deck> deck;
    DeckSlotIcons<Icon> slots;
    IconList<Row> list;
    // The player can select either a slot or a unit, never both.
    int selectedSlot = -1;
    Ref<Unit> selectedUnit;
};
