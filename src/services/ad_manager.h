// Ads that are requested by the shop, such as a video that pays for a product. The manager's template may list several
// providers, which take turns.
#pragma once

#include "core/singleton.h"
#include "engine/callback.h"
#include "engine/enum.h"

#include <vector>

ENUM(AdPlayType, Interstitial, Reward)

// A provider of ads. PlayAd must end with OnAdEnded(). If the player has earned the reward, it also calls
// OnAdRewarded().
class AdController : public Behaviour {
    CLASS(AdController, Behaviour)

    virtual void Initialize() {}
    virtual bool IsReady(AdPlayType type) const = 0;
    virtual void PlayAd(AdPlayType type) = 0;

protected:
    static AdPlayType currentAdPlayType(); // of the last request
    static void OnAdEnded();
    static void OnAdRewarded(); // gives the reward in the next frame
    static Coroutine OnAdReward();
};

class AdManager : public MonoSingleton<AdManager> {
    CLASS(AdManager, Behaviour)
    FIELDS_OF(Super, AdControllers)

    std::vector<Ref<AdController>> AdControllers;

    // Show an ad of the provider whose turn it is. If this provider isn't ready, no ad shows, and RewardAdPlayRequest
    // returns false. Each callback runs at most once, and not at all if another request replaces it first.
    static bool RewardAdPlayRequest(Callback<void()> adClosed, Callback<void()> reward);
    static void InterstitialAdPlayRequest(Callback<void()> adClosed);

    AdPlayType currentAdPlayType = AdPlayType::Interstitial; // of the last request

    // Run the callbacks of the last request.
    void OnAdEnded();
    void OnAdReward();

    void OnAwakeRoutine() override;
    void OnStartRoutine() override;
    void OnDestroyRoutine() override {}

private:
    bool OnAdPlayRequest(AdPlayType type);
    static Coroutine Play(Ref<AdController> controller, AdPlayType type);

    Callback<void()> adClosedCallback, rewardCallback;
    int adCount = 0; // number of requests so far; selects the provider whose turn it is
};

// Shows the videos and interstitial ads of SocialManager. It is always ready, because SocialManager tells the player if
// there is no video.
class VideoAdController : public AdController {
    CLASS(VideoAdController, AdController)

    bool IsReady(AdPlayType) const override { return true; }
    void PlayAd(AdPlayType type) override;
};
