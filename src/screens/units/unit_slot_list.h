// A line-up beside the list of all that can stand in it, for buildings of one kind. To place one, choose it and then
// its place, or the place and then the building: never both are chosen at once.
//
//   UnitSlotList<UICoreIcon, UIFortressWindow_List_UICoreDetail> cores;
//   cores.Build(UnitFactionName::Player, UnitCategoryName::Core, coreDeckSlot, coreListGrid);
//
// It only asks, by events of the bus; its screen refreshes it on the answers.
#pragma once

#include "engine/widgets/scroll_view.h"
#include "events/events.h"
#include "screens/parts/deal.h"
#include "screens/parts/icon_list.h"
#include "screens/units/unit_places.h"
#include "units/unit_extension.h"
#include "units/unit_table.h"

#include <vector>

template <class Icon, class Row>
class UnitSlotList {
public:
    void Build(UnitFactionName side, UnitCategoryName kind, const std::vector<Ref<SceneObject>>& deckSlot,
               Grid* listGrid, int deckIndex = 0)
    {
        faction = side;
        category = kind;
        places.Build(deckSlot);
        list.Build(listGrid, UnitTable::i->FindInstances([&](const Unit& unit) {
            return unit.attribute.faction() == faction && unit.attribute.category() == category;
        }));
        ChangeDeckIndex(deckIndex);
    }
    // Another of the side's line-ups for such units.
    void ChangeDeckIndex(int deckIndex)
    {
        deck = DeckExtension::ToDeck(ContextName::Scenario, faction, category, deckIndex);
        Deselect();
        Refresh();
    }

    void Refresh()
    {
        list.Refresh();
        if (deck) places.Show(*deck);
    }

    int PlaceOf(const SceneObject* object) const { return places.PlaceOf(object); }
    const Unit* UnitAt(int index) const { return deck ? deck->slot[index] : nullptr; }
    float BattleScore() const { return deck ? DeckExtension::ToBattleScore(*deck) : 0; }

    // --- what is tapped

    void OnClick_Deck_Slot(int index)
    {
        if (const Ref<Unit> chosen = selectedUnit) return Include(*chosen, index);
        if (const Unit* unit = UnitAt(index)) return Focus(*unit);
        const bool isChosenAgain = selectedSlot == index;
        Deselect();
        if (isChosenAgain) return;
        selectedSlot = index;
        places.Invite(index);
    }
    void OnClick_Deck_Slot_UnsetButton(int index)
    {
        Deselect();
        if (deck) DeckExtension::RequestExclude(*deck, index);
    }
    void OnClick_List_UnitIcon_SetButton(Unit& unit)
    {
        Deselect();
        const int free = deck && deck->slot.IndexOf(unit) < 0 ? places.OnlyFreeOf(*deck) : -1;
        if (free >= 0) return Include(unit, free);
        selectedUnit = &unit;
        places.Invite();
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
        places.Rest();
    }
    void Include(Unit& unit, int index)
    {
        Deselect();
        DeckExtension::RequestInclude(deck, index, unit);
    }
    // Scrolls to its row.
    void Focus(const Unit& unit)
    {
        const auto* row = list.Find(unit.SID());
        auto* view = row ? row->object().template GetAbove<ScrollView>() : nullptr;
        if (view) view->Scroll({0, view->object().WorldPosition().y - row->object().WorldPosition().y});
    }

    UnitFactionName faction = UnitFactionName::None;
    UnitCategoryName category = UnitCategoryName::None;
    Ref<Deck> deck;
    UnitPlaces<Icon> places;
    IconList<Row> list;
    int selectedSlot = -1;
    Ref<Unit> selectedUnit;
};
