/*
 * Forwards requests to the native kit and adapts them to the store for which the game was built.
 * The channel from buildSetting() selects the rating page, is passed to the kit's services and
 * decides which objects MobileHideObj hides. OnWake has to run before appraise(), which needs
 * `instance`. It also registers Pavo_Init to run when the configuration request has ended, because
 * the keys come from there.
 */
#include "services/pavo_sdk.h"

#include "core/format.h"
#include "engine/game_time.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "engine/resources.h"

#include <utility>

DEFINE_CLASS(HalvardBuildSetting)
DEFINE_CLASS(PavoSDK)
DEFINE_CLASS(MobileHideObj)

static constexpr const char* unknown = "0";

static bool isKelvo()
{
    return PavoSDK::GetAndroidChannel() == AndroidChannel::Kelvo;
}

static std::string RatingPage()
{
    return PavoSDK::getConfigJsonData(isKelvo() ? "rate_url_kelvo" : "rate_url_brindle");
}

void HalvardBuildSetting::Clone(const HalvardBuildSetting& oriData, HalvardBuildSetting& newData)
{
    newData.VisitFields([&](const char*, auto field) { newData.*field = oriData.*field; });
}

const HalvardBuildSetting& PavoSDK::buildSetting()
{
    // Stands in if the asset is missing or of another type: the channel is then Brindle and
    // ratings are allowed. It is static because callers receive a reference.
    static const HalvardBuildSetting none;
    const auto* asset = dynamic_cast<const HalvardBuildSetting*>(Resources::LoadAsset("Settings/AndroidBuild"));
    return asset ? *asset : none;
}

std::string PavoSDK::GetUnicode()
{
    return NativeKit::Text(kit, "getStatlyID");
}

std::string PavoSDK::GetIDFA()
{
    Log::Warning("安卓不能获取IDFA");
    return {};
}

bool PavoSDK::IsShowRate()
{
    return buildSetting().isShowRate && RatingPage() != unknown;
}

void PavoSDK::appraise(Callback<void()> complete)
{
    // Only one callback is kept, so a second call before the player returns replaces the first.
    instance->appraiseComplete = std::move(complete);
    const std::string store = isKelvo() ? "com.kelvo.store" : "com.brindle.store"; // the app that opens the page
    // The object's name and the method's name tell the kit where to report back. They must match
    // those that OnWake passes to Listen.
    NativeKit::Call(kit, "toolAppraise", {store, RatingPage(), instance->object().name, "AppraiseCompleteCallback"});
}

void PavoSDK::AppraiseCompleteCallback(std::string)
{
    if (appraiseComplete) appraiseComplete();
}

void PavoSDK::Pavo_Init()
{
    static bool hasBegun = false;
    if (std::exchange(hasBegun, true)) return;
    const std::string channel(EnumName(GetAndroidChannel()));
    NativeKit::Call(kit, "initQarn", {GetGameId()});
    NativeKit::Call(kit, "initStatly", {getConfigJsonData("statly_key"), channel});
    NativeKit::Call(kit, "setStatlyLog", {true});
    const std::string key = getConfigJsonData("TTKey");
    NativeKit::Call(kit, "initTT", {key, channel, getConfigJsonData("TTName")});
    // Without a key the preference stays unset, so that a later start with a key can still report
    // the registration.
    if (key == unknown || Preferences::Has("TTRegister")) return;
    Preferences::SetInt("TTRegister", 1);
    const DateTime now = WallClock::Now();
    TTeventRegister(FormatText("{0:0000}-{1:00}-{2:00}T{3:00}:{4:00}:{5:00}", now.year, now.month, now.day, now.hour,
                               now.minute, now.second));
}

void PavoSDK::OnWake()
{
    instance = this;
    OnJsonComplete.AddOnce(&Pavo_Init);
    NativeKit::Listen(object().name, "AppraiseCompleteCallback", Bind<&PavoSDK::AppraiseCompleteCallback>(this));
}

void PavoSDK::OnApplicationPause(bool paused)
{
    NativeKit::Call(kit, paused ? "onPause" : "onResume");
}

void MobileHideObj::OnEnable()
{
    const bool isThisShop = PavoSDK::GetAndroidChannel() == androidChannel;
    // With `isExcept` false, the comparison is true in the build for `androidChannel`; with
    // `isExcept` true, it is true in the builds for the other stores.
    if (executeInAndroid && (isHideAllChannel || isThisShop != isExcept)) object().SetActive(false);
}
