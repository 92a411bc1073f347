/*
 * Grants rewards once a video has been watched: an asset, limited by a daily counter, or a slot
 * that stays open. The rewards run as callbacks tied to the account, so they carry copies of what
 * they need and check the state again when they run. Unlocks and the number of altar places are
 * stored twice, in the device's preferences or game manager and in the account's data; reading
 * them through Refresh() or Count() brings both stores into line.
 */
#include "screens/shop/video_gifts.h"

#include "account/account.h"
#include "account/asset.h"
#include "common/platform_services.h"
#include "common/this_game_manager.h"
#include "common/translation.h"
#include "core/format.h"
#include "platform/preferences.h"
#include "ui/ui.h"
#include "ui/ui_default_confirm.h"
#include "ui/ui_notice.h"

#include <algorithm>

DEFINE_CLASS(FreeCurrency)
DEFINE_CLASS(LockChange)

void FreeCurrency::OnStart()
{
    // The video's callback changes only the counter. This subscription then updates the button and
    // the text.
    TimeController::GetIntDailyRefresh(counter).Subscribe({this, [this](int) { Refresh(); }});
}

bool FreeCurrency::isOpen() const
{
    // With `opensAfter` at 10, stage index 9 is too early and 10 is enough. Above Normal quality,
    // the index doesn't matter.
    return Account::i->GetScenarioMaxStageQuality() > StageQuality::Normal ||
           Account::i->GetScenarioMaxStageIndex() >= opensAfter;
}

void FreeCurrency::Refresh()
{
    const int left = TimeController::GetIntDailyRefresh(counter).Value();
    if (button) button->SetEnabled(left > 0);
    if (lock) lock->SetActive(!isOpen());
    if (offer) offer->SetActive(isOpen());
    if (countText)
        countText->text = FormatText("{0}/{1}", left, TimeController::GetIntDailyRefreshDefaultValue(counter));
}

void FreeCurrency::Get()
{
    if (TimeController::GetIntDailyRefresh(counter).Value() <= 0) return;
    if (!isOpen()) return UIDefaultNotice::Play({Translation::Get("Menu_LockedUntil", opensAfter)});
    // The player gets it also when this screen is gone by then.
    PlatformServices::ShowVideo(
        {.placement = placement,
         .onWatched = {Account::i, [counter = counter, asset = asset, amount = amount, notice = notice] {
                           // Reads the counter again, because it may have changed since the tap.
                           // An unknown asset returns before Set(), so it costs no attempt.
                           auto& left = TimeController::GetIntDailyRefresh(counter);
                           Asset* given = AssetExtension::ToAssetEntity(asset);
                           if (!given || left.Value() <= 0) return;
                           left.Set(left.Value() - 1);
                           given->Add(amount);
                           UIDefaultNotice::Play({Translation::Get(notice)});
                       }}});
}

static constexpr const char* altarPlacesKey = "ALTAR_PLACES"; // in the account's intData

static void SetAltarPlaces(int count)
{
    ThisGameManager::SetCurrAlterNum(count);
    Account::i->intData.Set(altarPlacesKey, count);
}

int AltarPlaces::Count()
{
    // The larger number wins and is written to both stores: 3 on the device and 5 in the account
    // make 5 in both.
    const int count = std::max(ThisGameManager::currAlterNum(), Account::i->intData.Get(altarPlacesKey));
    SetAltarPlaces(count);
    return count;
}

void AltarPlaces::Add()
{
    static constexpr int most = 8;
    SetAltarPlaces(std::min(Count() + 1, most));
}

static bool IsOpenForGood(const std::string& key)
{
    return Preferences::Has(key) || Account::i->boolData.Get(key);
}

static void OpenForGood(const std::string& key)
{
    // IsOpenForGood() only tests whether the key exists, so this text is never compared.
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
    // Either store is enough to count as open. Writing again fills in the one that didn't know
    // yet.
    if (IsUnlock()) OpenForGood(key);
    if (Lock) Lock->SetActive(!IsUnlock());
    if (Unlock) Unlock->SetActive(IsUnlock());
}

void LockChange::OnClick_RosterUnlock()
{
    Ask("RosterUnlock", "观看视频可永久解锁阵容栏");
}

void LockChange::UnlockItem(Operation<void()> whenOpen)
{
    Ask("ItemUnlock", "观看视频可永久解锁首饰装备栏", false, std::move(whenOpen));
}

void LockChange::OnClick_ResolveUnlock()
{
    Ask("ResolveUnlock", "观看视频可永久解锁当前栏位", true);
}

void LockChange::Ask(const char* placement, const char* title, bool isAltar, Operation<void()> whenOpen)
{
    const auto unlock = [slot = Ref<LockChange>(this), key = key, isAltar, whenOpen = std::move(whenOpen)] {
        // Must come before OpenForGood(): the place is added only while the key is still closed,
        // so a second video for the same slot adds none.
        if (isAltar && !IsOpenForGood(key)) AltarPlaces::Add();
        OpenForGood(key);
        if (slot) slot->Refresh();
        if (whenOpen) whenOpen();
    };
    UI::Open<UIDefaultConfirm>("Confirms")
        ->Initialize(Translation::Get("Unlock_Title"), Translation::Get(title),
                     {Account::i, [placement, unlock] {
                          PlatformServices::ShowVideo({.placement = placement, .onWatched = {Account::i, unlock}});
                      }});
}
