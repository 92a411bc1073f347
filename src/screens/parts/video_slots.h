// Slots that the player unlocks permanently by watching a video: in the altar, in the deck and for equipment. Unlocked
// slots are stored both on the device and in the account's save. If only one of them knows a slot, it is copied to the
// other: that way, the slots follow the save to other devices.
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
    void Open(); // unlocks the slot without a video. For slots that are already in use.
    void Refresh();
    void OnStart() override { Refresh(); }

    void OnClick_RosterUnlock();
    void OnClick_ItemUnlock() { UnlockItem({}); }
    void UnlockItem(Callback<void()> whenOpen); // `whenOpen` runs after the video, when the slot is unlocked
    // Also raises the number of heroes that the altar can salvage at once.
    void OnClick_ResolveUnlock();

private:
    void Ask(const char* placement, const char* title, bool isAltar = false, Callback<void()> whenOpen = {});
};
