// Slots that the player unlocks permanently by watching a video: in the altar, in the deck and for equipment. Unlocked
// slots are stored both on the device and in the account's save. A slot that is stored in only one of the two places is
// copied to the other, so that the slots follow the save to other devices.
#pragma once

#include "engine/callback.h"
#include "engine/scene_object.h"

#include <string>

// The number of heroes that the altar can salvage at once.
struct SalvageSlots {
    static int Count();
    static void Add();
};

// Locks a slot until the player has watched a video for it.
class LockChange : public Behaviour {
    CLASS(LockChange, Behaviour)
    FIELDS_OF(Super, key, Lock, Unlock)
    HANDLERS(OnClick_RosterUnlock, OnClick_ItemUnlock, OnClick_ResolveUnlock)

    std::string key;         // the slot's name in the preferences and in the account's save
    Ref<SceneObject> Lock;   // visible while the slot is locked
    Ref<SceneObject> Unlock; // visible once the slot is unlocked

    bool IsUnlock() const;
    void Open(); // unlocks the slot without a video, because it is already in use
    void Refresh();
    void OnStart() override { Refresh(); }

    void OnClick_RosterUnlock();
    void OnClick_ItemUnlock() { UnlockItem({}); }
    void UnlockItem(Callback<void()> whenOpen); // `whenOpen` runs once a video has unlocked the slot
    // For slots of the altar: the video unlocks the slot and raises SalvageSlots::Count().
    void OnClick_ResolveUnlock();

private:
    void Ask(const char* placement, const char* title, bool isAltar = false, Callback<void()> whenOpen = {});
};
