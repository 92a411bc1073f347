/*
 * Connects the game's platform hooks to advertisements, the rating and event tracking. A rewarded
 * video passes from ShowVideo() to the coroutine Play(), then to the ad SDK, and ends in
 * EndVideo(). Meanwhile playing holds its callbacks and the game's time stands still. With
 * isExamine set, no ads are shown and videos count as watched. Videos and interstitials share one
 * timer, which spaces out the interstitials.
 */
#include "services/social_manager.h"

#include "common/translation.h"
#include "core/format.h"
#include "engine/game_time.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "engine/screen.h"
#include "services/analytics_manager.h"
#include "services/desktop_kits.h"
#include "services/pavo_sdk.h"
#include "ui/ui_default_confirm.h"

#include <utility>

DEFINE_CLASS(SocialManager)

static void Run(const Callback<void()>& operation)
{
    if (operation) operation();
}

static void CountVideo(const std::string& event, const std::string& placement)
{
    if (AnalyticsManager::i) AnalyticsManager::i->LogEvent(event, {{"rewarded", 1}, {"placement_id", placement}});
}

void SocialManager::OnAwakeRoutine()
{
    DesktopKits::Provide();
    PlatformServices::ShowVideo = &ShowVideo;
    PlatformServices::ShowBanner = &ShowBanner;
    PlatformServices::ShowInterstitial = [] {
        // This hook goes straight to the SDK, so the waiting time in
        // SocialManager::ShowInterstitial() doesn't apply to it.
        if (!i || !i->isExamine) AdSDK::ShowInterstitial("");
    };
    PlatformServices::CanRate = &PavoSDK::IsShowRate;
    PlatformServices::AskForRating = &Appraise;
    PlatformServices::Track = &TrackingManager::Tracking;
}

void SocialManager::OnUpdate()
{
    // Without a minimum interval the timer isn't needed: 0 < 0 is false, so ShowInterstitial()
    // doesn't wait.
    if (interstitialTime > 0) time += GameTime::delta;
}

void SocialManager::OnDestroyRoutine()
{
    // If a video is still playing, this restores the game's speed and reports it as closed, but
    // not as watched.
    EndVideo(false);
}

// --- videos

void SocialManager::ShowVideo(RewardedVideo video)
{
    if (i) i->StartCoroutine(i->Play(std::move(video)));
}

Coroutine SocialManager::Play(RewardedVideo video)
{
    co_await NextFrame();
    if (isExamine) {
        // Runs the callbacks in the order of a fully watched video, so the caller gets its reward
        // without an ad.
        for (const auto& step : {video.onStarted, video.onWatched, video.onClosed}) Run(step);
        co_return;
    }
    if (playing || !AdSDK::IsVideoAvailable("")) {
        // If another video is already playing, as after a double tap, shows no message.
        if (!playing) UIDefaultConfirm::Ask(Translation::Get("暂无网络"), Translation::Get("无法播放广告"), {});
        Run(video.onUnavailable);
        // Also called when no video was shown, so callers can clean up in onClosed in either case.
        Run(video.onClosed);
        co_return;
    }
    // A video also restarts the wait for the next interstitial.
    time = 0;
    CountVideo("ad_start", video.placement);
    Log::Info("播放广告");
    // Set before the SDK is called, because EndVideo() ignores calls while playing is empty. The
    // move empties video, so its placement is used above and onStarted is read from playing.
    playing = std::move(video);
    GameTime::scale = 0;
    Run(playing->onStarted);
    AdSDK::ShowVideo("", {this, [this] { EndVideo(true); }}, {this, [this] { EndVideo(false); }});
}

// Resumes the game before it calls the callbacks, in case one of them fails.
void SocialManager::EndVideo(bool isWatched)
{
    // If the SDK reports both watched and closed, the first call ends the video and the second
    // finds nothing to do.
    if (!playing) return;
    // Emptied before the callbacks run, so one of them can already ask for another video.
    const RewardedVideo video = *std::exchange(playing, std::nullopt);
    GameTime::scale = 1;
    if (isWatched) {
        CountVideo("ad_complete", video.placement);
        Run(video.onWatched);
    }
    Run(video.onClosed);
}

// --- other ads and the rating

void SocialManager::ShowInterstitial(Callback<void()> before)
{
    if (!i || i->isExamine || i->time < i->interstitialTime) return;
    // Restarts the wait even if no ad turns out to be available. The callback before runs just
    // when one is about to be shown.
    i->time = 0;
    if (!AdSDK::IsInterstitialAvailable("")) return;
    Run(before);
    ToTrack(AdType::Instal);
    AdSDK::ShowInterstitial("");
}

void SocialManager::ToTrack(AdType type)
{
    TrackingManager::Tracking(FormatText("{0}_{1}", TrackKey::AdsTrack, type));
}

void SocialManager::ShowBanner(int height)
{
    // Hiding comes before the other checks, so it also works with isExamine set.
    if (height == 0) return AdSDK::HideBanner();
    if (!i || i->isExamine || !AdSDK::IsBannerAvailable()) return;
    constexpr float usualProportion = 0.5625f;
    const float proportion = static_cast<float>(Screen::Width()) / static_cast<float>(Screen::Height());
    // Scales the height with the screen's proportion: 1080 x 1920 is 0.5625 and leaves 100 at 100,
    // while 1536 x 2048 is 0.75 and gives about 133.
    AdSDK::ShowBanner(proportion / usualProportion * static_cast<float>(height));
}

void SocialManager::Appraise(Callback<void()> complete)
{
    // If the rating isn't offered, complete isn't called, so callers can't rely on it to continue.
    if (i && !i->isExamine && PavoSDK::IsShowRate()) PavoSDK::appraise(std::move(complete));
}

static constexpr const char* ratedKey = "is_rate_user";

bool SocialManager::isRated()
{
    return Preferences::Int(ratedKey) == 1;
}

void SocialManager::SetIsRated(bool value)
{
    Preferences::SetInt(ratedKey, value);
}

void SocialManager::ChangeSplash()
{
    // Stores 0 if isExamine is set, and otherwise 1, even without a manager.
    Preferences::SetInt("HvkAd_IsShowSplash", !i || !i->isExamine);
}

void TrackingManager::Tracking(std::string name, std::string key, std::string value)
{
    // Without an AnalyticsManager the event is dropped, not kept for later.
    if (AnalyticsManager::i) AnalyticsManager::i->LogEvent(name, {{key, value}});
}

void TrackingManager::Tracking(const std::string& name)
{
    if (AnalyticsManager::i) AnalyticsManager::i->LogEvent(name);
}
