/*
 * Offers an amount of one asset for watching a video, a limited number of times a day. Refresh()
 * shows what is left, Get() starts the video, and its callback takes one from the counter and adds
 * the amount.
 */
#include "screens/shop/free_currency.h"

#include "account/account.h"
#include "account/account_levels.h"
#include "account/asset.h"
#include "common/platform_services.h"
#include "common/translation.h"
#include "core/format.h"
#include "ui/ui_notice.h"

DEFINE_CLASS(FreeCurrency)

void FreeCurrency::OnStart()
{
    // The screen follows the counter, so the callback in Get() changes it without calling
    // Refresh().
    TimeController::GetIntDailyRefresh(counter).Subscribe({this, [this](int) { Refresh(); }});
}

std::int64_t FreeCurrency::Amount() const
{
    // Gold depends on the account's level, while other assets give the plain `amount`.
    return asset == Asset::gold ? ContentLevelTable::TradedGold(amount, Account::i->accountLevel()) : amount;
}

void FreeCurrency::Refresh()
{
    const int left = TimeController::GetIntDailyRefresh(counter).Value();
    if (button) button->SetEnabled(left > 0);
    if (description) description->text = Translation::Get(description->term, Amount());
    if (countText)
        countText->text = FormatText("{0}/{1}", left, TimeController::GetIntDailyRefreshDefaultValue(counter));
}

void FreeCurrency::Get()
{
    if (TimeController::GetIntDailyRefresh(counter).Value() <= 0) return;
    // The callback belongs to the account, because this screen may be closed before the video ends.
    PlatformServices::ShowVideo(
        {.placement = placement,
         .onWatched = {Account::i, [counter = counter, asset = asset, amount = Amount(), notice = notice] {
                           // Amount() was worked out before the video, so a level gained meanwhile
                           // doesn't change it.
                           auto& left = TimeController::GetIntDailyRefresh(counter);
                           Asset* given = AssetExtension::ToAssetEntity(asset);
                           // Checked again, because the counter may have reached 0 while the video
                           // ran.
                           if (!given || left.Value() <= 0) return;
                           left.Set(left.Value() - 1);
                           given->Add(amount);
                           UIDefaultNotice::Play({Translation::Get(notice, amount)});
                       }}});
}
