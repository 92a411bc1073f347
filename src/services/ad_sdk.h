// Calls the publisher's advertisement kit: asks which ads are ready, shows them and receives the results. Mutes all
// sound during a video. Only SocialManager uses it (social_manager.h).
//
// On a desktop, desktop_kits.h provides the kit.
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
    // The name of this behaviour's scene object, to which the kit sends its messages.
    static inline std::string callbackObjName;

    // Always true on a desktop, where the videos need no network.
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

    // --- requests to load an ad, so that it is ready later
    static void InitVideo(const std::string& placement) { NativeKit::Call(kit, "initVideo", {placement}); }
    static void InitFullVideo(const std::string& placement) { NativeKit::Call(kit, "initFullVideo", {placement}); }
    static void InitInterstitial(const std::string& placement)
    {
        NativeKit::Call(kit, "initInterstitial", {placement});
    }
    static void InitBanner() { NativeKit::Call(kit, "initBanner", {""}); }

    // Calls `complete` if the player has watched the video to its end. Otherwise calls `skipped`, even if no video was
    // ready.
    static void ShowVideo(const std::string& placement, Callback<void()> complete, Callback<void()> skipped);
    // Shows a full-screen ad. If none is ready, asks the kit to load one.
    static void ShowInterstitial(const std::string& placement);
    static void ShowFullVideo(const std::string& placement);
    // Shows a banner at the lower edge, or with a negative height (in units) at the upper edge.
    static void ShowBanner(float height);
    static void HideBanner();

    // Return or set whether the kit may show a splash ad when the game starts.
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
