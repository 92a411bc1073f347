// A line-up beside the list of all that can stand in it, for buildings of one kind. To place one, choose it and then
// its place, or the place and then the building: never both are chosen at once.
//
//   UnitSlotList<UICoreIcon, UIFortressWindow_List_UICoreDetail> cores;
//   cores.Build(UnitCategoryName::Core, coreDeckSlot, coreListGrid);
//
// It only asks, by events of the bus; its screen refreshes it on the answers.
#pragma once

#include "data/events.h"
#include "data/trigger.h"
#include "platform/animator.h"
#include "platform/widgets/scroll_view.h"
#include "screens/parts/icon_list.h"
#include "stages/deck.h"
#include "units/unit.h"
#include "units/unit_table.h"

#include <vector>

template <class Icon, class Row>
class UnitSlotList {
public:
    void Build(UnitCategoryName category, const std::vector<Ref<SceneObject>>& deckSlot, Grid* listGrid)
    {
        places = deckSlot;
        deck = DeckExtension::ToDeck(ContextName::Scenario, UnitFactionName::Player, category, 0);
        list.Build(listGrid, UnitTable::i->FindInstances([category](const Unit& unit) {
            return unit.attribute.faction() == UnitFactionName::Player && unit.attribute.category() == category;
        }));
        if (icons.empty())
            for (const Ref<SceneObject>& place : places) icons.emplace_back(place ? Icon::Create(*place) : nullptr);
        Refresh();
    }

    void Refresh()
    {
        list.Refresh();
        for (int i = 0; deck && i < std::ssize(icons); ++i) {
            if (!icons[i]) continue;
            if (const Unit* unit = deck->slot[i])
                icons[i]->Initialize(unit->SID());
            else
                icons[i]->Deinitialize();
        }
    }

    // The place in which an object lies; -1 for none.
    int PlaceOf(const SceneObject* object) const
    {
        for (; object; object = object->Parent())
            if (const auto found = std::ranges::find(places, object, &Ref<SceneObject>::Get); found != places.end())
                return static_cast<int>(found - places.begin());
        return -1;
    }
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
        Shake(index, true);
    }
    void OnClick_Deck_Slot_UnsetButton(int index)
    {
        Deselect();
        if (deck) DeckExtension::RequestExclude(*deck, index);
    }
    void OnClick_List_SetButton(Unit& unit)
    {
        Deselect();
        selectedUnit = &unit;
        for (int i = 0; i < std::ssize(places); ++i) Shake(i, true);
    }
    void OnClick_List_FrameButton(Unit& unit)
    {
        const int index = selectedSlot;
        Deselect();
        if (index >= 0) Include(unit, index);
    }
    void OnClick_List_LevelUpButton(Unit& unit)
    {
        Deselect();
        Events::UnitLevelUpRequest.Ask(&unit, 1);
    }

private:
    void Deselect()
    {
        selectedSlot = -1;
        selectedUnit = nullptr;
        for (int i = 0; i < std::ssize(places); ++i) Shake(i, false);
    }
    void Shake(int index, bool value)
    {
        if (!places[index]) return;
        if (auto* animator = places[index]->template Get<Animator>()) animator->Play(value ? "Shake" : "Idle");
        if (SceneObject* light = places[index]->Child("Light")) light->SetActive(value);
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

    Ref<Deck> deck;
    std::vector<Ref<SceneObject>> places;
    std::vector<Ref<Icon>> icons;
    IconList<Row> list;
    int selectedSlot = -1;
    Ref<Unit> selectedUnit;
};
