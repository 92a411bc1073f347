/*
 * Redeems the code that the player entered: finds its coupon, marks it as used, adds the asset and
 * reports success.
 */
#include "account/coupon.h"

#include "account/account.h"
#include "account/asset.h"
#include "common/translation.h"
#include "common/translation_key.h"
#include "events/events.h"
#include "ui/ui_notice.h"

DEFINE_CLASS(CouponTable)

void Coupon::SetState(bool value)
{
    snapshot->state = value;
    SetDirty();
}

void Account::CheckCouponKey()
{
    const std::string code = ToUpper(Events::ApplyCoupon.Value());
    Coupon* coupon = CouponTable::i
                         ? CouponTable::i->FindInstance([&](const Coupon& each) { return ToUpper(each.MID()) == code; })
                         : nullptr;
    // An unknown code and a used one both end here, with different notices and without
    // ApplyCouponSuccess.
    if (!coupon || coupon->state()) {
        UIDefaultNotice::Play({Translation::Get(coupon ? TranslationKey::ACCOUNT_COUPON_USEDCOUPONCODENOTICE
                                                       : TranslationKey::ACCOUNT_COUPON_INVALIDCOUPONCODENOTICE)});
        return;
    }
    // Marked before the asset is added, so code that runs during Add already finds the coupon
    // used.
    coupon->SetState(true);
    if (Asset* asset = AssetExtension::ToAssetEntity(Coupon::assetModel)) asset->Add(coupon->amount());
    UINotice::Play("UIAddAssetNotice", {Coupon::assetModel, ToText(coupon->amount())});
    Events::ApplyCouponSuccess.Report();
}
