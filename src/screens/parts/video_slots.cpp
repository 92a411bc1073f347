/*
 * Keeps the unlocked slots and the altar's slot count in two places each, and writes both at every
 * change. Reading accepts either place, and Count() and Refresh() then bring the two into line.
 * The click handlers go through Ask(), which puts the question, shows the video and unlocks the
 * slot once it has been watched.
 */
#include "screens/parts/video_slots.h"

#include "account/account.h"
#include "common/platform_services.h"
#include "common/this_game_manager.h"
#include "common/translation.h"
#include "engine/preferences.h"
#include "ui/ui_default_confirm.h"

#include <algorithm>

DEFINE_CLASS(LockChange)

// --- slots of the altar

static constexpr const char* salvageSlotsKey = "ALTAR_PLACES"; // in Account::intData

static void SetSalvageSlots(int count)
{
    ThisGameManager::SetCurrAlterNum(count);
    Account::i->intData.Set(salvageSlotsKey, count);
}

int SalvageSlots::Count()
{
    // The larger count wins and is written back: with 3 in one place and 5 in the other, both
    // become 5.
    const int count = std::max(ThisGameManager::currAlterNum(), Account::i->intData.Get(salvageSlotsKey));
    SetSalvageSlots(count);
    return count;
}

void SalvageSlots::Add()
{
    static constexpr int most = 8;
    SetSalvageSlots(std::min(Count() + 1, most));
}

// --- locked slots

static bool IsOpenForGood(const std::string& key)
{
    return Preferences::Has(key) || Account::i->boolData.Get(key);
}

static void OpenForGood(const std::string& key)
{
    // IsOpenForGood() checks only whether the key exists, not its text.
    Preferences::SetText(key, "Unlock");
    Account::i->boolData.Set(key, true);
}

bool LockChange::IsUnlock() const
{
    return IsOpenForGood(key);
}

void LockChange::Open()
{
    OpenForGood(key);
    Refresh();
}

void LockChange::Refresh()
{
    if (IsUnlock()) OpenForGood(key);
    if (Lock) Lock->SetActive(!IsUnlock());
    if (Unlock) Unlock->SetActive(IsUnlock());
}

void LockChange::OnClick_RosterUnlock()
{
    Ask("RosterUnlock", "观看视频可永久解锁阵容栏");
}

void LockChange::UnlockItem(Callback<void()> whenOpen)
{
    Ask("ItemUnlock", "观看视频可永久解锁首饰装备栏", false, std::move(whenOpen));
}

void LockChange::OnClick_ResolveUnlock()
{
    Ask("ResolveUnlock", "观看视频可永久解锁当前栏位", true);
}

void LockChange::Ask(const char* placement, const char* title, bool isAltar, Callback<void()> whenOpen)
{
    // The slot may be gone when the video ends, so the key is copied and `slot` is checked before
    // use. The unlocking is stored either way.
    const auto unlock = [slot = Ref<LockChange>(this), key = key, isAltar, whenOpen = std::move(whenOpen)] {
        // Has to come before OpenForGood(), after which the slot counts as open. The check keeps a
        // slot that is already open from raising the count again.
        if (isAltar && !IsOpenForGood(key)) SalvageSlots::Add();
        OpenForGood(key);
        if (slot) slot->Refresh();
        if (whenOpen) whenOpen();
    };
    UIDefaultConfirm::Ask(Translation::Get("Unlock_Title"), Translation::Get(title),
                          {Account::i, [placement, unlock] {
                               PlatformServices::ShowVideo({.placement = placement, .onWatched = {Account::i, unlock}});
                           }});
}
