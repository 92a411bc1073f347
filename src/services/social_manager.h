// The one door for what the player is shown for others' sake or for a reward: videos, pictures between the nights,
// banners and the question for a rating. Screens come to it through PlatformServices. While a video runs the game's
// time stands still.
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

    bool isExamine = false;     // for the shops' examiners: shows nothing, and each video counts as watched
    float interstitialTime = 0; // the least time between two pictures, in seconds

    static void ShowVideo(RewardedVideo video);
    // `before` runs when one is about to show.
    static void ShowInterstitial(Callback<void()> before);
    // A height below 0 is at the upper edge; 0 hides the banner.
    static void ShowBanner(int height);
    // The page for a rating; `complete` runs when the player comes back from it.
    static void Appraise(Callback<void()> complete);
    // Whether he has given one.
    static bool isRated();
    static void SetIsRated(bool value);
    // Tells the advertisement kit whether it may greet the player: not an examiner.
    static void ChangeSplash();

    // Whether a video runs.
    static bool isPlaying() { return i && i->playing; }

    void OnAwakeRoutine() override;
    void OnUpdate() override;
    void OnDestroyRoutine() override;

private:
    static void ToTrack(AdType type);
    Coroutine Play(RewardedVideo video);
    void EndVideo(bool isWatched);

    std::optional<RewardedVideo> playing;
    float time = -0.1f; // since the last picture or video
};

// What the makers count.
struct TrackingManager {
    static void Tracking(std::string name, std::string key, std::string value);
    static void Tracking(const std::string& name);
};
