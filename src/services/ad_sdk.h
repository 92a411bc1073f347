// The bridge to the publisher's advertisement kit: it asks what is ready, shows it, and hears how it ended. Only the
// gateway above it (social_manager.h) talks to it. While a video runs every sound is muted.
//
// Off a phone the class "AdKit" is the city's own (city_kits.h).
#pragma once

#include "engine/enum.h"
#include "engine/event.h"
#include "engine/native_kit.h"
#include "engine/scene_object.h"

#include <string>

ENUM(AdType, Splash, Banner, FullVideo, Instal, RewardVideo)

class AdSDK : public Behaviour {
    CLASS(AdSDK, Behaviour)

    static constexpr const char* kit = "AdKit";
    // Where the kit sends what it has to say: the name of this behaviour's object.
    static inline std::string callbackObjName;

    // What the device says of its network. The city's own videos need none.
    static inline bool (*IsInternetAvailable)() = [] { return true; };

    static bool IsVideoAvailable(const std::string& placement) { return IsAvailable("isVideoAvailable", placement); }
    static bool IsFullVideoAvailable(const std::string& placement)
    {
        return IsAvailable("isFullVideoAvailable", placement);
    }
    static bool IsInterstitialAvailable(const std::string& placement)
    {
        return IsAvailable("isInterstitialAvailable", placement);
    }
    static bool IsBannerAvailable() { return IsAvailable("isBannerAvailable", ""); }
    // Each has the kit load what isn't ready, for later.
    static void InitVideo(const std::string& placement) { NativeKit::Call(kit, "initVideo", {placement}); }
    static void InitFullVideo(const std::string& placement) { NativeKit::Call(kit, "initFullVideo", {placement}); }
    static void InitInterstitial(const std::string& placement)
    {
        NativeKit::Call(kit, "initInterstitial", {placement});
    }
    static void InitBanner() { NativeKit::Call(kit, "initBanner", {""}); }

    // Runs `complete` after a video that was watched to its end, else `skipped`, also when none could begin.
    static void ShowVideo(const std::string& placement, Callback<void()> complete, Callback<void()> skipped);
    // One that fills the screen, or asks the kit to load one for the next time.
    static void ShowInterstitial(const std::string& placement);
    static void ShowFullVideo(const std::string& placement);
    // In units; below 0 it lies at the upper edge.
    static void ShowBanner(float height);
    static void HideBanner();

    // Whether the kit may greet the player with a picture when the game starts.
    static bool IsShowSplash();
    static void SetIsShowSplash(bool value);
    static std::string getHvkAdVersion() { return NativeKit::Text(kit, "getHvkAdVersion"); }

    static inline Event<AdType> OnAdsClicked;

    void OnWake() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    static bool IsAvailable(const char* question, const std::string& placement);
    Coroutine InitAd();
    void onCallbackAd(std::string json);

    bool wasHeld = false;
};
