// Shows ads and the store's rating page. Screens call it through PlatformServices. The game is paused during a rewarded
// video.
#pragma once

#include "common/platform_services.h"
#include "core/singleton.h"
#include "services/ad_sdk.h"

#include <optional>
#include <string>

ENUM(TrackKey, AdsTrack, LevelTrack)

class SocialManager : public Singleton<SocialManager> {
    CLASS(SocialManager, Singleton<SocialManager>)
    FIELDS_OF(Super, isExamine, interstitialTime)

    bool isExamine = false;     // for the reviewers of app stores: shows no ads, and every video counts as watched
    float interstitialTime = 0; // the least number of seconds between two interstitial ads

    static void ShowVideo(RewardedVideo video);
    // Calls `before` right before the ad shows. Does nothing if the last ad was too recent or none is ready.
    static void ShowInterstitial(Callback<void()> before);
    // Shows a banner at the lower edge, or with a negative height at the upper edge. 0 hides it.
    static void ShowBanner(int height);
    // Opens the store's rating page. Calls `complete` when the player returns.
    static void Appraise(Callback<void()> complete);
    // Return or set whether the player has rated the game.
    static bool isRated();
    static void SetIsRated(bool value);
    // Saves a preference that allows splash ads, except for reviewers. It is meant for native kits: the game doesn't
    // read it.
    static void ChangeSplash();

    // Returns whether a rewarded video is playing.
    static bool isPlaying() { return i && i->playing; }

    void OnAwakeRoutine() override;
    void OnUpdate() override;
    void OnDestroyRoutine() override;

private:
    static void ToTrack(AdType type);
    Coroutine Play(RewardedVideo video);
    void EndVideo(bool isWatched);

    std::optional<RewardedVideo> playing;
    float time = -0.1f; // seconds since the last interstitial ad or video; only counted if interstitialTime is set
};

// Sends events to the AnalyticsManager, if there is one.
struct TrackingManager {
    static void Tracking(std::string name, std::string key, std::string value);
    static void Tracking(const std::string& name);
};
