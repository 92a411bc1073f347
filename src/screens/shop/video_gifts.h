// Small things that a watched film brings: gems and gold a few times a day, and slots that open for good.
#pragma once

#include "common/time_controller.h"
#include "platform/operation.h"
#include "platform/widgets/button.h"
#include "platform/widgets/label.h"

#include <string>

// A button that gives money for a film, a few times a day. A film that isn't watched to its end spends none of them.
class FreeCurrency : public Behaviour {
    CLASS(FreeCurrency, Behaviour)
    FIELDS_OF(Super, button, countText, offer, lock, counter, asset, amount, placement, notice, opensAfter)
    HANDLERS(Get)

    Ref<Button> button;
    Ref<Label> countText; // "3/5"
    TimeCtrlKey counter = TimeCtrlKey::None;
    std::string asset;
    int amount = 0;
    std::string placement, notice; // of the film; the term that tells what he got
    int opensAfter = 0;            // this night: earlier it would be worth more than many nights
    Ref<SceneObject> lock, offer;  // shown until then, and from then on

    bool isOpen() const;
    void Get();
    void OnStart() override;
    void OnEnable() override { Refresh(); }

private:
    void Refresh();
};

// How many heroes the altar takes apart at once. Like all that a film opens for good, both this device and the player's
// save know it, and each learns from the other: the save takes it to his other devices.
struct AltarPlaces {
    static int Count();
    static void Add();
};

// On a slot that is closed until the player has watched a film for it, once and for all.
class LockChange : public Behaviour {
    CLASS(LockChange, Behaviour)
    FIELDS_OF(Super, key, Lock, Unlock)
    HANDLERS(OnClick_RosterUnlock, OnClick_ItemUnlock, OnClick_ResolveUnlock)

    std::string key;               // the preference and the account's value that tell it is open
    Ref<SceneObject> Lock, Unlock; // shown while it is closed, open

    bool IsUnlock() const;
    void Open(); // without a film, for who has something there already
    void Refresh();
    void OnStart() override { Refresh(); }

    void OnClick_RosterUnlock();
    void OnClick_ItemUnlock() { UnlockItem({}); }
    void UnlockItem(Operation<void()> whenOpen);
    // One hero more can be taken apart at the altar at once.
    void OnClick_ResolveUnlock();

private:
    void Ask(const char* placement, const char* title, bool isAltar = false, Operation<void()> whenOpen = {});
};
