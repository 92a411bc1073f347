/*
 * Connects the game to the native ad kit. Questions and calls go out through NativeKit, and the
 * kit's reports come back as JSON to onCallbackAd. A video with a reward mutes the game and leaves
 * two callbacks in file-wide variables; EndVideo restores the sound and runs one of them. Loading
 * is driven by the player's touches.
 */
#include "services/ad_sdk.h"

#include "common/platform_services.h"
#include "engine/input.h"
#include "engine/json.h"
#include "engine/preferences.h"
#include "engine/sound.h"
#include "services/pavo_sdk.h"

#include <array>
#include <utility>

DEFINE_CLASS(AdSDK)

namespace {
Callback<void()> videoComplete, videoSkipped;

// Mutes all sound, and later restores what the player had chosen.
class Silence {
public:
    void Begin()
    {
        // If the sound is already muted by an earlier Begin, that must be undone first. Otherwise
        // the muted state would be saved as the player's choice, and End would leave the game
        // silent.
        End();
        music = Sound::isMusicMuted();
        sounds = Sound::areSoundsMuted();
        isOn = true;
        Sound::MuteMusic(true);
        Sound::MuteSounds(true);
    }
    void End()
    {
        // Does nothing without a Begin, so EndVideo can also serve a video that never started.
        if (!std::exchange(isOn, false)) return;
        Sound::MuteMusic(music);
        Sound::MuteSounds(sounds);
    }

private:
    bool isOn = false, music = false, sounds = false;
} silence;

void EndVideo(bool isWatched)
{
    silence.End();
    // Takes out both callbacks before running one. The other is dropped, a repeated report finds
    // nothing to run, and the callback itself may start another video.
    const auto complete = std::exchange(videoComplete, {}), skipped = std::exchange(videoSkipped, {});
    if (const auto& next = isWatched ? complete : skipped) next();
}
}

bool AdSDK::IsAvailable(const char* question, const std::string& placement)
{
    // Without internet the answer is false and the kit isn't asked.
    return IsInternetAvailable() && NativeKit::Ask(kit, question, {placement});
}

void AdSDK::ShowVideo(const std::string& placement, Callback<void()> complete, Callback<void()> skipped)
{
    // Stored before the check, because EndVideo(false) needs them: if no video is available,
    // `skipped` runs before ShowVideo returns.
    videoComplete = std::move(complete);
    videoSkipped = std::move(skipped);
    if (!IsVideoAvailable(placement)) return EndVideo(false);
    silence.Begin();
    NativeKit::Call(kit, "showVideo", {placement});
}

void AdSDK::ShowInterstitial(const std::string& placement)
{
    if (!IsInternetAvailable()) return;
    // Prefers a full video to an interstitial. If neither is ready, nothing shows this time, and
    // both are loaded for a later request.
    if (IsFullVideoAvailable(placement)) {
        ShowFullVideo(placement);
    } else if (IsInterstitialAvailable(placement)) {
        NativeKit::Call(kit, "showInterstitial", {placement});
    } else {
        InitFullVideo(placement);
        InitInterstitial(placement);
    }
}

void AdSDK::ShowFullVideo(const std::string& placement)
{
    if (IsInternetAvailable()) NativeKit::Call(kit, "showFullVideo", {placement});
}

void AdSDK::ShowBanner(float height)
{
    PlatformServices::bannerHeight.SetValue(height);
    NativeKit::Call(kit, "showBanner", {"", height > 0 ? 1 : 0});
}

void AdSDK::HideBanner()
{
    PlatformServices::bannerHeight.SetValue(0);
    NativeKit::Call(kit, "hideBanner", {""});
}

static constexpr const char* splashKey = "IsShowHalvardSplash";

bool AdSDK::IsShowSplash()
{
    // The default of 1 shows the splash until SetIsShowSplash(false) has stored a 0.
    return Preferences::Int(splashKey, 1) == 1;
}

void AdSDK::SetIsShowSplash(bool value)
{
    Preferences::SetInt(splashKey, value);
}

void AdSDK::OnWake()
{
    // InitAd gives the kit this same name, so the stored copy keeps both sides in agreement even
    // if the object is renamed later.
    callbackObjName = object().name;
    NativeKit::Listen(callbackObjName, "onCallbackAd", Bind<&AdSDK::onCallbackAd>(this));
}

void AdSDK::OnStart()
{
    StartCoroutine(InitAd());
}

Coroutine AdSDK::InitAd()
{
    while (!IsInternetAvailable()) co_await NextFrame();
    const HalvardBuildSetting& build = PavoSDK::buildSetting();
    // The splash needs the consent of both the build setting and the stored preference.
    NativeKit::Call(kit, "initAd",
                    {build.gameId, std::string(EnumName(build.androidChannel)), build.isShowSplash && IsShowSplash(),
                     callbackObjName, "onCallbackAd"});
}

// At each new touch, asks the kit to load the ads that aren't ready.
void AdSDK::OnUpdate()
{
    // The exchange returns the old state and stores the new one, which the right side then reads.
    // Only a change from false to true gets past this line, so a held finger doesn't ask the kit
    // again in each frame.
    if (std::exchange(wasHeld, Input::isHeld()) || !wasHeld) return;
    if (!IsVideoAvailable("")) InitVideo("");
    if (!IsFullVideoAvailable("")) InitFullVideo("");
    if (!IsInterstitialAvailable("")) InitInterstitial("");
    if (!IsBannerAvailable()) InitBanner();
}

void AdSDK::OnDestroy()
{
    // If a video is still pending, this restores the sound and runs its `skipped` callback.
    EndVideo(false);
}

void AdSDK::onCallbackAd(std::string json)
{
    const auto message = ReadJsonObject(json);
    // Text that can't be read gives no message, so the lookup is replaced by an empty iterator.
    // The next line must test the message first, because end() needs one.
    const auto found = message ? message->find("callback") : decltype(message->end())();
    if (!message || found == message->end()) return;
    const std::string& name = found->second;
    if (name == "onVideoComplete" || name == "onVideoSkipped") return EndVideo(name == "onVideoComplete");
    constexpr std::array<std::pair<std::string_view, AdType>, 5> clicks{{{"onBannerClicked", AdType::Banner},
                                                                         {"onInterstitialClicked", AdType::Instal},
                                                                         {"onVideoClicked", AdType::RewardVideo},
                                                                         {"onFullVideoClicked", AdType::FullVideo},
                                                                         {"onSplashClicked", AdType::Splash}}};
    // Reports that match no entry are ignored.
    for (const auto& [click, type] : clicks)
        if (name == click) OnAdsClicked.Raise(type);
}
