// The slots of a deck in a window: each shows its unit, and can be highlighted to invite a tap.
//
//   DeckSlotIcons<UIUnitIcon> slots;
//   slots.Build(deckSlot);
//   slots.Show(*deck);
//   slots.HighlightAll();
#pragma once

#include "engine/animator.h"
#include "engine/scene_object.h"
#include "screens/parts/video_slots.h"
#include "stages/deck.h"
#include "ui/ui.h"
#include "ui/ui_notice.h"
#include "units/unit.h"

#include <algorithm>
#include <vector>

template <class Icon>
class DeckSlotIcons {
public:
    // Takes one object for each slot, with the animator states "Shake" and "Idle". The first call creates an icon in
    // each object. Later calls must pass the same objects.
    void Build(const std::vector<Ref<SceneObject>>& slots)
    {
        objects = slots;
        if (icons.empty())
            for (const Ref<SceneObject>& slot : objects)
                icons.emplace_back(slot ? UI::AddInstance<Icon>(*slot) : nullptr);
    }
    void Show(const Deck& deck)
    {
        for (int i = 0; i < std::ssize(icons); ++i) {
            if (!icons[i]) continue;
            if (const Unit* unit = deck.slot[i]) {
                icons[i]->Initialize(unit->SID());
                icons[i]->HideMarks();
                if (auto* lock = objects[i]->template GetBelow<LockChange>()) lock->Open();
            } else {
                icons[i]->Deinitialize();
            }
        }
    }
    const std::vector<Ref<Icon>>& Icons() const { return icons; }

    // Returns the index of the slot that is or contains this object, or -1.
    int SlotOf(const SceneObject* object) const
    {
        for (; object; object = object->Parent())
            if (const auto found = std::ranges::find(objects, object, &Ref<SceneObject>::Get); found != objects.end())
                return static_cast<int>(found - objects.begin());
        return -1;
    }

    // Returns the index of the deck's only free slot, or -1 if there are several or none. Slots that are locked until
    // the player watches a video don't count.
    int OnlyFreeSlot(const Deck& deck) const
    {
        int free = -1;
        for (int i = 0; i < std::ssize(objects); ++i)
            if (objects[i] && !deck.slot[i] && !objects[i]->template GetBelow<LockChange>()) {
                if (free >= 0) return -1;
                free = i;
            }
        return free;
    }

    void Highlight(int index) { SetHighlight(index, true); }
    // Highlights all slots, even those with a unit, and plays a notice that asks for a tap.
    void HighlightAll()
    {
        for (int i = 0; i < std::ssize(objects); ++i) SetHighlight(i, true);
        UIDefaultNotice::Play({"Common_TapPlace"});
    }
    void ClearHighlights()
    {
        for (int i = 0; i < std::ssize(objects); ++i) SetHighlight(i, false);
    }

private:
    void SetHighlight(int index, bool value)
    {
        if (!objects[index]) return;
        if (auto* animator = objects[index]->template Get<Animator>()) animator->Play(value ? "Shake" : "Idle");
        if (SceneObject* light = objects[index]->Child("Light")) light->SetActive(value);
    }

    std::vector<Ref<SceneObject>> objects;
    std::vector<Ref<Icon>> icons;
};
