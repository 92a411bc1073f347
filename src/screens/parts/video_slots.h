// Slots that open for good once the player has watched a video for them: at the altar, in the line-up, for what heroes
// wear.
#pragma once

#include "engine/callback.h"
#include "engine/scene_object.h"

#include <string>

// How many heroes the altar takes apart at once. Like all that a video opens for good, both this device and the
// player's save know it, and each learns from the other: the save takes it to his other devices.
struct AltarPlaces {
    static int Count();
    static void Add();
};

// On a slot that is closed until the player has watched a video for it, once and for all.
class LockChange : public Behaviour {
    CLASS(LockChange, Behaviour)
    FIELDS_OF(Super, key, Lock, Unlock)
    HANDLERS(OnClick_RosterUnlock, OnClick_ItemUnlock, OnClick_ResolveUnlock)

    std::string key;               // the preference and the account's value that tell it is open
    Ref<SceneObject> Lock, Unlock; // shown while it is closed, open

    bool IsUnlock() const;
    void Open(); // without a video, for who has something there already
    void Refresh();
    void OnStart() override { Refresh(); }

    void OnClick_RosterUnlock();
    void OnClick_ItemUnlock() { UnlockItem({}); }
    void UnlockItem(Callback<void()> whenOpen);
    // One hero more can be taken apart at the altar at once.
    void OnClick_ResolveUnlock();

private:
    void Ask(const char* placement, const char* title, bool isAltar = false, Callback<void()> whenOpen = {});
};
