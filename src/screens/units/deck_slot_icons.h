// The places of a line-up: what stands in each, and which of them wait for somebody.
//
//   UnitPlaces<UIUnitIcon> places;
//   places.Build(deckSlot);
//   places.Show(*deck);
//   places.Invite();      // a tap on one of them is wanted
#pragma once

#include "engine/animator.h"
#include "engine/scene_object.h"
#include "screens/parts/video_slots.h"
#include "stages/deck.h"
#include "ui/ui_notice.h"
#include "units/unit.h"

#include <algorithm>
#include <vector>

template <class Icon>
class UnitPlaces {
public:
    // The objects are the places in the line-up's order, each with the states "Shake" and "Idle". They get their icons
    // once, however often they are built.
    void Build(const std::vector<Ref<SceneObject>>& places)
    {
        objects = places;
        if (icons.empty())
            for (const Ref<SceneObject>& place : objects) icons.emplace_back(place ? Icon::Create(*place) : nullptr);
    }
    void Show(const Deck& deck)
    {
        for (int i = 0; i < std::ssize(icons); ++i) {
            if (!icons[i]) continue;
            if (const Unit* unit = deck.slot[i]) {
                icons[i]->Initialize(unit->SID());
                icons[i]->HideMarks();
                if (auto* closed = objects[i]->template GetBelow<LockChange>()) closed->Open();
            } else {
                icons[i]->Deinitialize();
            }
        }
    }
    const std::vector<Ref<Icon>>& Icons() const { return icons; }

    // The place in which an object lies; -1 for none.
    int PlaceOf(const SceneObject* object) const
    {
        for (; object; object = object->Parent())
            if (const auto found = std::ranges::find(objects, object, &Ref<SceneObject>::Get); found != objects.end())
                return static_cast<int>(found - objects.begin());
        return -1;
    }

    // The only one that is free, but for those that a video has yet to open; -1 when there are others, or none.
    int OnlyFreeOf(const Deck& deck) const
    {
        int free = -1;
        for (int i = 0; i < std::ssize(objects); ++i)
            if (objects[i] && !deck.slot[i] && !objects[i]->template GetBelow<LockChange>()) {
                if (free >= 0) return -1;
                free = i;
            }
        return free;
    }

    // One place waits for somebody, or all of them do, also those that are taken, and a notice says so; none does after
    // Rest().
    void Invite(int index) { Shake(index, true); }
    void Invite()
    {
        for (int i = 0; i < std::ssize(objects); ++i) Shake(i, true);
        UIDefaultNotice::Play({"Common_TapPlace"});
    }
    void Rest()
    {
        for (int i = 0; i < std::ssize(objects); ++i) Shake(i, false);
    }

private:
    void Shake(int index, bool value)
    {
        if (!objects[index]) return;
        if (auto* animator = objects[index]->template Get<Animator>()) animator->Play(value ? "Shake" : "Idle");
        if (SceneObject* light = objects[index]->Child("Light")) light->SetActive(value);
    }

    std::vector<Ref<SceneObject>> objects;
    std::vector<Ref<Icon>> icons;
};
